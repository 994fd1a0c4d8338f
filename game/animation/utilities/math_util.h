#pragma once

#include <cmath>
#include <cstdint>

#include "engine/base/math.h"
#include "game/foundation/prelude.h"

namespace mirelane::MathUtil {

constexpr float DegToRad(float degrees) { return degrees * radiansPerDegree; }
constexpr float RadToDeg(float radians) { return radians * 57.295776f; }

/// Whole turns are taken off until it is within half a turn of 0; both ends stay as they are.
inline float WrapAngle(float angle, float halfTurn) {
    angle = std::fmod(angle, 2 * halfTurn);
    if (angle > halfTurn) return angle - 2 * halfTurn;
    return angle < -halfTurn ? angle + 2 * halfTurn : angle;
}
inline float WrapDegrees(float degrees) { return WrapAngle(degrees, 180); }
inline float WrapRadians(float radians) { return WrapAngle(radians, pi); }

/// 0 for a step that is none.
constexpr std::int32_t CeilToMultiple(std::int32_t n, std::int32_t step) {
    return step <= 0 ? 0 : WrapAdd(n, step - 1) / step * step;
}

}  // namespace mirelane::MathUtil
