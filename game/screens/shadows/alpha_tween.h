#pragma once

#include "engine/motion/tween.h"
#include "game/animation/view_component.h"

namespace mirelane {

/// Fades a view from a fixed opacity, whatever it has now. Nothing changes before the tween's first step, so
/// it may wait in a sequence. It ends with its owner's object.
inline Tween AlphaTween(const Component& owner, const Ref<ViewComponent>& view, float from, float to,
                        float seconds) {
    return Tweens::Float([from] { return from; }, Bind(&*view, &ViewComponent::SetAlphaFactor), to, seconds)
        .LinkTo(owner.gameObject);
}

}  // namespace mirelane
