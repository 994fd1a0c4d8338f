#include "game/animation/value_animation.h"

namespace mirelane {

float ValueCurve::Update(float dt) {
    if (duration <= 0) {
        progress = 0;
        active = false;
    }
    if (!active) return progress;
    elapsed += dt;
    if (delay > elapsed) return 0;
    float time = elapsed - delay;
    if (time >= duration && loops != 0) {
        if (loops > 0) --loops;
        time = std::fmod(time, duration);
        elapsed = time + delay;
    }
    return Sample(time);
}

float ValueCurve::Sample(float time) {
    if (duration <= 0) return 0;
    const float part = Clamp01(time / duration);
    if (part >= 1) active = false;
    return progress = easing.index() ? Clamp01(Evaluate(easing, part)) : part;
}

ValueAnimation ValueAnimation::Create(std::int32_t id, EaseMode mode, float from, float to, float param) {
    if (id < EaseValue::firstId || id > EaseValue::lastId)
        throw KeyError("no equation has the id " + std::to_string(id));
    return From(EaseValue::Create(from, to, id - EaseValue::firstId, mode, param));
}

ValueAnimation ValueAnimation::From(Easing ease) {
    ValueAnimation animation;
    animation.id = IdOf(ease);
    if (std::holds_alternative<ValuePath>(ease)) animation.value = Evaluate(ease, 0);
    animation.ease = std::move(ease);
    return animation;
}

std::optional<ValueAnimation> ValueAnimation::CreateRegistered(std::int32_t id, std::int32_t mode, float a,
                                                               float b, float c) {
    if (id > EaseValue::lastId) return std::nullopt;
    Easing ease = CreateEasing(id, mode, a, b, c);
    if (ease.index() == 0) return std::nullopt;
    ValueAnimation animation = From(std::move(ease));
    animation.id = id;
    return animation;
}

std::optional<ValueAnimation> ValueAnimation::CreateSpline(std::int32_t id, const std::vector<float>& keys,
                                                           std::int32_t distribution) {
    if (id != ValuePath::pathId) return std::nullopt;
    return From(ValuePath::Create(keys, distribution));
}

ValueAnimation& ValueAnimation::Play(float duration, float delay, std::int32_t loops) {
    curve = ValueCurve::Run(duration, delay, loops);
    return *this;
}

ValueAnimation& ValueAnimation::PlayWith(Easing easing, float duration, float delay) {
    curve = ValueCurve::Run(duration, delay, 0, std::move(easing));
    return *this;
}

float ValueAnimation::Update(float dt) {
    if (!curve.active || paused || ease.index() == 0) return value;
    value = Evaluate(ease, curve.Update(dt));
    if (!curve.active) value = Evaluate(ease, 1);
    return value;
}

float ValueAnimation::Sample(float time) {
    if (ease.index() == 0) return 0;
    if (curve.duration <= 0 && !std::holds_alternative<EaseCurve>(ease)) return 0;
    return Evaluate(ease, curve.Sample(time));
}

}  // namespace mirelane
