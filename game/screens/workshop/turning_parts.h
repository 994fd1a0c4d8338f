#pragma once

#include <vector>

#include "engine/scene/transform.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Turns each part on by the speed at its place, in degrees a second. A part without a speed is an error.
inline void TurnParts(const std::vector<Ref<RectTransform>>& parts, const std::vector<float>& speeds,
                      float deltaTime) {
    for (int place = 0; place < std::ssize(parts); ++place) {
        RectTransform& part = *At(parts, place);
        part.SetLocalAngles({0, 0, part.Angles().z + At(speeds, place) * deltaTime});
    }
}

}  // namespace mirelane
