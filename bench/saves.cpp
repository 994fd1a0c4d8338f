/*
 * Times a save on its way to the disk and back. SaveState frames and writes the file in every
 * turn, while LoadState writes it once and then reads and unframes it repeatedly. Both use the
 * same path and remove the file at the end, so they must not run at the same time.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <numeric>

#include "game/platform/saves/save_file_header.h"
#include "game/platform/vemo_native.h"

namespace mirelane {
namespace {

Bytes State() {
    Bytes state(1024 * 1024);
    // Gives varied bytes that are the same in each run: i = 200 makes 40000 >> 7 = 312, of which
    // the low byte, 56, is kept.
    for (std::size_t i = 0; i < state.size(); ++i) state[i] = static_cast<std::uint8_t>(i * i >> 7);
    return state;
}

/// A state of 1 MB, framed and on the disk for good.
void SaveState(benchmark::State& run) {
    const std::string path = std::filesystem::temp_directory_path() / "mirelane-bench.sav";
    const Bytes state = State(), thumbnail(20000, 5);
    for (auto _ : run) {
        const Bytes file = SaveFileHeader().Write(state, thumbnail);
        VemoNative::SaveDataWrite(path.c_str(), file.data(), static_cast<std::int32_t>(file.size()));
    }
    std::filesystem::remove(path);
}
BENCHMARK(SaveState)->Unit(benchmark::kMillisecond);

// The callbacks capture nothing, so the bytes reach the loop through this global.
Bytes read;

void LoadState(benchmark::State& run) {
    const std::string path = std::filesystem::temp_directory_path() / "mirelane-bench.sav";
    const Bytes file = SaveFileHeader().Write(State(), {});
    VemoNative::SaveDataWrite(path.c_str(), file.data(), static_cast<std::int32_t>(file.size()));
    // Set before the first read. The loop uses the bytes as soon as SaveDataRead returns, so it
    // relies on the callback having run by then.
    VemoNative::SaveDataCallback(
        [](const std::uint8_t* bytes, std::int32_t size) { read.assign(bytes, bytes + size); },
        [](std::int32_t, std::int32_t) {});
    for (auto _ : run) {
        VemoNative::SaveDataRead(path.c_str());
        Bytes thumbnail, body;
        if (!SaveFileHeader().Read(read, thumbnail, body)) run.SkipWithError("the save can't be read");
    }
    std::filesystem::remove(path);
}
BENCHMARK(LoadState)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace mirelane
