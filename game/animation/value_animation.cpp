/*
 * Steps animated numbers: a ValueCurve turns elapsed seconds into a progress from 0 to 1, and a
 * ValueAnimation feeds that progress to its easing to get the value. The factories pass their
 * easing through From, which leaves the clock stopped, so Play or PlayWith must start it before
 * Update changes anything. When the last cycle is used up the curve's active flag falls, and
 * IsPlaying reports just that.
 */
#include "game/animation/value_animation.h"

namespace mirelane {

float ValueCurve::Update(float dt) {
    // A cycle without length ends at once, whatever the delay; ValueAnimation::Update then takes
    // the end value.
    if (duration <= 0) {
        progress = 0;
        active = false;
    }
    if (!active) return progress;
    elapsed += dt;
    if (delay > elapsed) return 0;
    float time = elapsed - delay;
    // With duration 2, delay 1 and a loop left, 3.5 elapsed seconds give a time of 2.5. It wraps
    // to 0.5 and elapsed becomes 1.5, so the delay is not waited for again.
    if (time >= duration && loops != 0) {
        if (loops > 0) --loops;
        time = std::fmod(time, duration);
        elapsed = time + delay;
    }
    return Sample(time);
}

float ValueCurve::SampleNormalized(float part) {
    part = Clamp01(part);
    if (part >= 1) active = false;
    // An empty easing leaves the progress linear; any other is clamped, which cuts off overshoot.
    return progress = easing.index() ? Clamp01(Evaluate(easing, part)) : part;
}

ValueAnimation ValueAnimation::Create(std::int32_t id, EaseMode mode, float from, float to, float param) {
    if (id < EaseValue::firstId || id > EaseValue::lastId)
        throw KeyError("no equation has the id " + std::to_string(id));
    return From(EaseValue::Create(from, to, id - EaseValue::firstId, mode, param));
}

ValueAnimation ValueAnimation::Create(std::int32_t id, CurveMode mode, float start, float a, float b) {
    const auto shape = EaseCurve::ShapeOf(id);
    if (!shape) throw ArgumentError("no curve has the id " + std::to_string(id));
    return From(EaseCurve::Create(*shape, mode, start, a, b));
}

ValueAnimation ValueAnimation::From(IEasing ease) {
    ValueAnimation animation;
    animation.id = GetId(ease);
    // A path shows its start before the first Update; with other easings the value is 0 until
    // then.
    if (std::holds_alternative<ValuePath>(ease)) animation.value = Evaluate(ease, 0);
    animation.ease = std::move(ease);
    return animation;
}

std::optional<ValueAnimation> ValueAnimation::CreateRegistered(std::int32_t id, std::int32_t mode, float a,
                                                               float b, float c) {
    if (id > EaseValue::lastId) return std::nullopt;
    IEasing ease = CreateCurve(id, mode, a, b, c);
    if (ease.index() == 0) return std::nullopt;
    ValueAnimation animation = From(std::move(ease));
    // The requested id replaces the one that From took from the easing, because IsSaved and
    // SerialiseAnimation go by it.
    animation.id = id;
    return animation;
}

std::optional<ValueAnimation> ValueAnimation::CreateSpline(std::int32_t id, const std::vector<float>& keys,
                                                           std::int32_t distribution) {
    if (id != ValuePath::pathId) return std::nullopt;
    return From(ValuePath::Create(keys, SplineMode::Straight, distribution));
}

IEasing ValueAnimation::CreateCurve(std::int32_t id, std::int32_t mode, float a, float b, float c) {
    if (const auto shape = EaseCurve::ShapeOf(id))
        return EaseCurve::Create(*shape, static_cast<CurveMode>(mode), a, b, c);
    // Equations are numbered from 0, so id 25 less the first id, 23, gives equation 2.
    if (id >= EaseValue::firstId && id <= EaseValue::lastId)
        return EaseValue::Create(a, b, id - EaseValue::firstId, static_cast<EaseMode>(mode), 0);
    // The control value goes in the middle, so `c` is the control and `b` the end.
    if (id == AnimId::Bezier) return BezierCurve::Create(a, c, b);
    if (id == AnimId::Power) return PowerCurve::Create(a, b, c);
    return {};
}

ValueAnimation& ValueAnimation::Play(float duration, float delay, std::int32_t loops) {
    curve.Init(duration, delay, loops);
    return *this;
}

ValueAnimation& ValueAnimation::PlayWith(IEasing easing, float duration, float delay) {
    curve.Init(std::move(easing), duration, delay);
    return *this;
}

void ValueAnimation::Restart(ValuePath path, float duration, float delay) {
    *this = FromPath(std::move(path));
    Play(duration, delay);
}

float ValueAnimation::Update(float dt) {
    if (!curve.active || paused || ease.index() == 0) return value;
    value = Evaluate(ease, curve.Update(dt));
    // The eased progress of the last step need not be 1, so the value is set to the easing's end
    // explicitly.
    if (!curve.active) value = Evaluate(ease, 1);
    return value;
}

float ValueAnimation::Sample(float time) {
    if (ease.index() == 0) return 0;
    // Without a duration curve.Sample gives 0, so an EaseCurve answers with its value at 0 and
    // other easings with plain 0.
    if (curve.duration <= 0 && !std::holds_alternative<EaseCurve>(ease)) return 0;
    return Evaluate(ease, curve.Sample(time));
}

void ValueAnimation::Write(ByteStreamWriter& writer, std::optional<ValueAnimation> animation) {
    SerialiseAnimation(writer, animation);
}

std::optional<ValueAnimation> ValueAnimation::Read(ByteStreamReader& reader) {
    std::optional<ValueAnimation> animation;
    SerialiseAnimation(reader, animation);
    return animation;
}

IEasing ValueAnimation::ReadEasing(ByteStreamReader& reader) {
    IEasing easing;
    SerialiseEasing(reader, easing);
    return easing;
}

}  // namespace mirelane
