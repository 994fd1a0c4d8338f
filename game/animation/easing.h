#pragma once

#include <utility>
#include <variant>
#include <vector>

#include "game/animation/ease_function.h"
#include "game/foundation/byte_stream.h"

namespace mirelane {

// What shapes an animated value. Scripts and saves ask for each by one number, its id:
//
// | id | kind |
// |---|---|
// | 0 to 22 | EaseCurve, the shapes in order, without 10 |
// | 23 to 35 | EaseValue, the equations in order |
// | 36 | ValuePath |
// | 38 | BezierCurve |
// | 39 | PowerCurve |

/// From one value to another along an equation; straight without one.
struct EaseValue {
    static constexpr std::int32_t firstId = 23, lastId = 35;

    std::int32_t id = -1;
    std::optional<EaseFunction> function;
    EaseMode mode = EaseMode::InOut;
    float from = 0, to = 0;

    static EaseValue Create(float from, float to, std::int32_t type, EaseMode mode, float param);
    /// Time is clamped; the value may run past its ends.
    float Evaluate(float t) const;

    template <class Stream>
    void Serialise(Stream& s) {
        bool present = function.has_value();
        s.Value(present);
        if (present) {
            auto type = function ? static_cast<std::int32_t>(function->type) : 0;
            float param = function ? function->param : 0;
            s.Value(type, param);
            if constexpr (Stream::reading) function = EaseFunction::Create(type, param);
        }
        s.Value(id, mode, from, to);
    }
};

/// One of 24 shapes, and a way to use it.
struct EaseCurve {
    enum class Mode : std::int32_t { Lerp, Motion, Offset, MotionAlt, Envelope };
    static constexpr std::int32_t shapeCount = 24;

    std::int32_t id = -1;
    std::int32_t shape = 0;
    Mode mode = Mode::Lerp;
    float start = 0, a = 0, b = 0;

    /// A shape that has no id raises an ArgumentError.
    static EaseCurve Create(std::int32_t shape, Mode mode, float start, float a, float b);
    /// -1 for an id of another kind.
    static std::int32_t ShapeOf(std::int32_t id) { return id < 0 || id > 22 ? -1 : id < 10 ? id : id + 1; }
    float Evaluate(float t) const;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(id, shape, mode, start, a, b);
        if (shape < 0 || shape >= shapeCount) ThrowIndex(shape, shapeCount);  // else each frame would fail
    }
};

/// A quadratic curve from start to end, drawn towards a control value.
struct BezierCurve {
    float start = 0, end = 0, control = 0;
    float Evaluate(float t) const;
};

/// From one value to another by a power of the time; a negative exponent slows down at the end.
struct PowerCurve {
    float from = 0, to = 0, exponent = 0;
    float Evaluate(float t) const;
};

/// Through several values, one after the other.
struct ValuePath {
    static constexpr std::int32_t pathId = 36;

    struct Key {
        float value = 0;
        float length = 0;  // of the way to the next key
        template <class Stream>
        void Serialise(Stream& s) {
            s.Value(value, length);
        }
    };

    std::int32_t id = -1, mode = -1;
    std::int32_t distribution = -1;  // 0: time goes by the distance between the values; 1: equal times
    float length = 0;
    std::vector<Key> keys;

    static ValuePath Create(const std::vector<float>& values, std::int32_t distribution);
    float Evaluate(float t) const;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(id, mode, distribution, length, keys);
    }
};

/// Any of them, or none.
using Easing = std::variant<std::monostate, EaseValue, EaseCurve, BezierCurve, PowerCurve, ValuePath>;

/// 0 without an easing.
float Evaluate(const Easing& easing, float t);
/// -1 without one.
std::int32_t IdOf(const Easing& easing);
/// The easing of that id; none for a number that means none.
Easing CreateEasing(std::int32_t id, std::int32_t mode, float a, float b, float c);

/// Which of `lengths` holds the point `target` of the whole way, and how much of the way lies before it.
template <class Keys>
std::pair<std::size_t, float> FindSegment(const Keys& keys, float target) {
    std::size_t i = 0;
    float before = 0;
    while (i + 2 < keys.size() && target > before + keys[i].length) before += keys[i++].length;
    return {i, before};
}

}  // namespace mirelane
