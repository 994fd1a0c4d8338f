#pragma once

#include "game/core/story/story.h"
#include "game/effects/camera_rig.h"
#include "game/foundation/variables/flag_set.h"

namespace mirelane {

/// A camera as the story's script sees it. Values that are set wait until `MarkChanged`, so that several take
/// effect together; animations run at once. The rigs follow late in each frame.
class CameraPropertyTarget final : public Component, public AnimatedCamera {
public:
    std::vector<Ref<CameraRig>> rigs;

    // Kept for scripts.
    std::int32_t userValue = -1;
    bool userFlag = true;

    /// Null for a number that isn't there.
    Ref<CameraRig> GetRig(int index) const;

    /// An IndexError for a number that is no property.
    void Set(int property, float value);
    void SetPosition(Vector3 position);
    void SetLookAt(Vector3 point);
    void SetPositionX(float x) { Set(CameraX, x); }
    void SetPositionY(float y) { Set(CameraY, y); }
    void SetPositionZ(float z) { Set(CameraZ, z); }
    void SetLookAtX(float x) { Set(LookAtX, x); }
    void SetLookAtY(float y) { Set(LookAtY, y); }
    void SetLookAtZ(float z) { Set(LookAtZ, z); }
    void SetRoll(float degrees) { Set(Roll, degrees); }
    void SetFieldOfView(float degrees) { Set(FieldOfView, degrees); }
    void MarkChanged() { changes.Set(committed); }

    /// Puts the camera where the stage fills the picture; all else stays.
    void Reset() { state.position = pending.position = {0, 0, -90}; }
    /// Brings everything back to what it was when the camera woke up.
    void Clear();

    void Step(float deltaTime);
    void ApplyToRigs() const;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(userValue, userFlag, state.position, pending.position, state.lookAt, pending.lookAt,
                state.roll, pending.roll, state.fieldOfView, pending.fieldOfView, animations, changes);
    }

    void Awake() override { state.position = pending.position = startPosition; }
    static void Describe(Description& d);

private:
    // Numbers of the flags, as they are saved.
    static constexpr int committed = 1;
    static constexpr int FlagOf(int property) {
        return property == FieldOfView ? 9 : property == Roll ? 8 : 2 + property;
    }

    Vector3 startPosition;  // set by the scene
    CameraState pending;
    FlagSet changes{10};
};

/// Holds the cameras that the story's script steers, one of which is the current one.
class CameraPropertyAnimator final : public SingletonBehaviour<CameraPropertyAnimator>, public IStoryPart {
public:
    std::vector<Ref<CameraPropertyTarget>> targets;

    // Null without such a target. A negative index means the current one.
    static Ref<CameraPropertyTarget> GetTarget(int index);
    /// Makes it the current one, if it is there.
    static Ref<CameraPropertyTarget> SelectTarget(int index);
    static int GetTargetCount();
    static void AssignTarget(CameraPropertyTarget& target, int property,
                             std::optional<ValueAnimation> animation) {
        target.animations.Assign(property, std::move(animation));
    }

    void Step(float deltaTime) override;
    /// The rigs of all targets follow them.
    void ApplyCamera() const;
    void LateStep() override { ApplyCamera(); }
    void Clear() override;
    // A save knows the targets by their order in the scene.
    void WriteState(ByteStreamWriter& writer) override;
    void ReadState(ByteStreamReader& reader) override;

    void Awake() override;
    static void Describe(auto& v) { v.Field("targets", &CameraPropertyAnimator::targets); }

private:
    template <class Stream>
    void Serialise(Stream& s);

    int currentIndex = 0;
};

}  // namespace mirelane
