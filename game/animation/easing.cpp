#include "game/animation/easing.h"

namespace mirelane {
namespace {

float Envelope(float c, float attackEnd, float releaseStart) {
    if (attackEnd > c) return c / attackEnd;
    if (releaseStart > c) return 1;
    const float release = 1 - releaseStart;
    return (1 - c) / (release <= 0 ? 0.0001f : release);
}

float ShapeAt(std::int32_t shape, float t) {
    switch (shape) {
        case 0:
        case 1: return 0;
        case 2: return 1;
        case 3: return t;
        case 4: return 1 - t;
        case 5: return 2 * t <= 1 ? 2 * t : 2 - 2 * t;
        case 6: return std::abs(2 * t - 1);
        case 7: return std::sin(t * pi / 2);
        case 8:
        case 10: return std::sin(t * pi);
        case 9: return std::sin(t * 2 * pi);
        case 11: return (std::cos((1 - t) * pi) + 1) * 0.5f;
        case 12: return (std::cos((2 * t - 1) * pi) + 1) * 0.5f;
        case 13:
        case 14:
        case 15:
        case 16: return std::abs(std::sin(t * pi * static_cast<float>(shape - 12)));
        case 17: return std::sqrt(t);
        case 18: return std::sqrt(std::sqrt(t));
        case 19: return std::sqrt(std::sqrt(std::sqrt(t)));
        case 20: return std::sqrt(std::sqrt(std::sqrt(std::sqrt(t))));
        case 21: return t * t;
        case 22: return t * t * t;
        case 23: return t * t * t * t;
        default: ThrowIndex(shape, EaseCurve::shapeCount);
    }
}

}  // namespace

EaseValue EaseValue::Create(float from, float to, std::int32_t type, EaseMode mode, float param) {
    return {-1, EaseFunction::Create(type, param), mode, from, to};
}

float EaseValue::Evaluate(float t) const {
    t = Clamp01(t);
    return function ? function->Evaluate(mode, t, from, to, 1) : from + (to - from) * t;
}

EaseCurve EaseCurve::Create(std::int32_t shape, Mode mode, float start, float a, float b) {
    if (shape < 0 || shape >= shapeCount || shape == 10)
        throw ArgumentError("the curve " + std::to_string(shape) + " can't be asked for");
    return {shape < 10 ? shape : shape - 1, shape, mode, start, a, b};
}

float EaseCurve::Evaluate(float t) const {
    const float c = Clamp01(t);
    switch (mode) {
        case Mode::Lerp: return start + (a - start) * ShapeAt(shape, c);
        case Mode::Motion:
        case Mode::MotionAlt: return start + a * c + b * c * c * 0.5f;
        case Mode::Offset: return start + a * ShapeAt(shape, c);
        case Mode::Envelope: return start * ShapeAt(shape, Envelope(c, a, b));
        default: return start;
    }
}

float BezierCurve::Evaluate(float t) const {
    if (t <= 0 || t >= 1) return t <= 0 ? start : end;
    return start + 2 * (control - start) * t + (start - 2 * control + end) * t * t;
}

float PowerCurve::Evaluate(float t) const {
    t = Clamp01(t);
    if (exponent > 0) t = std::pow(t, exponent);
    if (exponent < 0) t = 1 - std::pow(1 - t, -exponent);
    return from + (to - from) * Clamp01(t);
}

ValuePath ValuePath::Create(const std::vector<float>& values, std::int32_t distribution) {
    ValuePath path;
    if (values.size() < 2) return path;
    path.id = pathId;
    path.mode = 0;
    path.distribution = distribution;
    const std::size_t last = values.size() - 1;
    for (std::size_t i = 0; i <= last; ++i) {
        float length = 0;
        if (i < last && distribution == 0) length = values[i + 1] - values[i];
        if (i < last && distribution == 1) length = 1 / static_cast<float>(last);
        path.keys.push_back({values[i], length});
        path.length += length;
    }
    if (distribution == 1) path.length = 1;
    return path;
}

float ValuePath::Evaluate(float t) const {
    if (keys.size() < 2) return 0;  // only a damaged save brings such a path
    if (t <= 0 || t >= 1) return t <= 0 ? keys.front().value : keys.back().value;
    if (mode != 0) return 0;
    const float target = t * length;
    const auto [i, before] = FindSegment(keys, target);
    const Key& from = keys[i];
    return from.length == 0 ? from.value
                            : from.value + (target - before) / from.length * (keys[i + 1].value - from.value);
}

float Evaluate(const Easing& easing, float t) {
    return std::visit(
        [t]<class T>(const T& kind) -> float {
            if constexpr (std::is_same_v<T, std::monostate>)
                return 0;
            else
                return kind.Evaluate(t);
        },
        easing);
}

std::int32_t IdOf(const Easing& easing) {
    if (std::holds_alternative<BezierCurve>(easing)) return 38;
    if (std::holds_alternative<PowerCurve>(easing)) return 39;
    if (const auto* value = std::get_if<EaseValue>(&easing)) return value->id;
    if (const auto* curve = std::get_if<EaseCurve>(&easing)) return curve->id;
    if (const auto* path = std::get_if<ValuePath>(&easing)) return path->id;
    return -1;
}

Easing CreateEasing(std::int32_t id, std::int32_t mode, float a, float b, float c) {
    if (const std::int32_t shape = EaseCurve::ShapeOf(id); shape >= 0)
        return EaseCurve::Create(shape, static_cast<EaseCurve::Mode>(mode), a, b, c);
    if (id >= EaseValue::firstId && id <= EaseValue::lastId)
        return EaseValue::Create(a, b, id - EaseValue::firstId, static_cast<EaseMode>(mode), 0);
    if (id == 38) return BezierCurve{a, b, c};
    if (id == 39) return PowerCurve{a, b, c};
    return {};
}

}  // namespace mirelane
