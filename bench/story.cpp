#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "engine/base/log.h"
#include "game/platform/saves/save_manager.h"
#include "tests/support/game_run.h"

// The running story as its player has it, with two people on the stage, music and the message window. Nothing
// is drawn.
namespace {

using namespace mirelane;

class Story : public benchmark::Fixture {
public:
    void SetUp(benchmark::State&) override {
        std::filesystem::create_directories(folder);
        std::filesystem::current_path(folder);
        game.emplace();
        game->OpenStory();
        for (int i = 0; i < 8; ++i) game->GoOn();
    }
    void TearDown(benchmark::State&) override {
        game.reset();
        std::filesystem::current_path("/");
        std::filesystem::remove_all(folder);
    }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "mirelane-bench";
    std::optional<GameRun> game;
};

BENCHMARK_F(Story, Frame)(benchmark::State& state) {
    for (auto _ : state) game->Step();
}
BENCHMARK_F(Story, TakeSnapshot)(benchmark::State& state) {
    for (auto _ : state) EntryStore::PushState(false);
}
/// Back by a line and on again, until the picture stands; most of it is the frames that this takes.
BENCHMARK_F(Story, RestoreSnapshot)(benchmark::State& state) {
    for (auto _ : state) {
        EntryStore::RestoreState();
        while (EntryStore::IsRestoring()) game->Step();
    }
}

/// Evening after evening, skipping through, with a choice, and a save and a step back now and then. Memory
/// must not grow, and the log has nothing to complain of.
BENCHMARK_F(Story, ReadOn)(benchmark::State& state) {
    const auto residentKilobytes = [] {
        long size = 0, resident = 0;
        std::ifstream("/proc/self/statm") >> size >> resident;
        return static_cast<double>(resident) * 4;
    };
    int lines = 0, complaints = 0;
    Log::SetSink([&](Log::Level level, const std::string&) { complaints += level != Log::Level::Info; });
    const auto readLine = [&] {
        const int target = lines + 1;
        for (int frames = 0, known = EntryStore::GetRecordCount(); lines < target; ++frames) {
            if (StartMenuScreen::FindOpen()) game->OpenStory();
            Input::Post(Input::Press{Key::LeftCtrl});
            if (frames % 30 == 29) {  // a movie, or a choice
                if (mirelane::Story::AreChoicesOpen()) game->Tap(lines % 2 ? Key::DownArrow : Key::UpArrow);
                game->Tap(Key::Enter);
            }
            game->Step();
            const int count = EntryStore::GetRecordCount();
            lines += std::max(0, count - known);
            known = count;
        }
        if (lines % 97 == 0) SaveApi::SaveSlot(lines % 5);
        if (lines % 61 == 0) {
            Input::Post(Input::Release{Key::LeftCtrl});
            game->Tap(Key::Backspace);
        }
    };
    while (lines < 200) readLine();  // until everything has been there once
    const double before = residentKilobytes();
    const int first = lines;
    for (auto _ : state) readLine();
    Log::SetSink({});
    state.counters["kB a line"] = (residentKilobytes() - before) / (lines - first);
    state.counters["complaints"] = complaints;
}

}  // namespace
