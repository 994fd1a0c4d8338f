#pragma once

#include "engine/base/math.h"

namespace mirelane {

/// One of a vector's numbers, as scripts count them from 0; null for one that it doesn't have.
inline float* AxisOf(engine::Vector3& vector, int axis) {
    switch (axis) {
        case 0: return &vector.x;
        case 1: return &vector.y;
        case 2: return &vector.z;
        default: return nullptr;
    }
}
/// 0 for one that it doesn't have.
inline float ReadAxis(engine::Vector3 vector, int axis) {
    const float* number = AxisOf(vector, axis);
    return number ? *number : 0;
}

}  // namespace mirelane
