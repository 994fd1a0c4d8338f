#pragma once

#include "engine/pictures/camera.h"
#include "game/effects/camera_state.h"
#include "game/effects/render_camera.h"

namespace mirelane {

/// Turns the state of a camera into the place and view of the engine's camera beside it. What follows the
/// story's script is set by the CameraPropertyAnimator in each frame.
class CameraRig final : public Component,
                        public AnimatedCamera,
                        public IUpdateHandler,
                        public ILateUpdateHandler {
public:
    Ref<Camera> camera;
    Ref<RenderCamera> renderCamera;  // may be missing
    /// Called late in each frame, while the camera's last picture still stands.
    std::function<void(CameraRig&)> renderHook;

    // These take effect at once.
    void SetPosition(Vector3 position);
    void SetPositionX(float x) { SetPosition({x, state.position.y, state.position.z}); }
    void SetPositionY(float y) { SetPosition({state.position.x, y, state.position.z}); }
    void SetPositionZ(float z) { SetPosition({state.position.x, state.position.y, z}); }
    void SetLookAt(Vector3 point);
    void SetLookAtX(float x) { SetLookAt({x, state.lookAt.y, state.lookAt.z}); }
    void SetLookAtY(float y) { SetLookAt({state.lookAt.x, y, state.lookAt.z}); }
    void SetLookAtZ(float z) { SetLookAt({state.lookAt.x, state.lookAt.y, z}); }
    /// The camera turns with the next `SetLookAt`.
    void SetRoll(float degrees);
    void SetFieldOfView(float degrees);
    void Apply(const CameraState& next);

    // These ask and set the engine's camera. On the screen, z is the distance in front of it.
    Vector3 ScreenToWorld(Vector3 point) const { return camera->ScreenToWorld(point); }
    Vector3 WorldToScreen(Vector3 point) const { return camera->WorldToScreen(point); }
    float GetNearClipPlane() const { return camera->nearPlane; }
    float GetFarClipPlane() const { return camera->farPlane; }
    void SetNearClipPlane(float distance) { camera->nearPlane = distance; }
    void SetFarClipPlane(float distance) { camera->farPlane = distance; }

    void WriteState(ByteStreamWriter& writer) { Serialise(writer); }
    void ReadState(ByteStreamReader& reader) { Serialise(reader); }
    template <class Stream>
    void Serialise(Stream& s) {
        CameraState saved = state;
        s.Value(saved.position, saved.lookAt, saved.roll, saved.fieldOfView, animations);
        if constexpr (Stream::reading) Restore(saved);
    }

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate(int group) override;
    void OnLateUpdate(int group) override;
    static void Describe(auto& v) { v.Field("startPosition", &CameraRig::startPosition); }

private:
    void Restore(const CameraState& saved);

    /// Where its first move begins. Until then the camera stands where the scene has put its object.
    Vector3 startPosition{0, 0, -100};
    Vector3 up{0, 1, 0};
};

}  // namespace mirelane
