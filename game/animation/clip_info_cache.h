#pragma once

#include "engine/animators/animator.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Beside an animator: tells when one of its states is over. Only animators with one take part when a menu
/// plays a state on all that it has.
class ClipInfoCache final : public Component, public IAnimatorWatcher {
public:
    using Callback = std::function<void(Animator&)>;

    /// Makes the call once, the next time that state is over. Only the last request counts.
    void Watch(std::string newStateName, Callback newCallback);
    /// Makes the call if that is the watched state.
    void CheckState(Animator& animator, std::string_view state);
    /// The same if it has no clip: such a state is over as soon as it begins.
    void CheckEmptyState(Animator& animator, std::string_view state) {
        if (animator.clips.empty()) CheckState(animator, state);
    }

    void OnStateLeft(Animator& animator, std::string_view state) override { CheckState(animator, state); }
    void OnEmptyState(Animator& animator, std::string_view state) override {
        CheckEmptyState(animator, state);
    }

private:
    std::string stateName;
    Callback callback;
};

}  // namespace mirelane
