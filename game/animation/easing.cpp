/*
 * Turns a time from 0 to 1 into a value, for each kind of easing that the variant can hold.
 * Evaluate picks the kind and passes the time on; each kind deals with times outside the range
 * itself. Equations are left to EaseFunction, curves combine a shape with a mode, and paths look
 * up the segment that the time falls into. The ids of curves differ from their shape numbers, and
 * Init and ShapeOf translate between them.
 */
#include "game/animation/easing.h"

namespace mirelane {
namespace {

// Rises to 1, stays there and falls back to 0. With 0.2 and 0.8, the times 0.1, 0.5 and 0.9 give
// 0.5, 1 and 0.5.
float Envelope(float c, float attackEnd, float releaseStart) {
    if (attackEnd > c) return c / attackEnd;
    if (releaseStart > c) return 1;
    const float release = 1 - releaseStart;
    // A release that starts at 1 leaves no time to fall; the small divisor then gives 0 at the end
    // instead of 0 / 0.
    return (1 - c) / (release <= 0 ? 0.0001f : release);
}

float ShapeAt(TweenValueKind shape, float t) {
    using enum TweenValueKind;
    switch (shape) {
        case Zero:
        case ZeroAlt: return 0;
        case One: return 1;
        case Linear: return t;
        case Reverse: return 1 - t;
        case Triangle: return 2 * t <= 1 ? 2 * t : 2 - 2 * t;
        case Valley: return std::abs(2 * t - 1);
        case SineQuarter: return std::sin(t * pi / 2);
        case SineHalf:
        case SineHalfAlt: return std::sin(t * pi);
        case SineFull: return std::sin(t * 2 * pi);
        case CosineRise: return (std::cos((1 - t) * pi) + 1) * 0.5f;
        case CosineBump: return (std::cos((2 * t - 1) * pi) + 1) * 0.5f;
        case AbsSine1: return std::abs(std::sin(t * pi));
        case AbsSine2: return std::abs(std::sin(t * pi * 2));
        case AbsSine3: return std::abs(std::sin(t * pi * 3));
        case AbsSine4: return std::abs(std::sin(t * pi * 4));
        case Root2: return std::sqrt(t);
        case Root4: return std::sqrt(std::sqrt(t));
        case Root8: return std::sqrt(std::sqrt(std::sqrt(t)));
        case Root16: return std::sqrt(std::sqrt(std::sqrt(std::sqrt(t))));
        case Square: return t * t;
        case Cube: return t * t * t;
        case Fourth: return t * t * t * t;
    }
    throw IndexError("a curve has no known shape");
}

/// The one shape that has no id; those behind it move up.
constexpr auto skippedShape = static_cast<std::int32_t>(TweenValueKind::SineHalfAlt);

}  // namespace

// A number that is no type leaves the function empty, and Evaluate then goes straight.
EaseValue EaseValue::Create(float from, float to, std::int32_t type, EaseMode mode, float param) {
    return {AnimId::None, EaseFunction::Create(type, param), mode, from, to};
}

float EaseValue::Evaluate(float t) const {
    t = Clamp01(t);
    // The duration is 1 because the time is already a share of the whole.
    return function ? function->Evaluate(mode, t, from, to, 1) : from + (to - from) * t;
}

EaseCurve EaseCurve::Create(TweenValueKind shape, CurveMode mode, float start, float a, float b) {
    EaseCurve curve;
    curve.Init(start, {static_cast<std::int32_t>(shape), static_cast<std::int32_t>(mode), a, b});
    return curve;
}

void EaseCurve::Init(float newStart, const EaseCurveParams<float>& params) {
    // Shapes 0 to 9 keep their number as id, and 11 to 23 become 10 to 22.
    const std::int32_t newId = params.id < skippedShape ? params.id : params.id - 1;
    const auto newShape = static_cast<TweenValueKind>(params.id);
    // Translating back catches what has no id: shape 10 becomes 9, which is another shape, and 24
    // becomes 23, which is no curve. The throw comes before the assignment, so the curve stays as
    // it was.
    if (ShapeOf(newId) != newShape)
        throw ArgumentError("the curve " + std::to_string(params.id) + " can't be asked for");
    *this = {newId, newShape, static_cast<CurveMode>(params.mode), newStart, params.valueA, params.valueB};
}

std::optional<TweenValueKind> EaseCurve::ShapeOf(std::int32_t id) {
    if (id < AnimId::FirstCurve || id > AnimId::LastCurve) return std::nullopt;
    return static_cast<TweenValueKind>(id < skippedShape ? id : id + 1);
}

// The mode decides what a and b mean. With a start of 10, an a of 4 and the shape Linear, half the
// time gives 7 in Lerp, which goes to a, and 12 in Offset, which adds a. Motion ignores the shape:
// a is the speed and b the acceleration. In Envelope they are the end of the rise and the start of
// the fall. An unknown mode stays at the start.
float EaseCurve::Evaluate(float t) const {
    const float c = Clamp01(t);
    switch (mode) {
        case CurveMode::Lerp: return start + (a - start) * ShapeAt(shape, c);
        case CurveMode::Motion:
        case CurveMode::MotionAlt: return start + a * c + b * c * c * 0.5f;
        case CurveMode::Offset: return start + a * ShapeAt(shape, c);
        case CurveMode::Envelope: return start * ShapeAt(shape, Envelope(c, a, b));
        default: return start;
    }
}

// With start 0, control 10 and end 10, c1 is 20 and c2 is -10, so half the time gives 10 - 2.5 =
// 7.5.
float BezierCurve::Evaluate(float t) const {
    if (t <= 0 || t >= 1) return t <= 0 ? start : end;
    return start + c1 * t + c2 * t * t;
}

// At half the time an exponent of 2 gives a quarter of the way and -2 gives three quarters; 0 goes
// straight.
float PowerCurve::Evaluate(float t) const {
    t = Clamp01(t);
    if (exponent > 0) t = std::pow(t, exponent);
    if (exponent < 0) t = 1 - std::pow(1 - t, -exponent);
    return from + (to - from) * Clamp01(t);
}

// The length is checked before the mode, so too few values never raise the error.
ValuePath ValuePath::Create(const std::vector<float>& values, SplineMode mode, std::int32_t distribution) {
    ValuePath path;
    if (values.size() < 2) return path;
    if (mode != SplineMode::Straight)
        throw KeyError("no path has the mode " + std::to_string(static_cast<std::int32_t>(mode)));
    path.id = pathId;
    path.mode = mode;
    path.distribution = distribution;
    const std::size_t last = values.size() - 1;
    for (std::size_t i = 0; i <= last; ++i) {
        float length = 0;
        if (i < last && distribution == 0) length = values[i + 1] - values[i];
        if (i < last && distribution == 1) length = 1 / static_cast<float>(last);
        // The last key has no segment and keeps the length 0.
        path.keys.push_back({values[i], length});
        path.length += length;
    }
    // Set outright, since the added fractions may miss 1 by rounding.
    if (distribution == 1) path.length = 1;
    return path;
}

float ValuePath::Evaluate(float t) const {
    if (keys.size() < 2) return 0;  // only a damaged save brings such a path
    if (t <= 0 || t >= 1) return t <= 0 ? keys.front().value : keys.back().value;
    if (mode != SplineMode::Straight) return 0;
    const float target = t * length;
    const auto [i, before] = FindSegment(keys, target);
    // For the values 0, 10 and 40 at three quarters of the time, equal times find the second
    // segment half done and give 25; by distance, the target 30 lies 20 into a segment of 30 and
    // gives 30.
    const ValuePathKey& from = keys[i];
    // Keeps the division below from dividing by 0.
    if (from.segmentLength == 0) return from.value;
    return from.value + (target - before) / from.segmentLength * (keys[i + 1].value - from.value);
}

float Evaluate(const IEasing& easing, float t) {
    return std::visit(
        [t]<class T>(const T& kind) -> float {
            // A new kind in the variant needs an Evaluate of its own to compile here.
            if constexpr (std::is_same_v<T, std::monostate>)
                return 0;
            else
                return kind.Evaluate(t);
        },
        easing);
}

// Bezier and power curves store no id, so theirs is fixed here. A new kind would get -1 without
// any complaint from the compiler.
std::int32_t GetId(const IEasing& easing) {
    if (std::holds_alternative<BezierCurve>(easing)) return AnimId::Bezier;
    if (std::holds_alternative<PowerCurve>(easing)) return AnimId::Power;
    if (const auto* value = std::get_if<EaseValue>(&easing)) return value->id;
    if (const auto* curve = std::get_if<EaseCurve>(&easing)) return curve->id;
    if (const auto* path = std::get_if<ValuePath>(&easing)) return path->id;
    return AnimId::None;
}

}  // namespace mirelane
