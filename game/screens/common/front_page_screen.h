#pragma once

#include "game/screens/common/list_screen.h"

namespace mirelane {

/// A screen whose first page is the one to choose from: every other one covers the tabs, and leads back there
/// itself. Its tabs are never raised.
class FrontPageScreen : public ListScreen {
public:
    /// The index of the page before the last change.
    int previousIndex = -1;

    /// Without `force` it only leads away from the first page.
    void ChangeSelection(UiItemSubclassC& entry, bool force);

    void EntryPress(UiItemSubclassC& entry, UiEventKind code) override;
    void Awake() override;
    void Start() override;

private:
    void ChooseFirstEntry() override { confirmedEntry->MarkChosen(true); }
    /// No keys turn its pages.
    void FollowKeys() override {}
    /// The first entry has the mark again, and that of the page that has gone has the keys.
    void OnPageShown() override;

    Ref<ViewComponent> entryView;
};

}  // namespace mirelane
