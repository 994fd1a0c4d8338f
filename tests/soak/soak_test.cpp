// Random input, beginning in a window of the tour. All that happens follows from the seed in the test's name.
//
//     SOAK_SEEDS=100-999   the long run: these seeds, which go round all rows of the tour
//     SOAK_FRAMES=20000    so long, in place of a moment
//     SOAK_DRAWS=1         every frame is drawn
//
// The long run also tells how many frames it has spent in each window.

#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <map>
#include <string>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "engine/pictures/display.h"
#include "game/foundation/process_flags.h"
#include "game/foundation/utilities/scoped_value.h"
#include "tests/soak/long_run.h"
#include "tests/soak/monkey.h"
#include "tests/soak/way_home.h"
#include "tests/support/folder_test.h"
#include "tests/tour/tour.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/common_interface_defs.h>
#endif

namespace mirelane::soak {
namespace {

/// Seeds go round the rows of the tour. The short run has one from each family of windows.
std::vector<int> Seeds() {
    std::vector<int> seeds = LongRunSeeds();
    if (IsLongRun()) return seeds;
    for (const char* row : {"boot", "story", "saves", "options", "hub", "lore", "sea-chest", "people",
                            "ties-ring", "viewer", "shadows-0"})
        seeds.push_back(static_cast<int>(&tour::RowNamed(row) - tour::Rows::All().data()));
    return seeds;
}

const tour::Row& RowFor(int seed) {
    return tour::Rows::All()[static_cast<std::size_t>(seed) % tour::Rows::All().size()];
}

/// Tells what the monkey did last when the program dies, and ends a frame that never does.
class LastWords {
public:
    explicit LastWords(const Monkey& monkey) {
        speaker = &monkey;
#ifdef __SANITIZE_ADDRESS__
        __sanitizer_set_death_callback(Speak);
#else
        std::signal(SIGSEGV, Die);
#endif
        std::signal(SIGABRT, Die);
        std::signal(SIGALRM, Die);
        StillAlive();
    }
    ~LastWords() {
        alarm(0);
        speaker = nullptr;
    }

    void StillAlive() const { alarm(300); }

private:
    static void Speak() {
        if (speaker) std::fputs(speaker->Trail().c_str(), stderr);
    }
    static void Die(int signal) {
        Speak();
        std::signal(signal, SIG_DFL);
        std::raise(signal);
    }

    static inline const Monkey* speaker = nullptr;
};

class Soak : public FolderTest, public testing::WithParamInterface<int> {
public:
    static void TearDownTestSuite() {
        if (!IsLongRun()) return;
        for (const auto& [window, frames] : framesIn)
            std::printf("%10ld frames in %s\n", frames, window.c_str());
    }

protected:
    /// One run of the game, which finds what the runs before it have saved.
    void Sit(const tour::Row& row, int frames) {
        constexpr const char* locales[] = {"en", "ja", "zh_CN", "zh_TW"};
        constexpr int delays[] = {0, 1, 2, 5, 13, 40};
        const ScopedValue quitting(ProcessFlags::quitting, false), allowed(ProcessFlags::quitAllowed, false);
        const bool draws = Setting("SOAK_DRAWS", 0);
        Walker walker({.hand = Hand::Pointer,
                       .locale = dice.Among(locales),
                       .takesPictures = draws,
                       .date = dice.Date(),
                       .lateFrames = dice.Among(delays)});
        monkey.Note(Format("from {0}, in {1}, loads {2} frames late", row.name, walker.options.locale,
                           walker.options.lateFrames));
        tour::WalkTo(row, walker);

        Display::SkipFrames(!draws);
        const std::int64_t end = Clock::Frame() + frames;
        while (Clock::Frame() < end && !application.HasQuit()) {
            const auto windows = WindowStack();
            const std::string top = windows.empty() ? "none" : windows.front();
            const std::int64_t start = Clock::Frame();
            monkey.Note("# in " + top);
            monkey.PlayBurst();
            framesIn[top] += Clock::Frame() - start;
            lastWords.StillAlive();
            if (Log::ErrorCount() > errorsBefore) throw Error("an error was logged");
        }
        monkey.LetGo();
        Display::SkipFrames(true);
        if (!application.HasQuit()) GoHome(walker);
    }

    static inline std::map<std::string, std::int64_t> framesIn;

    const int errorsBefore = Log::ErrorCount();
    Dice dice{static_cast<std::uint64_t>(GetParam())};
    Monkey monkey{~static_cast<std::uint64_t>(GetParam())};
    LastWords lastWords{monkey};
};

TEST_P(Soak, LeavesAWayHome) {
    const int frames = Setting("SOAK_FRAMES", 600);
    try {
        Sit(RowFor(GetParam()), frames);
        // The next day, with those saves and settings; mostly where the most can happen.
        constexpr const char* rows[] = {"boot", "hub", "story", "story", "story"};
        if (IsLongRun()) Sit(tour::RowNamed(dice.Among(rows)), frames);
    } catch (const Error& error) {
        ADD_FAILURE() << error.what() << "\nafter\n" << monkey.Trail();
    }
}

std::string NameOf(const testing::TestParamInfo<int>& seed) {
    std::string name = Format("seed_{0}_from_{1}", seed.param, RowFor(seed.param).name);
    std::ranges::replace(name, '-', '_');
    return name;
}

INSTANTIATE_TEST_SUITE_P(Monkey, Soak, testing::ValuesIn(Seeds()), NameOf);

}  // namespace
}  // namespace mirelane::soak
