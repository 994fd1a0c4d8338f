/*
 * Activates the current page before showing it when the window opens, and passes a step back on to
 * the slide panel's list as a cancel press.
 */
#include "game/screens/ties/option_preview_screen.h"

#include "game/screens/backdrops/menu_backdrop.h"

namespace mirelane {

static const Registered<OptionPreviewScreen> registeredOptionPreviewScreen;
static const Registered<OptionPreviewScreenInput> registeredOptionPreviewScreenInput;

void OptionPreviewScreen::OnOpened() {
    currentPage->OnActivate();
    currentPage->OnShow();
}

void OptionPreviewScreen::OnBack() {
    ListScreen::OnBack();
    slidePanel->list->Press(PressCode::Cancel);
    slidePanel->list->pressedThisFrame = true;
}

void OptionPreviewScreen::ShowBackdrop() { MenuBackdrop::ShowByTimeOfDay(backdropSeconds); }

}  // namespace mirelane
