/*
 * Pushes bodies in its trigger towards a target velocity, harder the further they are from it.
 */
#include "game/screens/start_menu/velocity_zone.h"

#include "engine/physics/rigidbody.h"
#include "engine/scene/game_object.h"

namespace mirelane {

static const Registered<VelocityZone> registeredVelocityZone;

void VelocityZone::Describe(Description& d) {
    d.Field("gain", &VelocityZone::gain);
    d.Field("targetVelocity", &VelocityZone::targetVelocity);
}

void VelocityZone::Push(const BoxCollider& other) const {
    // With gain 2 and target 3, a body at 1 gets force 4, and one at 5 gets -4.
    if (const auto body = other.GetComponent<Rigidbody>())
        body->AddForce((targetVelocity - body->Velocity()) * gain);
}

}  // namespace mirelane
