/*
 * Drives the game through the hub and the album for the tests, on top of the general Walker. The
 * calls that return a screen wait for its window and then for its interactive stage, so a test can
 * send input right after them. OpenAlbum goes through OpenHub when the hub isn't there yet, and
 * OpenHub starts from the title.
 */
#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <utility>

#include "game/screens/days/album/cursor_list_screen.h"
#include "game/screens/days/album/list_item_marker.h"
#include "game/screens/days/schedule_screen.h"
#include "tests/support/walker.h"

namespace mirelane {

/// The clock's second for the digits YYYYMMDDhhmm.
inline std::int64_t SecondOf(std::int64_t stamp) {
    using namespace std::chrono;
    // Cuts two digits out of the stamp. For 202610091230, place 100 leaves 2026100912, whose last
    // two digits give the hour 12.
    const auto digits = [&](int place) { return static_cast<int>(stamp / place % 100); };
    const sys_days day = year(static_cast<int>(stamp / 100'000'000)) / digits(1'000'000) / digits(10'000);
    // Counts the digits as system clock time, without applying a time zone.
    return sys_seconds(day + hours(digits(100)) + minutes(digits(1))).time_since_epoch().count();
}

inline VariableTable& SystemVariables() { return *SystemManager::GetVariableTable(); }

/// Somebody who walks the lane.
class LaneWalker : public Walker {
public:
    using Walker::Walker;

    /// Once it takes presses.
    Ref<ScheduleScreen> Hub() {
        const auto hub = WaitForWindow("hub")->GetComponent<ScheduleScreen>();
        StepUntil([&] { return hub->IsIn(ScheduleScreen::Stage::Interactive); });
        return hub;
    }
    /// From the title.
    Ref<ScheduleScreen> OpenHub() {
        WaitForTitle();
        Hold(Key::Enter);
        WaitForTitle();
        Choose("page0/hub");
        return Hub();
    }
    Ref<CursorListScreen> Album() {
        const auto album = WaitForWindow("album")->GetComponent<CursorListScreen>();
        StepUntil([&] { return album->IsIn(ListScreen::Stage::Interactive); });
        return album;
    }
    Ref<CursorListScreen> OpenAlbum() {
        if (!FindWindow("hub")) OpenHub();
        Hold(Key::A);
        return Album();
    }
    /// On the album's page that is shown.
    static bool IsCovered(const std::string& scene) {
        return Find("leaf-" + scene)->GetComponent<ListItemMarker>()->markerPart->IsEnabled();
    }
    /// The scenes of its cards, from the left.
    std::string Cards() {
        std::string names;
        for (const auto& card : Hub()->shownViews) names += (names.empty() ? "" : " ") + card->record.name;
        return names;
    }
    /// Takes the first answer to every question.
    void ReadToTheEnd() {
        WaitForWindow("story-page");
        // Each round answers or moves on once, then looks whether the page is still there. A scene
        // that is still open after 1000 rounds throws, so a test can't hang here.
        for (int presses = 0; FindWindow("story-page"); ++presses) {
            if (presses == 1000) throw Error("the scene has no end");
            // Down marks the first answer, which the Enter below then confirms.
            if (Story::AreChoicesOpen()) Tap(Key::DownArrow);
            Tap(Key::Enter);
            Step(10);
        }
    }
};

}  // namespace mirelane
