/*
 * Describes local position, angles and scale in one shape, a getter paired with a setter, so that
 * single-axis setters and tweens can share their code. Whole values go straight to the Transform,
 * while one axis goes through SetAxis, which reads three numbers, changes one and writes them
 * back. Each tween hands out a reference to its driver, through which it can be stopped.
 */
#pragma once

#include "engine/scene/transform.h"
#include "game/animation/step_driver.h"

/// A transform's place within its parent, axis by axis, and tweens of it. Angles are degrees, and read from 0
/// to 360.
namespace mirelane::TransformExt {

/// Position, angles or scale.
struct Property {
    // Becomes part of the driver object's name: a tween of x on an object called "door" runs on
    // "door move x".
    std::string_view name;
    Vector3 (Transform::*get)() const;
    void (Transform::*set)(Vector3);
};
// Being inline constants, these are one object each for the whole program, so a running tween can
// keep a reference to them.
inline constexpr Property position{"move", &Transform::LocalPosition, &Transform::SetLocalPosition};
inline constexpr Property euler{"rotate", &Transform::LocalAngles, &Transform::SetLocalAngles};
inline constexpr Property scale{"scale", &Transform::LocalScale, &Transform::SetLocalScale};

using Axis = float Vector3::*;
// The other two axes are written back as they were read: y = 5 on a scale of {2, 2, 2} gives {2,
// 5, 2}.
void SetAxis(Transform& t, const Property& property, Axis axis, float value);

inline Vector3 GetLocalPosition(const Transform& t) { return t.LocalPosition(); }
inline float GetLocalPositionX(const Transform& t) { return t.LocalPosition().x; }
inline float GetLocalPositionY(const Transform& t) { return t.LocalPosition().y; }
inline float GetLocalPositionZ(const Transform& t) { return t.LocalPosition().z; }
inline void SetLocalPosition(Transform& t, Vector3 value) { t.SetLocalPosition(value); }
inline void SetLocalPositionX(Transform& t, float x) { SetAxis(t, position, &Vector3::x, x); }
inline void SetLocalPositionY(Transform& t, float y) { SetAxis(t, position, &Vector3::y, y); }
inline void SetLocalPositionZ(Transform& t, float z) { SetAxis(t, position, &Vector3::z, z); }

inline Vector3 GetLocalEuler(const Transform& t) { return t.LocalAngles(); }
inline float GetLocalEulerX(const Transform& t) { return t.LocalAngles().x; }
inline float GetLocalEulerY(const Transform& t) { return t.LocalAngles().y; }
inline float GetLocalEulerZ(const Transform& t) { return t.LocalAngles().z; }
inline void SetLocalEuler(Transform& t, Vector3 value) { t.SetLocalAngles(value); }
// Writing one angle rewrites the other two as well, in the form in which LocalAngles reports them.
inline void SetLocalEulerX(Transform& t, float x) { SetAxis(t, euler, &Vector3::x, x); }
inline void SetLocalEulerY(Transform& t, float y) { SetAxis(t, euler, &Vector3::y, y); }
inline void SetLocalEulerZ(Transform& t, float z) { SetAxis(t, euler, &Vector3::z, z); }

inline Vector3 GetLocalScale(const Transform& t) { return t.LocalScale(); }
inline float GetLocalScaleX(const Transform& t) { return t.LocalScale().x; }
inline float GetLocalScaleY(const Transform& t) { return t.LocalScale().y; }
inline float GetLocalScaleZ(const Transform& t) { return t.LocalScale().z; }
inline void SetLocalScale(Transform& t, Vector3 value) { t.SetLocalScale(value); }
inline void SetLocalScaleX(Transform& t, float x) { SetAxis(t, scale, &Vector3::x, x); }
inline void SetLocalScaleY(Transform& t, float y) { SetAxis(t, scale, &Vector3::y, y); }
inline void SetLocalScaleZ(Transform& t, float z) { SetAxis(t, scale, &Vector3::z, z); }
// Replaces the proportions instead of multiplying them: a factor of 3 on {1, 2, 1} gives {3, 3,
// 3}, not {3, 6, 3}.
inline void SetLocalScaleUniform(Transform& t, float factor) { t.SetLocalScale({factor, factor, factor}); }

// Each of these goes straight from where the transform is now, and sets its first value inside the call
// unless there is a delay. None stops an earlier one. With a loop count other than 0 it repeats until it is
// stopped.
using Driver = Ref<TransformTweenAnimator>;

// With the default count of 0 the driver runs once and then destroys its object, so a kept
// reference should be checked with IsAlive before it is used. This form writes three axes on each
// frame and overrides whatever else moves the position meanwhile.
Driver TweenLocalMove(Transform& t, Vector3 to, float seconds, int loops = 0, float delay = 0);
// Tweens of different axes can run side by side, because each rereads the transform and changes
// its own axis alone.
Driver TweenLocalMoveX(Transform& t, float x, float seconds, int loops = 0, float delay = 0);
Driver TweenLocalMoveY(Transform& t, float y, float seconds, int loops = 0, float delay = 0);
Driver TweenLocalMoveZ(Transform& t, float z, float seconds, int loops = 0, float delay = 0);
Driver TweenLocalMoveBy(Transform& t, Vector3 offset, float seconds, int loops = 0, float delay = 0);

Driver TweenLocalRotate(Transform& t, Vector3 to, float seconds, int loops = 0, float delay = 0);
Driver TweenLocalRotateX(Transform& t, float x, float seconds, int loops = 0, float delay = 0);
Driver TweenLocalRotateY(Transform& t, float y, float seconds, int loops = 0, float delay = 0);
Driver TweenLocalRotateZ(Transform& t, float z, float seconds, int loops = 0, float delay = 0);
// The offset is added to the angles read at the start of each pass, so a looping turn carries on
// in the same direction.
Driver TweenLocalRotateBy(Transform& t, Vector3 offset, float seconds, int loops = 0, float delay = 0);

Driver TweenLocalScale(Transform& t, Vector3 to, float seconds, int loops = 0, float delay = 0);
Driver TweenLocalScaleX(Transform& t, float x, float seconds, int loops = 0, float delay = 0);
Driver TweenLocalScaleY(Transform& t, float y, float seconds, int loops = 0, float delay = 0);
Driver TweenLocalScaleZ(Transform& t, float z, float seconds, int loops = 0, float delay = 0);
// The offset is added, not multiplied: {1, 1, 1} on a scale of 2 ends at 3.
Driver TweenLocalScaleBy(Transform& t, Vector3 offset, float seconds, int loops = 0, float delay = 0);
/// A single number scales the height alone.
inline Driver TweenLocalScale(Transform& t, float y, float seconds, int loops = 0, float delay = 0) {
    // Width and depth stay as they are: 3 on {2, 2, 2} ends at {2, 3, 2}.
    return TweenLocalScaleY(t, y, seconds, loops, delay);
}

}  // namespace mirelane::TransformExt
