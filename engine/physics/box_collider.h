#pragma once

#include <optional>

#include "engine/pictures/camera.h"
#include "engine/scene/component.h"

namespace engine {

/// A box that rays hit, and that bodies rest on or pass through. It meets the boxes of the objects beside its
/// own, in the plane of their parent: so a whole shelf can slide away with all that lies on it.
class BoxCollider final : public Component {
public:
    // In the object's own units. Physics reads them when the box is switched on.
    Vector3 centre, size{1, 1, 1};
    /// Stops nothing; the object's ITriggerHandler hears of what touches it.
    bool isTrigger = false;
    float friction = 0.6f, bounciness = 0;

    /// Where the ray enters the box, in the world; none when it misses it, or begins inside.
    std::optional<Vector3> Raycast(const Ray& ray, float maxDistance) const;

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Description& d);
};

class ITriggerHandler {
public:
    virtual ~ITriggerHandler() = default;
    /// After each fixed step, for as long as they touch.
    virtual void OnTriggerStay(BoxCollider& other) = 0;
};

}  // namespace engine
