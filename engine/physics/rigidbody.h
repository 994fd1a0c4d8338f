#pragma once

#include <optional>

#include "engine/scene/component.h"

namespace engine {

enum class ForceMode {
    Force,           // moves a heavy body less
    Acceleration,    // like gravity, which doesn't wake a body that has come to rest
    VelocityChange,  // at a stroke
};

/// Beside a BoxCollider: the fixed steps move and turn its object, in the plane and the units of its parent.
class Rigidbody final : public Component {
public:
    static constexpr float gravity = -9.81f;

    float mass = 1;
    bool useGravity = true;
    /// Of it only z counts. None: that of the box.
    std::optional<Vector3> inertiaTensor;
    float angularDrag = 0.05f;

    /// As the last fixed step has left it.
    Vector3 Velocity() const { return {velocity, 0}; }
    /// Acts in the next fixed step.
    void AddForce(Vector3 force, ForceMode mode = ForceMode::Force);

    static void Describe(Description& d);

private:
    friend class Physics;

    Vector2 velocity;
    Vector2 push, pull;  // changes of velocity: the first wakes it
};

}  // namespace engine
