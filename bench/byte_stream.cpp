#include "game/foundation/byte_stream.h"

#include <benchmark/benchmark.h>

namespace mirelane {
namespace {

struct Actor {
    std::int32_t step = 1;
    bool visible = true;
    std::string name = "harbour_lamp";
    Vector3 position;
    Color colour;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(step, visible, name, position, colour);
    }
};

constexpr std::size_t snapshotSize = 128 * 1024;
const std::vector<Actor> scene(2500);  // fills most of a snapshot

/// The history store does this for every line, also while the player skips through hundreds of them.
void FillSnapshot(benchmark::State& state) {
    ByteStreamWriter writer(snapshotSize);
    for (auto _ : state) {
        writer.Rewind();
        writer.Value(scene);
        benchmark::DoNotOptimize(writer.Written().data());
    }
    state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(writer.Position()));
}
BENCHMARK(FillSnapshot);

void ReadSnapshot(benchmark::State& state) {
    ByteStreamWriter writer(snapshotSize);
    writer.Value(scene);
    std::vector<Actor> read;
    for (auto _ : state) ByteStreamReader(writer.Written()).Value(read);
    state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(writer.Position()));
}
BENCHMARK(ReadSnapshot);

}  // namespace
}  // namespace mirelane
