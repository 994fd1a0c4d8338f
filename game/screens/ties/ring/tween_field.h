#pragma once

#include "engine/motion/tween.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Tweens a number of a component from where it stands after the delay. The tween ends with the component.
template <class T>
Tween TweenField(T& owner, float T::*field, float end, float seconds, float delay) {
    const Ref<T> self = &owner;
    return Tweens::To<float>(
               &owner, [=] { return (*self).*field; }, [=](float now) { (*self).*field = now; }, end, seconds)
        .SetEase(Ease::OutQuad)
        .SetDelay(delay);
}

}  // namespace mirelane
