#pragma once

#include "game/animation/easing.h"

namespace mirelane {

/// An easing of that kind, behind a flag that tells whether there is one.
template <class Kind, class Stream>
void SerialiseEasingAs(Stream& s, IEasing& easing) {
    bool present = std::holds_alternative<Kind>(easing);
    s.Value(present);
    if constexpr (Stream::reading) easing = {};
    if (!present) return;
    if constexpr (Stream::reading) easing = Kind();
    s.Value(std::get<Kind>(easing));
}

/// Any easing: a presence flag and its id. Only curves and equations keep more than that, and come back.
template <class Stream>
void SerialiseEasing(Stream& s, IEasing& easing) {
    bool present = easing.index() != 0;
    std::int32_t id = GetId(easing);
    s.Value(present);
    if (present) s.Value(id);
    if constexpr (Stream::reading) easing = {};
    if (!present) return;
    if (EaseCurve::ShapeOf(id))
        SerialiseEasingAs<EaseCurve>(s, easing);
    else if (id >= EaseValue::firstId && id <= EaseValue::lastId)
        SerialiseEasingAs<EaseValue>(s, easing);
}

/// The time of an animation: a delay, then cycles.
struct ValueCurve {
    float elapsed = 0, progress = 0;  // the delay included; from 0 to 1
    float duration = 0, delay = 0;    // seconds, the duration being that of one cycle
    bool active = false;
    std::int32_t loops = 0;  // cycles that follow the present one; below 0 for ever
    IEasing easing;          // of the progress itself, cut to 0 and 1

    /// One that doesn't run; all others do.
    ValueCurve() = default;
    ValueCurve(float duration, float delay, std::int32_t loops = 0)
        : ValueCurve(IEasing(), duration, delay, loops) {}
    ValueCurve(IEasing easing, float duration, float delay, std::int32_t loops = 0)
        : duration(duration), delay(delay), active(true), loops(loops), easing(std::move(easing)) {}
    ValueCurve(EaseType type, EaseMode mode, float duration, float delay, float param, std::int32_t loops)
        : ValueCurve(EaseValue::Create(0, 1, static_cast<std::int32_t>(type), mode, param), duration, delay,
                     loops) {}
    ValueCurve(float control, float duration, float delay, std::int32_t loops)
        : ValueCurve(BezierCurve::Create(0, control, 1), duration, delay, loops) {}

    // Begins anew.
    void Init(float newDuration, float newDelay, std::int32_t newLoops = 0) {
        *this = {newDuration, newDelay, newLoops};
    }
    void Init(IEasing newEasing, float newDuration, float newDelay, std::int32_t newLoops = 0) {
        *this = {std::move(newEasing), newDuration, newDelay, newLoops};
    }
    void Stop() { active = false; }

    /// The progress after `dt` seconds more.
    float Update(float dt);
    /// The progress at that time of a cycle. At its end the animation is over.
    float Sample(float time) { return duration > 0 ? SampleNormalized(time / duration) : 0; }
    /// The same by a part of the cycle.
    float SampleNormalized(float part);

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(elapsed, progress, duration, delay, active, loops);
        SerialiseEasing(s, easing);
    }
};

/// The game's animated number: a fade, a place, the letters that are shown. Its owner steps it once a frame
/// and uses what it answers.
class ValueAnimation {
public:
    /// What it is saved under. One that `Create` made along an equation has none, and is not saved.
    std::int32_t id = AnimId::None;
    ValueCurve curve;
    IEasing ease;
    float value = 0;
    bool paused = false;

