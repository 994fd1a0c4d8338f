/*
 * Keeps the confirmed entry's view invisible from Awake until Start, and registers the screen and
 * its group.
 */
#include "game/screens/sea_chest/slide_tab_menu_screen.h"

namespace mirelane {

static const Registered<SlideTabMenuScreen> registeredSlideTabMenuScreen;
static const Registered<SlideTabMenuItems> registeredSlideTabMenuItems;

void SlideTabMenuScreen::Awake() {
    ListScreen::Awake();
    // `confirmedEntry` is dereferenced here, so it must be set by now.
    defaultTabView = RequireComponent<ViewComponent>(*confirmedEntry);
    defaultTabView->SetAlphaFactor(0);
}

void SlideTabMenuScreen::Start() {
    defaultTabView->SetAlphaFactor(1);
    ListScreen::Start();
}

}  // namespace mirelane
