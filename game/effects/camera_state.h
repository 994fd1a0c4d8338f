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
    std::int32_t mode = 2;                     // in, out, or both; curves have other modes
    float param = 0;                           // of a curve
};

/// One animation for each property that moves.
class CameraAnimations {
public:
    /// In place of the one before; none lets the property stay where it is. A number that is no property is
    /// ignored.
    void Assign(int property, std::optional<ValueAnimation> animation);
    /// An easing that doesn't exist lets the property stay, too.
    void Animate(const CameraState& state, int property, float to, const CameraMove& move);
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

}  // namespace mirelane
