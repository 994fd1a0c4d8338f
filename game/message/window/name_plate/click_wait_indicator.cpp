/*
 * Plays the figure's loop from its beginning and fades it in or out, using the components that
 * Awake collects.
 */
#include "game/message/window/name_plate/click_wait_indicator.h"

namespace mirelane {
namespace {

const Registered<ClickWaitIndicator> registeredClickWaitIndicator;

constexpr float figureFade = 1.0f / 6;

}  // namespace

void ClickWaitIndicator::Awake() {
    addOn = RequireComponent<UiItemAddon>(*this);
    view = &gameObject->GetOrAddComponent<ViewComponent>();
    figureAnimator = RequireComponent<Animator>(*this);
}

void ClickWaitIndicator::Show() {
    figureAnimator->Play("loop");
    figureAnimator->Advance(0);
    DisplayAnim::PlayFade(*view, 1, figureFade);
}

// The animator is not stopped, so the figure goes on moving while it fades.
void ClickWaitIndicator::Hide() { DisplayAnim::PlayFade(*view, 0, figureFade); }

}  // namespace mirelane
