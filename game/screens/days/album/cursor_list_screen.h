#pragma once

#include "game/screens/common/list_screen.h"
#include "game/screens/days/album/cursor_list_page.h"

namespace mirelane {

/// The album: the scenes of the lane, to be read again. It closes for the one that is chosen, and opens again
/// afterwards where it was. Without a choice it leads back to the hub.
class CursorListScreen final : public ListScreen {
public:
    /// A position in the ScheduleNameTable; -1 for none.
    int selection = -1;
    /// Before it starts: it begins on the page `currentIndex`, at the button of `selection`.
    bool restorePending = false;

    void SelectAndClose(int position);
    /// An arrow has gone down that no item has taken.
    bool IsNavigationPressed() const { return CanAcceptInput() && IsDirectionPressed(); }

    void EntryPress(UiItemSubclassC& entry, UiEventKind code) override;
    void Start() override;

private:
    CursorListPage& Page() const { return *RequireComponent<CursorListPage>(*currentPage); }

    void ChooseFirstEntry() override;
    void OpenStep() override;
    bool IsInTransition() const override;
    void OnPageShown() override;
    void ShowBackdrop() override;
    void Finish() override;
};

class CursorListItems final : public ControllerGroup<CursorListScreen> {};

}  // namespace mirelane
