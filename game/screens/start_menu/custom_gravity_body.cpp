/*
 * Gives a rigidbody its own gravity and inertia: `Awake` turns the engine's gravity off, else both
 * would pull, and `FixedUpdate` then applies `gravity` as an acceleration, whatever the mass.
 */
#include "game/screens/start_menu/custom_gravity_body.h"

#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<CustomGravityBody> registeredCustomGravityBody;

void CustomGravityBody::Describe(Description& d) {
    d.Field("gravity", &CustomGravityBody::gravity);
    d.Field("inertia", &CustomGravityBody::inertia);
}

void CustomGravityBody::Awake() {
    FindBody();
    PrepareBody();
}

void CustomGravityBody::FindBody() { body = RequireComponent<Rigidbody>(*this); }

void CustomGravityBody::PrepareBody() {
    body->useGravity = false;
    body->inertiaTensor = inertia;
}

}  // namespace mirelane
