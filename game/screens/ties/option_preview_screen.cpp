#include "game/screens/ties/option_preview_screen.h"

#include "game/screens/backdrops/menu_backdrop.h"

namespace mirelane {

static const Registered<OptionPreviewScreen> registeredOptionPreviewScreen;
static const Registered<OptionPreviewScreenInput> registeredOptionPreviewScreenInput;

void OptionPreviewScreen::Awake() {
    ListScreen::Awake();
    entryView = RequireComponent<ViewComponent>(*confirmedEntry);
    entryView->SetAlphaFactor(0);
}

void OptionPreviewScreen::Start() {
    entryView->SetAlphaFactor(1);
    ListScreen::Start();
}

void OptionPreviewScreen::OnOpened() {
    currentPage->OnActivate();
    currentPage->OnShow();
}

void OptionPreviewScreen::EntryPress(UiItemSubclassC& entry, UiEventKind code) {
    if (IsApproach(code)) SelectEntry(entry);
    if (IsConfirm(code)) ChangeSelection(entry, false);
}

void OptionPreviewScreen::ChangeSelection(UiItemSubclassC& entry, bool force) {
    if (currentIndex != 0 && !force) return;
    if (entry.index != currentIndex) previousIndex = currentIndex;
    ChangePage(entry);
}

void OptionPreviewScreen::OnPageShown() {
    // The row takes a frame to come to rest; after that the page may take the keys from it.
    if (Entering()) {
        At(entries, 0)->MarkChosen(true);
        SelectEntry(*At(entries, previousIndex));
    } else {
        GoTo(Stage::Interactive);
        currentPage->OnActivate();
    }
}

void OptionPreviewScreen::OnBack() {
    ListScreen::OnBack();
    slidePanel->list->Press(PressCode::Cancel);
    slidePanel->list->pressedThisFrame = true;
}

void OptionPreviewScreen::ShowBackdrop() { MenuBackdrop::ShowByTimeOfDay(backdropSeconds); }

}  // namespace mirelane
