#include "game/screens/common/front_page_screen.h"

namespace mirelane {

void FrontPageScreen::Awake() {
    ListScreen::Awake();
    entryView = RequireComponent<ViewComponent>(*confirmedEntry);
    entryView->SetAlphaFactor(0);
}

void FrontPageScreen::Start() {
    entryView->SetAlphaFactor(1);
    ListScreen::Start();
}

void FrontPageScreen::EntryPress(UiItemSubclassC& entry, UiEventKind code) {
    if (IsApproach(code)) SelectEntry(entry);
    if (IsConfirm(code)) ChangeSelection(entry, false);
}

void FrontPageScreen::ChangeSelection(UiItemSubclassC& entry, bool force) {
    if (currentPage != pages.front() && !force) return;
    if (entry.index != currentIndex) previousIndex = currentIndex;
    ChangePage(entry);
}

void FrontPageScreen::OnPageShown() {
    // The row takes a frame to come to rest; after that the page may take the keys from it.
    if (Entering()) {
        At(entries, 0)->MarkChosen(true);
        SelectEntry(*At(entries, previousIndex));
    } else {
        GoTo(Stage::Interactive);
        currentPage->OnActivate();
    }
}

}  // namespace mirelane
