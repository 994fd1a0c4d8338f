/*
 * Steps one animated number and keeps its last value once the animation is over.
 */
#include "game/actors/motion/motion_track_state.h"

namespace mirelane {

MotionTrackState MotionTrackState::Create(ValueAnimation animation) {
    const float first = animation.Sample(0);
    return {first, true, false, std::move(animation)};
}

float MotionTrackState::Update(float dt) {
    if (!playing || paused) return value;
    if (animation) {
        value = animation->Update(dt);
        if (!animation->IsPlaying()) animation.reset();
    }
    // A track without an animation, as a saved path leaves it, stops at its next update and keeps
    // its value.
    playing = animation.has_value();
    return value;
}

float MotionTrackState::SavedValue() const {
    // A paused animation saves the value it stands at, not its end.
    return !animation || animation->IsSaved() || paused ? value : Evaluate(animation->ease, 1);
}

}  // namespace mirelane
