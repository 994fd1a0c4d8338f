/*
 * Carries a camera state over to the engine's camera, either handed in whole through `Apply` or
 * worked out from the rig's own animations in each update. The setters keep `state` and the
 * engine's camera in step, except that a roll only changes `up` and shows with the next
 * `SetLookAt`.
 */
#include "game/effects/camera_rig.h"

#include "game/foundation/game_time.h"

namespace mirelane {
namespace {

const Registered<CameraRig> registeredCameraRig;

constexpr int cameraGroup = 8;

}  // namespace

void CameraRig::Awake() {
    camera = RequireComponent<Camera>(*this);
    renderCamera = GetComponent<RenderCamera>();
    state.position = startPosition;
    SetLookAt(state.lookAt);
    SetFieldOfView(state.fieldOfView);
}

void CameraRig::OnEnable() {
    UpdateDispatcher::AddUpdateHandler(cameraGroup, this);
    UpdateDispatcher::AddLateUpdateHandler(cameraGroup, this);
}

void CameraRig::OnDisable() {
    UpdateDispatcher::RemoveUpdateHandler(cameraGroup, this);
    UpdateDispatcher::RemoveLateUpdateHandler(cameraGroup, this);
}

void CameraRig::SetPosition(Vector3 position) {
    state.position = position;
    transform->SetLocalPosition(position);
}

void CameraRig::SetLookAt(Vector3 point) {
    state.lookAt = point;
    camera->LookAt(point, up);
}

void CameraRig::SetRoll(float degrees) {
    state.roll = degrees;
    // 0 degrees leaves `up` at (0, 1, 0); 180 makes it (0, -1, 0), which turns the picture upside
    // down.
    up = Quaternion::FromAngles({0, 0, degrees}) * Vector3{0, 1, 0};
}

void CameraRig::SetFieldOfView(float degrees) {
    state.fieldOfView = degrees;
    camera->fieldOfView = degrees;
}

void CameraRig::Apply(const CameraState& next) {
    // The look-at comes last because it needs both the new `up` from the roll and the new place of
    // the camera.
    SetRoll(next.roll);
    SetFieldOfView(next.fieldOfView);
    SetPosition(next.position);
    SetLookAt(next.lookAt);
}

void CameraRig::Restore(const CameraState& saved) {
    SetPosition(saved.position);
    SetLookAt(saved.lookAt);
    SetRoll(saved.roll);
    SetFieldOfView(saved.fieldOfView);
}

void CameraRig::OnUpdate(int) {
    if (!IsAnimating()) return;
    // Asked before the step, which may end the roll; the difference afterwards marks its last
    // frame.
    const bool rolled = IsAnimating(Roll);
    bool moved = false;
    for (int property = CameraX; property <= LookAtZ; ++property) moved |= IsAnimating(property);

    CameraState next = state;
    animations.Step(next, GameTime::DeltaTime());
    // A roll alone shows only when it has come to its end.
    if (moved || (rolled && !IsAnimating(Roll))) return Apply(next);
    SetRoll(next.roll);
    SetFieldOfView(next.fieldOfView);
}

void CameraRig::OnLateUpdate(int) {
    // The call goes through a copy, so a hook may replace or clear `renderHook` while it runs.
    if (const auto hook = renderHook) hook(*this);
}

}  // namespace mirelane
