#pragma once

#include "engine/physics/box_collider.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Beside a trigger: a draught that carries the bodies in it along.
class VelocityZone final : public Component, public ITriggerHandler {
public:
    float gain = 0;
    Vector3 targetVelocity;

    void Push(const BoxCollider& other) const;

    void OnTriggerStay(BoxCollider& other) override { Push(other); }
    static void Describe(Description& d);
};

}  // namespace mirelane
