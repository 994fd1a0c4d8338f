#pragma once

#include <optional>

#include "engine/physics/box_collider.h"
#include "game/actors/scene_object.h"
#include "game/core/story/scene_geometry_helper.h"

namespace mirelane {

/// Beside an actor: a press on it takes hold of it, and it follows the pointer until that lets go. A mere tap
/// pushes it a little. With the right button held, the wheel moves it away and nearer. The actor's parent
/// must stand in the origin.
class PickTarget final : public PickTargetBase {
public:
    // Set by the prefab.
    Ref<GameObject> target;  // has the collider
    bool tracking = false;   // without it nothing is ever hit
    bool fixed = false;      // it is hit, but stays where it is

    /// Takes that object's collider, which must be there. Null changes nothing.
    void SetTarget(const Ref<GameObject>& object);

    int GetSortValue() override { return actor->SortingOrder(); }
    bool TrackPointer(CameraRig& rig) override;
    void LetGo() override { grip.reset(); }
    bool CanBeMovedAt(Vector2 point, CameraRig& rig) override;
    /// The point is the pointer's, in the actor's plane.
    void BeginDrag(bool hit, Vector3 point);
    void ContinueDrag(bool hit, Vector3 point);

    void Validate();
    void Awake() override { Validate(); }
    static void Describe(auto& v) {
        v.Field("target", &PickTarget::target);
        v.Field("tracking", &PickTarget::tracking);
        v.Field("fixed", &PickTarget::fixed);
    }

private:
    // What was replaced or is over stays on the stage unseen, and must not cover the others.
    bool CanBeHit() const { return tracking && collider && !actor->hidden; }
    bool IsAt(Vector2 point, const CameraRig& rig) const;
    /// Where the mouse or the first finger presses, in the camera's pixels.
    std::optional<Vector2> ReadPointer() const;
    void FollowWheel();
    /// After a tap at that point, counted from the actor.
    void GiveWay(Vector2 touched);

    Ref<SceneObject> actor;
    Ref<BoxCollider> collider;
    std::optional<Vector3> grip;  // from the actor to the pointer, while it is dragged
    Vector3 taken;                // where the actor was when that began
};

}  // namespace mirelane
