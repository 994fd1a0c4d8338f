/*
 * Selects a button's menu item as soon as it is approached, and moves the list on only while the
 * page runs and isn't fading.
 */
#include "game/screens/panorama/viewer_list_view.h"

namespace mirelane {

static const Registered<ViewerListView> registeredViewerListView;

void ViewerListView::Describe(Description& d) {
    ViewerSceneView::Describe(d);
    d.Field("buttons", &ViewerListView::buttons);
    d.Field("subPanel", &ViewerListView::subPanel);
}

void ViewerListView::Awake() {
    ViewerSceneView::Awake();
    Require(buttons, *this, "buttons");
    Require(subPanel, *this, "subPanel");
}

void ViewerListView::OnPress(const UiItemEventRecord& event) {
    // An event from a sender that isn't in `buttons` ends here; it isn't passed on to the base
    // class.
    if (const auto button = FindByObject(buttons, event.sender)) OnItemPress(*button, event.kind);
}

void ViewerListView::OnItemPress(const UiButtonItem& button, UiEventKind code) {
    if (IsApproach(code)) button.menuItem->Select();
}

void ViewerListView::Tick(float deltaTime) {
    if (IsRunning() && !IsFading()) subPanel->UpdateAnimated(deltaTime);
    FadePage::Tick(deltaTime);
}

}  // namespace mirelane
