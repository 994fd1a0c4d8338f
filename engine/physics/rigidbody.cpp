/*
 * Gathers forces as changes of velocity, which Physics takes and empties in the next fixed step.
 */
#include "engine/physics/rigidbody.h"

#include "engine/base/clock.h"

namespace engine {

static const Registered<Rigidbody> registeredRigidbody;

void Rigidbody::Describe(Description& d) {
    d.Field("mass", &Rigidbody::mass);
    d.Field("useGravity", &Rigidbody::useGravity);
    d.Field("angularDrag", &Rigidbody::angularDrag);
}

void Rigidbody::AddForce(Vector3 force, ForceMode mode) {
    if (!IsRunning()) return;
    switch (mode) {
        // A force of 100 on a mass of 2 adds 1 to the velocity, if the step is 0.02 seconds.
        case ForceMode::Force: push += force.XY() * (Clock::fixedDelta / mass); break;
        case ForceMode::Acceleration: pull += force.XY() * Clock::fixedDelta; break;
        case ForceMode::VelocityChange: push += force.XY(); break;
    }
}

}  // namespace engine
