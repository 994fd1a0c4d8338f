#pragma once

#include "game/animation/value_animation.h"

namespace mirelane {

/// What scripts tell a camera, by number.
enum CameraProperty : std::int32_t {
    CameraX,
    CameraY,
    CameraZ,
    LookAtX,
    LookAtY,
    LookAtZ,
    FieldOfView,
    Roll,
    cameraPropertyCount
};

/// Where a camera stands and what it sees.
struct CameraState {
    Vector3 position = {};
    Vector3 lookAt = {};     // the point in the world that it faces
    float fieldOfView = 60;  // upright, in degrees
    float roll = 0;          // about the way it looks, in degrees

    /// A number that is no property raises an IndexError.
    float& operator[](int property);
    float operator[](int property) const { return const_cast<CameraState&>(*this)[property]; }
};

/// How a property gets from where it is to another value.
struct CameraMove {
    float duration = 0, delay = 0;             // seconds
    std::int32_t easing = EaseValue::firstId;  // the id of an easing
    std::int32_t mode =
        static_cast<std::int32_t>(EaseMode::InOut);  // in, out, or both; curves have other modes
    float param = 0;                                 // of a curve

    // A key that names no equation, or no shape that can be asked for, raises an error.
    static CameraMove Eased(EaseType key, EaseMode mode, float duration, float delay = 0);
    static CameraMove Curved(TweenValueKind key, CurveMode mode, float param, float duration,
                             float delay = 0);
};

/// One animation for each property that moves.
class CameraAnimations {
public:
    /// Animates a property, in place of the animation before; none lets it stay where it is. A number that is
    /// no property is ignored.
    void Assign(int property, std::optional<ValueAnimation> animation);
    /// -1 asks for any of them.
    bool IsAnimating(int property = -1) const;

    /// Writes the new values.
    void Step(CameraState& state, float deltaTime);

    template <class Stream>
    void Serialise(Stream& s) {
        for (const int property : {CameraX, CameraY, CameraZ, LookAtX, LookAtY, LookAtZ, Roll, FieldOfView})
            SerialiseAnimation(s, slots[static_cast<std::size_t>(property)]);
    }

private:
    static bool Has(int property) { return property >= 0 && property < cameraPropertyCount; }

    std::array<std::optional<ValueAnimation>, cameraPropertyCount> slots;
};

/// A camera's state with its animations: what a rig and the script's camera have in common.
class AnimatedCamera {
public:
    CameraAnimations animations;

    const CameraState& State() const { return state; }
    Vector3 GetPosition() const { return state.position; }
    Vector3 GetLookAt() const { return state.lookAt; }
    float GetRoll() const { return state.roll; }
    float GetFieldOfView() const { return state.fieldOfView; }

    // All go from where the property is now. `params` gives each axis its own in place of the move's.

    /// An easing that doesn't exist lets the property stay.
    void Animate(int property, float to, const CameraMove& move);
    void AnimatePosition(Vector3 to, const CameraMove& move, std::optional<Vector3> params = {}) {
        AnimateAxes(CameraX, to, move, params);
    }
    void AnimateLookAt(Vector3 to, const CameraMove& move, std::optional<Vector3> params = {}) {
        AnimateAxes(LookAtX, to, move, params);
    }
    void AnimatePositionAxis(int axis, float to, const CameraMove& move) {
        Animate(At(std::array{CameraX, CameraY, CameraZ}, axis), to, move);
    }
    void AnimateLookAtAxis(int axis, float to, const CameraMove& move) {
        Animate(At(std::array{LookAtX, LookAtY, LookAtZ}, axis), to, move);
    }
    void AnimateRoll(float to, const CameraMove& move) { Animate(Roll, to, move); }
    void AnimateFieldOfView(float to, const CameraMove& move) { Animate(FieldOfView, to, move); }
    bool IsAnimating(int property = -1) const { return animations.IsAnimating(property); }

protected:
    CameraState state;

private:
    void AnimateAxes(CameraProperty x, Vector3 to, CameraMove move, std::optional<Vector3> params);
};

}  // namespace mirelane
