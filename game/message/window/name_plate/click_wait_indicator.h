#pragma once

#include "engine/animators/animator.h"
#include "game/actors/views/interface_views.h"

namespace mirelane {

/// A small figure that moves while a line waits for the player. Beside it stand its picture's add-on and an
/// animator with the state "loop". Its owner knows whether it is shown.
class ClickWaitIndicator final : public Component {
public:
    /// What shows the figure, on the same object; null until it has woken up.
    Ref<UiItemAddon> addOn;
    Ref<ViewComponent> view;
    Ref<Animator> figureAnimator;

    /// The figure begins anew, and fades in.
    void Show();
    void Hide();
    void ClearAlpha() { view->SetAlpha(0); }

    void Awake() override;
};

}  // namespace mirelane
