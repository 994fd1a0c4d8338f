/*
 * Brings a picture screen in with its back button, and fades the screen's own view on request.
 */
#include "game/screens/panorama/picture_screen.h"

#include "game/screens/common/fade_view.h"
#include "game/screens/common/widgets/ui_item_group_link.h"

namespace mirelane {

void PictureScreen::Awake() {
    MenuScreen::Awake();
    selfView = RequireComponent<ViewComponent>(*this);
    Require(exitPrompt, *this, "exitPrompt");
}

void PictureScreen::Start() {
    wayOut.Bind(exitPrompt);
    UiItemGroupLink::RefreshAllBelow(*this);
}

void PictureScreen::Arrive(SlidePanel& backButton, Transform& settling) {
    UiPageManager::FadeIn(-1);
    backButton.Play(true);
    Settle(settling);
}

void PictureScreen::FadeSelf(float from, float to, float seconds) {
    // The running fade is stopped first, or both would write the same alpha; IsFading reads the
    // new one.
    fade.Kill();
    fade = FadeView(*selfView, to, seconds).From(from);
}

}  // namespace mirelane
