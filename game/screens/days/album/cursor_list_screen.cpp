/*
 * Runs the album from opening to leaving, on top of the general list screen. A chosen scene is
 * kept in `selection`, which `Finish` reads to play it or, without one, to open the hub. For the
 * return, a callback hands page and position to the new album window, whose `Start` and `OpenStep`
 * pick them up.
 */
#include "game/screens/days/album/cursor_list_screen.h"

#include <utility>

#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/days/lane_windows.h"
#include "game/screens/days/schedule_name_table.h"

namespace mirelane {

static const Registered<CursorListScreen> registeredCursorListScreen;
static const Registered<CursorListItems> registeredCursorListItems;

void CursorListScreen::Start() {
    // Set before the base starts, so that it finds the old page and its tab already in place.
    if (restorePending) {
        currentPage = At(pages, currentIndex);
        confirmedEntry = At(entries, currentIndex);
    }
    ListScreen::Start();
}

void CursorListScreen::ChooseFirstEntry() {
    confirmedEntry->MarkChosen(true);
    // Takes the same path as a pointer that enters the entry.
    EntryPress(*confirmedEntry, UiEventKind::PointerEnter);
}

void CursorListScreen::OpenStep() {
    ListScreen::OpenStep();
    // The exchange also clears the selection; otherwise closing the album without a new choice
    // would play the old scene again.
    if (restorePending) Page().RestoreSelection(std::exchange(selection, -1));
    currentPage->StartFadeIn(fadeTime);
    UiPageManager::FadeIn(-1);
}

bool CursorListScreen::IsInTransition() const { return ListScreen::IsInTransition() || Page().IsBusy(); }

void CursorListScreen::EntryPress(UiItemSubclassC& entry, UiEventKind code) {
    ListScreen::EntryPress(entry, code);
    if (IsApproach(code) || code == UiEventKind::Submit) Page().OnEntryRaised();
}

void CursorListScreen::OnPageShown() {
    // A page that is still busy keeps the menu input off, and the base's step is left out.
    if (Page().IsBusy())
        UiPageManager::SetMenuInputEnabled(false);
    else
        ListScreen::OnPageShown();
}

void CursorListScreen::SelectAndClose(int position) {
    // Stored before closing, because `Finish` decides by it where to go.
    selection = position;
    Close(true);
}

void CursorListScreen::ShowBackdrop() { MenuBackdrop::ShowFixed(LaneWindows::mistSeconds); }

void CursorListScreen::Finish() {
    ListScreen::Finish();
    if (selection < 0) {
        LaneWindows::Open(LaneWindows::hub);
        return;
    }
    // Page and position are captured as copies, as the callback runs for a new window when this
    // screen has already finished.
    const auto onMenuReopened = [page = currentIndex, position = selection](GameObject& window) {
        CursorListScreen& album = *RequireComponent<CursorListScreen>(window.GetTransform());
        album.restorePending = true;
        album.currentIndex = page;
        album.selection = position;
    };
    LaneWindows::PlayScene(At(ScheduleNameTable, selection).name, LaneWindows::album, onMenuReopened);
}

}  // namespace mirelane
