/*
 * Lets the player drag an actor with the mouse or a finger, and push it in depth with the wheel.
 * TrackPointer is the entry for each step: it reads the pointer, projects it to the actor's depth
 * and then begins or continues a drag. The grip, the offset from the actor to the pointer, is set
 * exactly while a drag is under way and so tells the two apart. A release with hardly any movement
 * counts as a tap, and the actor glides away from the touch.
 */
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
    // Null leaves the collider as it was.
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
    // The wheel works only with the right button held and the left one up, so it never disturbs a
    // mouse drag.
    if (fixed || !mouse || (*mouse)[MouseButton::Left].held || !(*mouse)[MouseButton::Right].held) return;
    transform->SetLocalPosition(transform->LocalPosition() + Vector3(0, 0, mouse->wheel.y / wheelPerUnit));
}

bool PickTarget::IsAt(Vector2 point, const CameraRig& rig) const {
    return collider->Raycast(rig.camera->ScreenRay(point), reach).has_value();
}

bool PickTarget::CanBeMovedAt(Vector2 point, CameraRig& rig) {
    return CanBeHit() && !fixed && IsAt(point, rig);
}

bool PickTarget::TrackPointer(CameraRig& rig) {
    if (!CanBeHit()) return false;
    FollowWheel();
    const std::optional<Vector2> pointer = ReadPointer();
    const Vector2 at = pointer.value_or(Vector2());
    const Vector3 place = transform->LocalPosition();
    // The screen depth of the actor's own place is used, so the point moves in the actor's plane
    // and its z stays. Without a pointer the point means nothing, and both branches below leave it
    // unused.
    const Vector3 point(rig.ScreenToWorld({at, rig.WorldToScreen(place).z}).XY(), place.z);
    if (grip)
        ContinueDrag(pointer.has_value(), point);
    else
        BeginDrag(pointer && IsAt(at, rig), point);
    return grip.has_value();
}

void PickTarget::BeginDrag(bool hit, Vector3 point) {
    if (!hit) return;
    // A running motion along x or y would pull against the drag.
    if (!fixed)
        for (const int axis : {0, 1}) actor->StopMotion(axis);
    taken = transform->LocalPosition();
    // With the point at (5, 3) and the actor at (4, 1) the grip is (1, 2). Subtracting it later
    // keeps the actor from jumping to the pointer.
    grip = point - taken;
    isHit = true;
}

void PickTarget::ContinueDrag(bool hit, Vector3 point) {
    if (!hit) {
        // Must come before the reset, as the direction is taken from the grip.
        if (!fixed && grip) GiveWay(grip->XY());
        return grip.reset();
    }
    isHit = true;
    if (tracking && !fixed && grip) transform->SetLocalPosition(point - *grip);
}

void PickTarget::GiveWay(Vector2 touched) {
    constexpr float tap = 0.5f, way = 7, seconds = 0.9f;
    const Vector2 place = transform->LocalPosition().XY();
    // Measured from where the drag began: more than half a unit was a real drag, and the actor
    // stays where it was put.
    if (Length(place - taken.XY()) > tap) return;
    const float distance = Length(touched);
    // Seven units away from the touched side: a grip of (3, 4) has length 5 and gives a move of
    // (-4.2, -5.6). A touch right on the pivot has no direction, so the actor goes along positive
    // x.
    const Vector2 to = place + (distance > 0 ? touched * (-way / distance) : Vector2(way, 0));
    const auto move = [&](int axis, float from, float end) {
        constexpr auto easing = AnimId::Linear + static_cast<std::int32_t>(EaseType::Quadratic);
        actor->ApplyMotion(axis, ValueAnimation::Create(easing, EaseMode::Out, from, end).Play(seconds));
    };
    move(0, place.x, to.x);
    move(1, place.y, to.y);
}

}  // namespace mirelane
