#pragma once

#include "game/core/story/story.h"
#include "game/effects/camera_rig.h"
#include "game/foundation/flag_set.h"

namespace mirelane {

/// A camera as the story's script sees it. Values that are set wait until `MarkChanged`, so that several take
/// effect together; animations run at once. The rigs follow late in each frame.
class CameraPropertyTarget final : public Component {
public:
    std::vector<Ref<CameraRig>> rigs;

    // Kept for scripts.
    std::int32_t userValue = -1;
    bool userFlag = true;

    CameraAnimations animations;

    const CameraState& State() const { return current; }
    /// Null for a number that isn't there.
    Ref<CameraRig> GetRig(int index) const;

    /// An IndexError for a number that is no property.
    void Set(int property, float value);
    void SetPosition(Vector3 position);
    void SetLookAt(Vector3 point);
    void MarkChanged() { changes.Set(committed); }

    /// From where the property is now.
    void Animate(int property, float to, const CameraMove& move) {
        animations.Animate(current, property, to, move);
    }
    bool IsAnimating(int property = -1) const { return animations.IsAnimating(property); }

    /// As at the beginning of a story.
    void Reset();

    void Step(float deltaTime);
    void ApplyToRigs() const;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(userValue, userFlag, current.position, pending.position, current.lookAt, pending.lookAt,
                current.roll, pending.roll, current.fieldOfView, pending.fieldOfView, animations, changes);
    }

    static void Describe(Description& d);

private:
    // Numbers of the flags, as they are saved.
    static constexpr int committed = 1;
    static constexpr int FlagOf(int property) {
        return property == FieldOfView ? 9 : property == Roll ? 8 : 2 + property;
    }

    static constexpr CameraState initial{.position = {0, 0, -90}};

    CameraState current = initial, pending = initial;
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

    void Step(float deltaTime) override;
    void LateStep() override;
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
