#pragma once

#include "engine/motion/tween.h"
#include "game/animation/looks/view_component.h"

namespace mirelane {

/// Tweens how much is seen of a view. The tween ends with the view.
inline ValueTween<float> FadeView(ViewComponent& view, float alpha, float seconds) {
    const Ref<ViewComponent> faded = &view;
    return Tweens::To<float>(
        &view, [faded] { return faded->alphaFactor; }, [faded](float now) { faded->SetAlphaFactor(now); },
        alpha, seconds);
}

}  // namespace mirelane
