/*
 * Puts the box among those that Physics moves while it is switched on, and answers rays by itself,
 * without the solver.
 */
#include "engine/physics/box_collider.h"

#include <algorithm>
#include <array>

#include "engine/physics/physics.h"
#include "engine/scene/transform.h"

namespace engine {

static const Registered<BoxCollider> registeredBoxCollider;

void BoxCollider::Describe(Description& d) {
    d.Field("centre", &BoxCollider::centre);
    d.Field("size", &BoxCollider::size);
    d.Field("isTrigger", &BoxCollider::isTrigger);
    d.Field("friction", &BoxCollider::friction);
    d.Field("bounciness", &BoxCollider::bounciness);
}

void BoxCollider::OnEnable() { Physics::Join(*this); }
void BoxCollider::OnDisable() { Physics::Leave(*this); }

// Cuts the ray with the pair of faces on each axis and keeps the part that lies between all three
// pairs. From z = -5 along +z, with a maxDistance of 10 and a size of 1, that part is 0.45 to
// 0.55, so the hit is 4.5 away.
std::optional<Vector3> BoxCollider::Raycast(const Ray& ray, float maxDistance) const {
    if (!IsRunning()) return {};
    // As parts of the whole way, which are the same in the world and in the box's own units.
    const Vector3 way = ray.direction * maxDistance;
    const Vector3 from = transform->ToLocal(ray.origin) - centre;
    const Vector3 along = transform->ToLocal(ray.origin + way) - centre - from;
    float enters = -1, leaves = 1;
    for (const auto axis : std::array{&Vector3::x, &Vector3::y, &Vector3::z}) {
        const float half = std::abs(size.*axis) / 2;
        // Parallel to these faces: there is nothing to divide by, and the ray is between them all
        // the way or not at all.
        if (along.*axis == 0) {
            if (std::abs(from.*axis) > half) return {};
            continue;
        }
        const float a = (-half - from.*axis) / along.*axis, b = (half - from.*axis) / along.*axis;
        enters = std::max(enters, std::min(a, b));
        leaves = std::min(leaves, std::max(a, b));
    }
    if (enters < 0 || enters > leaves) return {};
    return ray.origin + way * enters;
}

}  // namespace engine
