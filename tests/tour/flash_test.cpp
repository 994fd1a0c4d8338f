/*
 * Compares three successive frames at a time while a window opens, and fails if the middle one is
 * much brighter or darker than both its neighbours. The walk to the row before is done first; only
 * then is runFrame set, so that the pictures cover the last leg alone.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/clock.h"
#include "engine/pictures/display.h"
#include "tests/support/folder_test.h"
#include "tests/support/keep_picture.h"
#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

/// How much of the middle one of three frames, in percent, shows what neither of its neighbours leads to.
float MeasureFlash(const Picture& before, const Picture& frame, const Picture& after) {
    constexpr int step = 8, clearly = 40;
    int flashing = 0, seen = 0;
    // Samples the middle of each 8 by 8 square: 4, 12, 20 and so on.
    for (int y = step / 2; y < frame.height; y += step)
        for (int x = step / 2; x < frame.width; x += step, ++seen) {
            const auto brightness = [&](const Picture& picture) {
                const Color32 colour = picture.At(x, y);
                return (colour.r + colour.g + colour.b) / 3;
            };
            const auto [darkest, brightest] = std::minmax({brightness(before), brightness(after)});
            const int now = brightness(frame);
            // With neighbours at 100 and 160, a point counts below 60 or above 200, so an ordinary
            // fade between them does not.
            flashing += now < darkest - clearly || now > brightest + clearly;
        }
    return 100.0f * static_cast<float>(flashing) / static_cast<float>(seen);
}

/// Windows that come in ways of their own.
class Flash : public FolderTest, public testing::WithParamInterface<const char*> {};

TEST_P(Flash, NoWindowFlashesBeforeItFadesIn) {
    const Row& row = RowNamed(GetParam());
    Walker walker({.hand = Hand::Keys, .takesPictures = true});
    if (!row.from.empty()) WalkTo(RowNamed(row.from), walker);
    Display::SetWindowSize({480, 270});
    std::vector<Picture> last;
    int framesToSee = 5;
    walker.runFrame = [&] {
        // Pending pages start the count again; once none are left, 4 down to 0 are still seen, and
        // frames are skipped from -1 on.
        if (UiPageManager::HasPendingPages()) framesToSee = 5;
        Display::SkipFrames(--framesToSee < 0);
        RunFrame(1.0f / 60);
        // Pictures from before and after a gap are no neighbours and must not be compared.
        if (framesToSee < 0) return last.clear();
        last.push_back(Display::Read());
        if (last.size() < 3) return;
        constexpr float most = 2;
        const float flash = MeasureFlash(last[0], last[1], last[2]);
        if (flash > most) KeepPicture("flash-" + row.name, last[1]);
        // The middle picture is one frame older than the one just read.
        EXPECT_LE(flash, most) << "in frame " << Clock::Frame() - 1;
        last.erase(last.begin());
    };
    Follow(row.there, walker);
    walker.WaitForWindow(WindowOf(row));
    walker.Step(20);
}

INSTANTIATE_TEST_SUITE_P(Windows, Flash, testing::Values("boot", "quit", "person-0"),
                         [](const auto& row) { return NameForTest(row.param); });

}  // namespace
}  // namespace mirelane::tour
