#include "game/actors/pick_target.h"

#include "engine/input/input.h"
#include "game/effects/camera_rig.h"
#include "game/platform/system_manager.h"

namespace mirelane {
namespace {

const Registered<PickTarget> registeredPickTarget;

constexpr float reach = 1000;
constexpr float wheelPerUnit = 100;

}  // namespace

void PickTarget::Validate() {
    SetTarget(target);
    actor = RequireComponent<SceneObject>(*this);
}

void PickTarget::SetTarget(const Ref<GameObject>& object) {
    if (object) collider = RequireComponent<BoxCollider>(object->GetTransform());
}

std::optional<Vector2> PickTarget::ReadPointer() const {
    const Devices& devices = Input::Now();
    if (devices.mouse) {
        // A button that was pressed elsewhere takes hold of nothing on its way.
        const ButtonState& left = (*devices.mouse)[MouseButton::Left];
        if (left.held && (grip || left.pressed)) return devices.mouse->position * SystemManager::GetScale();
    }
    if (!devices.touchscreen) return std::nullopt;
    const Touch& touch = devices.touchscreen->touches.front();
    if (touch.phase == TouchPhase::None || touch.phase == TouchPhase::Ended || touch.pressure <= 0)
        return std::nullopt;
    return touch.position * SystemManager::GetScale();
}

void PickTarget::FollowWheel() {
    const auto& mouse = Input::Now().mouse;
    if (fixed || !mouse || (*mouse)[MouseButton::Left].held || !(*mouse)[MouseButton::Right].held) return;
    transform->SetLocalPosition(transform->LocalPosition() + Vector3(0, 0, mouse->wheel.y / wheelPerUnit));
}

bool PickTarget::TrackPointer(CameraRig& rig) {
    // What was replaced or is over stays on the stage unseen, and must not cover the others.
    if (!tracking || !collider || actor->hidden) return false;
    FollowWheel();
    const std::optional<Vector2> pointer = ReadPointer();
    const Vector2 at = pointer.value_or(Vector2());
    const Vector3 place = transform->LocalPosition();
    const Vector3 point(rig.ScreenToWorld({at, rig.WorldToScreen(place).z}).XY(), place.z);
    if (grip)
        ContinueDrag(pointer.has_value(), point);
    else
        BeginDrag(pointer && collider->Raycast(rig.camera->ScreenRay(at), reach).has_value(), point);
    return grip.has_value();
}

void PickTarget::BeginDrag(bool hit, Vector3 point) {
    if (!hit) return;
    grip = point - transform->LocalPosition();
    isHit = true;
}

void PickTarget::ContinueDrag(bool hit, Vector3 point) {
    if (!hit) return grip.reset();
    isHit = true;
    if (tracking && !fixed && grip) transform->SetLocalPosition(point - *grip);
}

}  // namespace mirelane
