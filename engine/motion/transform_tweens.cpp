/*
 * Builds tweens that read and write a transform through its own getters and setters. Most go
 * through On, which wraps a pair of member functions for Tweens::To. AnchoredX and AnchoredY write
 * their own pair to touch a single coordinate, and PunchScale tweens a plain number from 0 to 1
 * and computes the scale from it.
 */
#include "engine/motion/transform_tweens.h"

namespace engine {
namespace {

// Getter, setter and end value must agree exactly on V, and both functions must be declared in T
// itself, or the template arguments can't be deduced. The lambdas hold a bare reference, so they
// may run only while the target lives. Its address goes along as the tween's target.
template <class V, class T>
ValueTween<V> On(T& target, V (T::*get)() const, void (T::*set)(V), V end, float seconds) {
    return Tweens::To<V>(
        &target, [&target, get] { return (target.*get)(); },
        [&target, set](V value) { (target.*set)(value); }, end, seconds);
}

}  // namespace

ValueTween<Vector3> Tweens::Position(Transform& transform, Vector3 end, float seconds) {
    return On(transform, &Transform::Position, &Transform::SetPosition, end, seconds);
}

ValueTween<Vector3> Tweens::LocalPosition(Transform& transform, Vector3 end, float seconds) {
    return On(transform, &Transform::LocalPosition, &Transform::SetLocalPosition, end, seconds);
}

ValueTween<Vector3> Tweens::Scale(Transform& transform, Vector3 end, float seconds) {
    return On(transform, &Transform::LocalScale, &Transform::SetLocalScale, end, seconds);
}

ValueTween<Vector3> Tweens::Rotation(Transform& transform, Vector3 degrees, float seconds) {
    auto tween = On(transform, &Transform::LocalAngles, &Transform::SetLocalAngles, degrees, seconds);
    // The cast fits because On was called with Vector3 values. The flag is set before the tween
    // takes its first step.
    static_cast<ValueMotion<Vector3>&>(*tween.GetMotion()).shortWay = true;
    return tween;
}

ValueTween<Vector2> Tweens::AnchoredPosition(RectTransform& rect, Vector2 end, float seconds) {
    return On(rect, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, end, seconds);
}

ValueTween<float> Tweens::AnchoredX(RectTransform& rect, float end, float seconds) {
    return To<float>(
        &rect, [&rect] { return rect.AnchoredPosition().x; },
        [&rect](float x) {
            // The other coordinate is read at each write and not once at the start, so a tween of
            // y can run on the same rectangle at the same time.
            rect.SetAnchoredPosition({x, rect.AnchoredPosition().y});
        },
        end, seconds);
}

ValueTween<float> Tweens::AnchoredY(RectTransform& rect, float end, float seconds) {
    return To<float>(
        &rect, [&rect] { return rect.AnchoredPosition().y; },
        [&rect](float y) {
            // Here x is the one read afresh, for the same reason.
            rect.SetAnchoredPosition({rect.AnchoredPosition().x, y});
        },
        end, seconds);
}

ValueTween<Vector2> Tweens::SizeDelta(RectTransform& rect, Vector2 end, float seconds) {
    return On(rect, &RectTransform::SizeDelta, &RectTransform::SetSizeDelta, end, seconds);
}

Tween Tweens::PunchScale(Transform& transform, Vector3 by, float seconds, int vibrato, float elasticity) {
    // Shared by both lambdas: reading the start value stores the resting scale, and each swing is
    // added to it.
    const auto rest = std::make_shared<Vector3>();
    const auto swing = [&transform, rest, by, vibrato, elasticity](float part) {
        // With a vibrato of 10 the wave peaks outwards at part 0.05 with 0.95 of `by`. It peaks
        // backwards at 0.15 with 0.85, which an elasticity of 0.5 halves to 0.425.
        const float wave = std::sin(part * pi * static_cast<float>(vibrato)) * (1 - part);
        transform.SetLocalScale(part == 1.0f ? *rest : *rest + by * (wave < 0 ? wave * elasticity : wave));
    };
    auto tween = To<float>(
        &transform,
        [&transform, rest] {
            *rest = transform.LocalScale();
            return 0.0f;
        },
        swing, 1, seconds);
    // The swing needs the plain share of time, as another ease would stretch some swings and
    // squeeze others.
    tween.SetEase(Ease::Linear);
    return tween;
}

}  // namespace engine
