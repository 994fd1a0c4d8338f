// The start menu's four pages, and its cursor.
#include <algorithm>
#include <array>
#include <utility>

#include "engine/interface/graphic_tweens.h"
#include "game/audio/sound_api.h"
#include "game/message/notice/message_window_service.h"
#include "game/platform/system_manager.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/common/menu_windows.h"
#include "game/screens/start_menu/start_menu_screen.h"

namespace mirelane {
namespace {

constexpr float entrySlideTime = 0.5f, markFadeTime = 0.5f, tuneFadeTime = 2;
/// The entries of the top page that open the others.
constexpr std::array subPageEntries{StartMenuDoors::village, StartMenuDoors::boathouse,
                                    StartMenuDoors::afterDark};

// Staggers the buttons: entry 0 waits 0.2 seconds, entry 3 waits 0.38.
constexpr float SlideDelay(int entry) { return 0.2f + 0.06f * static_cast<float>(entry); }

}  // namespace

void StartMenuScreen::ShowPage(bool playAnimation) {
    int entry = 0;
    for (const auto& button : At(pages, currentPage).buttons)
        button->SlideIn(entrySlideTime, SlideDelay(entry++));
    ClearPageHighlights();
    if (playAnimation) menuAnimator->Play("show");
}

void StartMenuScreen::HidePage(bool playAnimation, int keepIndex) {
    int entry = 0;
    for (const auto& button : At(pages, currentPage).buttons) {
        // The chosen entry stays in sight. It still counts for the delays, so with entry 1 kept,
        // entries 0 and 2 leave at 0.2 and 0.32 seconds.
        if (button->listItem->index != keepIndex) button->SlideOut(entrySlideTime, SlideDelay(entry));
        ++entry;
    }
    if (playAnimation) {
        menuAnimator->SetTrigger("hide");
        const int theme = EffectManager::IndexOfName();
        // The theme is stored only when an entry is kept, since `&&` stops before the exchange
        // otherwise. The message thus comes once for a changed theme.
        if (keepIndex != -1 && std::exchange(lastThemeIndex, theme) != theme)
            MessageWindowService::ShowTimed(0);
    }
    FadeCursorOut();
    // `Idle` turns input on again when the slides are over.
    UiPageManager::SetMenuInputEnabled(false);
}

void StartMenuScreen::ClearPageHighlights() {
    for (const auto& group : pageGroups) {
        group->SetCurrent(nullptr);
        group->RefreshAll();
    }
    UiPageManager::SetPageFocus(itemGroup, nullptr);
}

bool StartMenuScreen::IsAnySlideRunning() const {
    return std::ranges::any_of(allSlideButtons, [](const auto& button) { return button->IsSliding(); });
}

void StartMenuScreen::ChooseEntry(int entry) {
    using enum StartMenuDoor::Stops;
    if (const StartMenuDoor* chosen = StartMenuDoors::Find(currentPage, entry)) {
        CloseMenuWindow(chosen->window);
        HidePage(true, entry);
        if (chosen->stops == WeatherAndTune) SoundApi::StopBgm(tuneFadeTime);
        if (chosen->stops != Nothing) EffectManager::StopEffect();
    } else {
        HidePage(false, -1);
    }
    // From here on `selectedEntry` decides, not `entry`, so the cursor must have been moved to the
    // same item by the next tick.
    GoTo(Stage::Perform);
}

void StartMenuScreen::PerformSelectedEntry() {
    // A backdrop that is still opening would keep the next one from closing.
    if (IsAnySlideRunning() || MenuBackdrop::IsShown()) return;
    UiPageManager::SetMenuInputEnabled(false);
    PerformEntry(currentPage);
}

void StartMenuScreen::PerformEntry(int page) {
    // Must come before the search: the hub has a door in the table too, and would be opened
    // without `Leave`.
    if (page == 0 && selectedEntry == StartMenuDoors::hub) return Leave();
    if (const StartMenuDoor* chosen = StartMenuDoors::Find(page, selectedEntry)) return OpenWindow(*chosen);
    if (page == 0) {
        const auto found = std::ranges::find(subPageEntries, selectedEntry);
        // Page 0 is the top, hence the 1: `afterDark` is at index 2 and opens page 3.
        if (found != subPageEntries.end()) OpenSubPage(static_cast<int>(found - subPageEntries.begin()) + 1);
    } else if (selectedEntry == std::ssize(At(pages, page).buttons) - 1) {
        BackToTop();
    }
}

void StartMenuScreen::OpenSubPage(int page) {
    // `BackToTop` puts the cursor back on this entry; the sub-page begins at its first.
    savedTopEntry = std::exchange(selectedEntry, 0);
    // To be set before `ShowPage`, which slides in the buttons of `currentPage`.
    currentPage = page;
    ShowPage(false);
    PointAtSelectedEntry(0);
    ShowPageMarker(page);
    GoTo(Stage::Idle);
}

void StartMenuScreen::BackToTop() {
    // Needs the old page, so it comes before `currentPage` is reset; the top page has no marker.
    HidePageMarker(currentPage);
    selectedEntry = savedTopEntry;
    currentPage = 0;
    ShowPage(false);
    PointAtSelectedEntry(lateCursor);
    UiPageManager::SetMenuInputEnabled(false);
    GoTo(Stage::Idle);
}

void StartMenuScreen::AskToLeave() { SystemManager::ShowQuitConfirmation(); }

void StartMenuScreen::Cancel() {
    if (currentPage == 0) return;
    SelectedItem().Press(PressCode::Cancel);
    ClearPageHighlights();
    SelectedItem().OnMenuDeselect();  // one that has only just come is lit, but not yet current
    HidePageMarker(currentPage);
    HidePage(false, -1);
    // In `Perform`, this entry takes the last branch of `PerformEntry` and so reaches `BackToTop`.
    // Cancelling and choosing the way back thereby share one path, and both wait for the slides.
    selectedEntry = static_cast<int>(At(pages, currentPage).buttons.size()) - 1;  // the one that leads back
    GoTo(Stage::Perform);
}

// The cursor.

void StartMenuScreen::PointAtSelectedEntry(float cursorDelay) {
    UiThemedButton& item = SelectedItem();
    item.OnMenuSelect();
    MoveCursorTo(item, true);
    FadeCursorIn(cursorDelay);
    // With the focus on the page, the cancel key in `Idle` leads to `Cancel`.
    stripFocus = false;
}

/// The frame's follow-up takes it there.
void StartMenuScreen::MoveCursorTo(const UiButtonItem& item, bool remember) {
    UiPageManager::SetPageFocus(itemGroup, item.menuItem);
    // Without `remember` the cursor moves, but the entry to be performed stays the same.
    if (remember) selectedEntry = item.index;
    selectedTransform = item.transform;
}

void StartMenuScreen::FadeCursorIn(float delay) {
    Tweens::KillOn(cursor.Get(), true);
    Tweens::Alpha(*cursor, 1, markFadeTime).SetDelay(delay).LinkTo(gameObject);
}

void StartMenuScreen::FadeCursorOut() {
    Tweens::KillOn(cursor.Get());  // one that still waits would bring it back
    Tweens::Alpha(*cursor, 0, markFadeTime).LinkTo(gameObject);
}

void StartMenuScreen::FadePageMarker(int page, float alpha) {
    // Only the sub-pages have markers, so page 1 uses index 0.
    Tweens::Alpha(*At(pageMarkers, page - 1), alpha, markFadeTime).LinkTo(gameObject);
}

}  // namespace mirelane
