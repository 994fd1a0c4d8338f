#pragma once

#include "engine/animators/animator.h"
#include "engine/tasks/waits.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Plays clips on the animator beside it, which needs no states for that, and fades from one to the next.
class PlayableClipPlayer final : public Component {
public:
    std::vector<Ref<AnimationClip>> clips;  // the first one plays from the beginning

    /// Switches to the clip at once. Null, or a name that no clip has, plays nothing.
    void Play(const Ref<AnimationClip>& clip);
    void PlayByName(std::string_view name) { Play(Find(name)); }
    void CrossFade(const Ref<AnimationClip>& clip, float seconds = 0.3f);
    void CrossFadeByName(std::string_view name, float seconds = 0.3f) { CrossFade(Find(name), seconds); }
    /// Nothing plays any more, and the pose stays.
    void DisconnectInputs();

    void Awake() override;
    void Start() override;
    static void Describe(auto& v) { v.Field("clips", &PlayableClipPlayer::clips); }

private:
    Ref<AnimationClip> Find(std::string_view name) const;
    Coroutine BlendRoutine(float seconds);
    /// Weighs the two clips; false when the fade is over.
    bool BlendStep(float endTime, float seconds);

    Ref<Animator> animator;
    Coroutine blend;
};

}  // namespace mirelane
