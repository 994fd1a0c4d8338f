#pragma once

#include "game/core/story/story.h"
#include "game/foundation/singleton.h"

namespace mirelane {

class CameraRig;

/// Something on the stage that the pointer can pick.
class PickTargetBase : public Component {
public:
    bool pickAllowed = true;  // nothing in front of it has the pointer
    bool wasHit = false, isHit = false;
    bool HitChanged() const { return isHit != wasHit; }
    bool HitStarted() const { return isHit && !wasHit; }
    bool HitEnded() const { return wasHit && !isHit; }

    /// The test of one frame; true when it is hit.
    bool Step();

    /// Of two targets under the pointer, the one with the greater value lies in front.
    virtual int GetSortValue() = 0;
    /// Whether the pointer meets it now, seen through that camera.
    virtual bool TrackPointer(CameraRig& rig) = 0;
    /// It has lost the pointer.
    virtual void LetGo() {}
    /// Whether the pointer can move it from there, in the camera's pixels.
    virtual bool CanBeMovedAt(Vector2 /*point*/, CameraRig& /*rig*/) { return false; }

    void OnEnable() override;
    void OnDisable() override;
};

/// Gives the pointer to the foremost target under it. Those behind learn that they have lost it.
class SceneGeometryHelper final : public SingletonBehaviour<SceneGeometryHelper>, public IStoryPart {
public:
    std::vector<Ref<PickTargetBase>> targets;

    /// One of them has the pointer: then what that does is for nobody else.
    static bool HasPointer();

    void Step(float deltaTime) override;
    void Awake() override;

    /// The pointer is over a target that it could move, so that what it does there is meant for that.
    static bool IsMovableAt(Vector2 point);
    /// The mouse's right button is held on one, and the wheel moves it.
    static bool HasWheel();
};

}  // namespace mirelane
