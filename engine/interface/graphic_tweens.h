#pragma once

#include "engine/interface/graphic.h"
#include "engine/motion/sequence.h"

namespace engine::Tweens {

/// Made on the graphic, not on its transform.
inline ValueTween<float> Alpha(Graphic& graphic, float end, float seconds) {
    return To<float>(
        &graphic, [&graphic] { return graphic.color.a; },
        [&graphic](float alpha) { graphic.color.a = alpha; }, end, seconds);
}

}  // namespace engine::Tweens
