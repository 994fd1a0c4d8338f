#pragma once

#include <cstdint>
#include <optional>

namespace mirelane {

// Saves and scripts know both by number.
enum class EaseType : std::int32_t {
    Linear,
    Smooth,
    Quadratic,
    Cubic,
    Quartic,
    Quintic,
    Sine,
    Circular,
    Elastic,
    Bounce,
    Back,
    Exponential,
    Bezier
};
enum class EaseMode : std::int32_t { In, Out, InOut };

/// One of the thirteen equations that shape every fade and move of the game. Back and elastic run past their
/// ends.
struct EaseFunction {
    EaseType type = EaseType::Linear;
    float param = 0;  // the control value of Bezier; the others keep it without use

    /// None for a number that is no type.
    static std::optional<EaseFunction> Create(std::int32_t type, float param);

    /// The value at `t` of `duration` on the way; 0 for a number that is no mode.
    float Evaluate(EaseMode mode, float t, float from, float to, float duration) const;
    float EaseIn(float t, float from, float to, float duration) const {
        return Evaluate(EaseMode::In, t, from, to, duration);
    }
    float EaseOut(float t, float from, float to, float duration) const {
        return Evaluate(EaseMode::Out, t, from, to, duration);
    }
    float EaseInOut(float t, float from, float to, float duration) const {
        return Evaluate(EaseMode::InOut, t, from, to, duration);
    }
};

}  // namespace mirelane
