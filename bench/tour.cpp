#include <benchmark/benchmark.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/log.h"
#include "engine/pictures/display.h"
#include "engine/tasks/workers.h"
#include "game/platform/saves/save_manager.h"
#include "tests/tour/tour.h"

// Stutter and memory. One run of the game walks the whole tour and then reads the story, with real workers.
// The rows build on each other, so none can be left out. Times are milliseconds:
//
//   longest  the main thread's work in the longest frame, there and back, of those that are not drawn
//   waited   the most that it stood still in such a frame, for a worker or a file
//   drawn    its work in the longest frame that is drawn; every thirtieth is
//   MB       resident, at the window; `end` tells what stays
//
// With `--undrawn` there is no display.
namespace {

using namespace mirelane;
namespace fs = std::filesystem;

const fs::path folder = fs::temp_directory_path() / ("mirelane-bench-" + std::to_string(getpid()));

double Milliseconds(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

/// What this thread has done with its time so far. Standing in line for a processor counts as neither.
struct Spent {
    double working = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    double waiting = Milliseconds(CLOCK_MONOTONIC) - working - InLine();

    static double InLine() {
        double running = 0, inLine = 0;
        std::ifstream("/proc/thread-self/schedstat") >> running >> inLine;
        return inLine / 1e6;
    }
};

double ResidentMegabytes() {
    double size = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> size >> resident;
    return resident * getpagesize() / (1 << 20);
}

class TimedWalker : public Walker {
public:
    explicit TimedWalker(bool draws) : Walker({.hand = Hand::Pointer, .takesPictures = draws}) {
        Workers::KeepInStep({});
        runFrame = [this] { TimeFrame(); };
    }

    void Report(benchmark::State& state, const std::function<void()>& walk) {
        longest = waited = longestDrawn = 0;
        for (auto _ : state) walk();
        state.counters["longest"] = longest;
        state.counters["waited"] = waited;
        state.counters["drawn"] = longestDrawn;
        state.counters.try_emplace("MB", ResidentMegabytes());
    }

    const tour::Row* here = nullptr;

private:
    void TimeFrame() {
        const bool draws = options.takesPictures && ++frames % 30 == 0;
        Display::SkipFrames(!draws);
        const Spent before;
        RunFrame(1.0f / 60);
        if (draws) Display::Show();
        const Spent after;
        double& most = draws ? longestDrawn : longest;
        most = std::max(most, after.working - before.working);
        if (!draws) waited = std::max(waited, after.waiting - before.waiting);
        // Or the workers, and the disk above all, would seem so slow that the walker gives up.
        const bool saves = SaveApi::IsBusy() || WindowRegistry::FindOpenWindow("UiScreenG");
        std::this_thread::sleep_for(std::chrono::microseconds(saves ? 16'000 : 200));
    }

    int frames = 0;
    double longest = 0, waited = 0, longestDrawn = 0;
};

std::optional<TimedWalker> walker;

/// The player as a program of its own, until it has written its first picture and ended.
void FirstPicture(benchmark::State& state) {
    const fs::path player = fs::read_symlink("/proc/self/exe").replace_filename("player");
    const char* arguments[] = {player.c_str(), "--headless", "--frames", "1",
                               "--picture",    "first.png",  nullptr};
    setenv("XDG_DATA_HOME", folder.c_str(), true);
    for (auto _ : state) {
        pid_t process = 0;
        int status = -1;
        if (posix_spawn(&process, player.c_str(), nullptr, nullptr, const_cast<char**>(arguments), environ) ==
            0)
            waitpid(process, &status, 0);
        if (status != 0) return state.SkipWithError("the player has failed");
    }
}

void Visit(benchmark::State& state, const tour::Row* row) {
    walker->Report(state, [&] {
        tour::WalkTo(*row, *walker, walker->here);
        walker->Step(row->frames);
        state.counters["MB"] = ResidentMegabytes();
        walker->here = &tour::WalkBackFrom(*row, *walker);
    });
}

void SaveAndLoad(benchmark::State& state) {
    walker->Report(state, [] {
        tour::WalkTo(tour::RowNamed("saves-question"), *walker, walker->here);
        tour::Follow({"yes", InputButton::East, "entries/load", "slot-8", "yes"}, *walker);
        walker->WaitUntilClosed("saves");
        walker->Settle();
    });
}

/// With all voices, tunes and movies on the way.
void ReadToTheEnd(benchmark::State& state) {
    walker->Report(state, [] {
        for (int taps = 0; !StartMenuScreen::FindOpen(); ++taps) {
            if (taps == 10'000) throw Error("the story has no end");
            if (Story::AreChoicesOpen()) walker->Tap(Key::DownArrow);
            walker->Tap(Key::Enter);
            walker->Step(30);
        }
        walker->WaitForTitle();
        walker->here = &tour::RowNamed("title");
    });
}

}  // namespace

int main(int count, char** arguments) {
    benchmark::Initialize(&count, arguments);
    const bool draws = count < 2 || std::string(arguments[1]) != "--undrawn";
    fs::create_directories(folder);
    fs::current_path(folder);

    const auto add = [](const std::string& name, auto... call) {
        benchmark::RegisterBenchmark(name.c_str(), call...)->Iterations(1)->Unit(benchmark::kMillisecond);
    };
    add("first picture", FirstPicture);
    for (const tour::Row* row : tour::WholeTour()) {
        if (row->name == "wait") {  // where the language changes, and no way leads back
            add("save and load", SaveAndLoad);
            add("read to the end", ReadToTheEnd);
        }
        add(row->name, Visit, row);
    }
    add("end", [](benchmark::State& state) { walker->Report(state, [] { walker->Step(600); }); });

    Log::SetSink([](Log::Level level, const std::string& text) {
        if (level != Log::Level::Info) std::cerr << text << '\n';
    });
    walker.emplace(draws);
    benchmark::RunSpecifiedBenchmarks();
    walker.reset();
    fs::current_path("/");
    fs::remove_all(folder);
}