    /// An animation along the equation of an id from 23 to 35; another id raises a KeyError.
    static ValueAnimation Create(std::int32_t id, EaseMode mode, float from, float to, float param = 0);
    /// An animation along the curve of an id from 0 to 22; another id raises an ArgumentError.
    static ValueAnimation Create(std::int32_t id, CurveMode mode, float start, float a, float b);
    static ValueAnimation FromEaseValue(EaseValue ease) { return From(ease); }
    static ValueAnimation FromCurve(EaseCurve curve) { return From(curve); }
    static ValueAnimation FromPath(ValuePath path) { return From(std::move(path)); }
    /// An animation by any id from 0 to 35, under which it is saved; none for another id.
    static std::optional<ValueAnimation> CreateRegistered(std::int32_t id, std::int32_t mode, float a,
                                                          float b, float c);
    /// An animation through several values; none for an id other than 36.
    static std::optional<ValueAnimation> CreateSpline(std::int32_t id, const std::vector<float>& keys,
                                                      std::int32_t distribution);
    /// The easing of that id, not an animation; none for a number that means none.
    static IEasing CreateCurve(std::int32_t id, std::int32_t mode, float a, float b, float c);

    ValueAnimation& Play(float duration, float delay = 0, std::int32_t loops = 0);
    ValueAnimation& PlayWith(IEasing easing, float duration, float delay = 0);
    void Restart(ValuePath path, float duration, float delay);
    /// The value stays where it is.
    void Stop() { curve.Stop(); }
    bool IsPlaying() const { return curve.active; }
    bool IsSaved() const { return id >= 0 && id <= EaseValue::lastId; }

    float Update(float dt);
    float Sample(float time);

    // The forms of `SerialiseAnimation` and `SerialiseEasing`, for those who write and read apart.
    static void Write(ByteStreamWriter& writer, std::optional<ValueAnimation> animation);
    static std::optional<ValueAnimation> Read(ByteStreamReader& reader);
    static void WriteEasing(ByteStreamWriter& writer, IEasing easing) { SerialiseEasing(writer, easing); }
    static IEasing ReadEasing(ByteStreamReader& reader);

    /// The form of a path, which the general one leaves out.
    template <class Stream>
    void SerialisePath(Stream& s) {
        s.Value(id, value, paused);
        SerialiseEasingAs<ValuePath>(s, ease);
        s.Value(curve);
    }

private:
    static ValueAnimation From(IEasing ease);
};

// Names that tell what an animation eases with: an EaseValue, an EaseCurve, a ValuePath.
using EaseValueAnimation = ValueAnimation;
using AnimTrack = ValueAnimation;
using PathAnimation = ValueAnimation;

/// Steps the animation that a slot holds into `value`, and drops it when it is over. True while one runs.
template <class Animation, class Value>
bool StepSlot(std::optional<Animation>& slot, Value& value, float deltaTime) {
    if (!slot) return false;
    value = slot->Update(deltaTime);
    if (!slot->IsPlaying()) slot.reset();
    return slot.has_value();
}

/// A presence flag, the id, and for one of the ids from 0 to 35 the rest.
template <class Stream>
void SerialiseAnimation(Stream& s, std::optional<ValueAnimation>& animation) {
    bool present = animation.has_value();
    s.Value(present);
    std::int32_t id = animation ? animation->id : -1;
    if constexpr (Stream::reading) animation.reset();
    if (!present) return;
    s.Value(id);
    if (id < 0 || id > EaseValue::lastId) return;

    const bool isCurve = EaseCurve::ShapeOf(id).has_value();
    bool rightKind = animation && (isCurve ? std::holds_alternative<EaseCurve>(animation->ease)
                                           : std::holds_alternative<EaseValue>(animation->ease));
    s.Value(rightKind);
    if (!rightKind) return;
    if constexpr (Stream::reading) animation.emplace();
    ValueAnimation& a = *animation;
    if (isCurve) {
        bool hasEase = true;
        s.Value(hasEase);
        if (hasEase) SerialiseEasingAs<EaseCurve>(s, a.ease);
        s.Value(a.id, a.value, a.paused);
    } else {
        s.Value(a.id, a.value, a.paused);
        SerialiseEasingAs<EaseValue>(s, a.ease);
    }
    s.Value(a.curve);
}

}  // namespace mirelane
