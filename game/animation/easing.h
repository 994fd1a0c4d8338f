#pragma once

#include <utility>
#include <variant>
#include <vector>

#include "game/animation/ease_function.h"
#include "game/foundation/byte_stream.h"
#include "game/foundation/utilities/ease_curve_params.h"

namespace mirelane {

/// What shapes an animated value. Scripts and saves ask for each by one number, and compute with it.
struct AnimId {
    enum : std::int32_t {
        None = -1,
        FirstCurve = 0,  // EaseCurve: the shapes in order, without SineHalfAlt
        LastCurve = 22,
        Linear = 23,  // EaseValue: the equations in order
        LastEquation = 35,
        Path = 36,
        Bezier = 38,
        Power = 39
    };
};

/// From one value to another along an equation; straight without one.
struct EaseValue {
    static constexpr std::int32_t firstId = AnimId::Linear, lastId = AnimId::LastEquation;

    std::int32_t id = AnimId::None;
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

/// The shapes of a curve, by the numbers that saves hold.
enum class TweenValueKind : std::int32_t {
    Zero,
    ZeroAlt,
    One,
    Linear,
    Reverse,
    Triangle,
    Valley,
    SineQuarter,
    SineHalf,
    SineFull,
    SineHalfAlt,
    CosineRise,
    CosineBump,
    AbsSine1,
    AbsSine2,
    AbsSine3,
    AbsSine4,
    Root2,
    Root4,
    Root8,
    Root16,
    Square,
    Cube,
    Fourth
};
enum class CurveMode : std::int32_t { Lerp, Motion, Offset, MotionAlt, Envelope };

/// A shape, and a way to use it.
struct EaseCurve {
    std::int32_t id = AnimId::None;
    TweenValueKind shape = TweenValueKind::Zero;
    CurveMode mode = CurveMode::Lerp;
    float start = 0, a = 0, b = 0;

    /// A shape that has no id raises an ArgumentError.
    static EaseCurve Create(TweenValueKind shape, CurveMode mode, float start, float a, float b);
    /// The same; the parameters' id is the shape.
    void Init(float newStart, const EaseCurveParams<float>& params);
    /// None for an id of another kind.
    static std::optional<TweenValueKind> ShapeOf(std::int32_t id);
    float Evaluate(float t) const;

    template <class Stream>
    void Serialise(Stream& s) {
        EaseCurve c = *this;
        s.Value(c.id, c.shape, c.mode, c.start, c.a, c.b);
        if (c.shape < TweenValueKind::Zero || c.shape > TweenValueKind::Fourth)
            throw IndexError("a saved curve has no known shape");
        if constexpr (Stream::reading) *this = c;
    }
};

/// A quadratic curve from start to end, drawn towards a control value.
struct BezierCurve {
    float start = 0, end = 0;
    float c2 = 0, c1 = 0;  // the factors of the time's square and of the time

    static BezierCurve Create(float start, float control, float end) {
        return {start, end, start - 2 * control + end, 2 * (control - start)};
    }
    float Evaluate(float t) const;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(start, end, c2, c1);
    }
};

/// From one value to another by a power of the time; a negative exponent slows down at the end.
struct PowerCurve {
    float from = 0, to = 0, exponent = 0;

    static PowerCurve Create(float from, float to, float exponent) { return {from, to, exponent}; }
    float Evaluate(float t) const;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(from, to, exponent);
    }
};

/// How a path gets from one value to the next. Only a save can hold another number.
enum class SplineMode : std::int32_t { None = -1, Straight };

struct ValuePathKey {
    float value = 0;
    float segmentLength = 0;  // of the way to the next key

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(value, segmentLength);
    }
};

/// Through several values, one after the other.
struct ValuePath {
    static constexpr std::int32_t pathId = AnimId::Path;

    std::int32_t id = AnimId::None;
    SplineMode mode = SplineMode::None;
    std::int32_t distribution = -1;  // 0: time goes by the distance between the values; 1: equal times
    float length = 0;
    std::vector<ValuePathKey> keys;

    /// Empty with fewer than two values. A mode that has no id raises a KeyError.
    static ValuePath Create(const std::vector<float>& values, SplineMode mode, std::int32_t distribution);
    float Evaluate(float t) const;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(id, mode, distribution, length, keys);
    }
};

/// Any of the easings above, or none.
using IEasing = std::variant<std::monostate, EaseValue, EaseCurve, BezierCurve, PowerCurve, ValuePath>;

/// 0 without an easing.
float Evaluate(const IEasing& easing, float t);
/// -1 without one.
std::int32_t GetId(const IEasing& easing);

/// Which key's segment holds the point `target` of the whole way, and how much of the way lies before it.
template <class Keys>
std::pair<std::size_t, float> FindSegment(const Keys& keys, float target) {
    std::size_t i = 0;
    float before = 0;
    while (i + 2 < keys.size() && target > before + keys[i].segmentLength) before += keys[i++].segmentLength;
    return {i, before};
}

}  // namespace mirelane
