#pragma once

#include <optional>

#include "engine/animators/animation_clip.h"

namespace engine {

class IAnimatorWatcher;

/// Plays clips on its object and those below: one for each of its states. It moves on after the updates, and
/// late updates find the new pose. Switched off it keeps its pose.
class Animator final : public Component {
public:
    struct State {
        std::string name;
        Ref<AnimationClip> clip;  // none: all stays as it is
        std::string trigger;      // leads here from any state
        std::string next;         // follows when the clip has ended; without one its last pose stays

        static void Describe(auto& v) {
            v.Field("name", &State::name);
            v.Field("clip", &State::clip);
            v.Field("trigger", &State::trigger);
            v.Field("next", &State::next);
        }
    };
    std::vector<State> states;  // the first one plays from the beginning

    /// `start` counts in lengths of the clip. What no state is called is an ArgumentError.
    void Play(std::string_view state, float start = 0);
    bool HasState(std::string_view name) const { return Find(&State::name, name).has_value(); }
    /// Changes the state; for an animator that is switched off, once it is on again.
    void SetTrigger(std::string_view trigger);
    /// How long the state has run, in lengths of its clip: 1 and above means that it has ended.
    float StateTime() const;

    /// Moves on and shows the pose at once, also when it is switched off; 0 shows the present one.
    void Advance(float seconds);

    /// What plays. Who mixes clips without states puts them here.
    std::vector<PlayingClip> clips;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(auto& v) { v.Field("states", &Animator::states); }

    /// The loop's step.
    static void StepAll(float delta);

private:
    std::optional<std::size_t> Find(std::string State::*key, std::string_view name) const;
    std::size_t Require(std::string State::*key, std::string_view name) const;
    void Enter(std::size_t state, float start = 0);
    void Tell(void (IAnimatorWatcher::*news)(Animator&, std::string_view), std::size_t state);

    std::optional<std::size_t> current, triggered;
    bool emptyTold = false;  // the watchers know that the state has no clip
};

/// Beside an animator: hears of each state when it is left, or, if it has no clip, when it begins.
class IAnimatorWatcher {
public:
    virtual ~IAnimatorWatcher() = default;
    virtual void OnStateLeft(Animator& animator, std::string_view state) = 0;
    virtual void OnEmptyState(Animator& animator, std::string_view state) = 0;
};

}  // namespace engine
