#pragma once

#include "engine/physics/rigidbody.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Beside a body: lets it fall, and turn, in a way of its own.
class CustomGravityBody final : public Component {
public:
    Vector3 gravity{0, -98.1f, 0};
    Vector3 inertia{100, 100, 100};
    Ref<Rigidbody> body;

    void FindBody();
    void PrepareBody();
    void ApplyGravity() { body->AddForce(gravity, ForceMode::Acceleration); }

    void Awake() override;
    void FixedUpdate() override { ApplyGravity(); }
    static void Describe(Description& d);
};

}  // namespace mirelane
