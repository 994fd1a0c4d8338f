#pragma once

#include <deque>
#include <vector>

#include "engine/animators/animator.h"
#include "game/animation/looks/view_component.h"

namespace mirelane {

/// The cat, who comes when nobody else is about, and thinks of something else whenever it is touched. The
/// animator beside it has the states "reaction" and "idle", that of its face "idle".
class ScheduleIdleAnimator final : public Component {
public:
    /// What can be touched.
    Ref<Transform> pressablePart;
    /// The cloud of its thought; and what is in that, which fades with it.
    Ref<ViewComponent> facePart, bodyPart;
    std::vector<Ref<Sprite>> idleImages;
    /// So many of the last images don't come again, as long as there is another.
    int recentLimit = 8;

    Ref<Component> boundPart;
    bool reactionFinished = false;

    void Bind(const Ref<Component>& part);
    /// It comes.
    void PlayReaction();
    void PickIdle();
    void FadeOut(float duration);
    void Tick();

    void Awake() override;
    static void Describe(auto& v) {
        v.Field("pressablePart", &ScheduleIdleAnimator::pressablePart);
        v.Field("facePart", &ScheduleIdleAnimator::facePart);
        v.Field("bodyPart", &ScheduleIdleAnimator::bodyPart);
        v.Field("idleImages", &ScheduleIdleAnimator::idleImages);
        v.Field("recentLimit", &ScheduleIdleAnimator::recentLimit);
    }

private:
    int PickUnused();
    void HideThought();

    std::deque<int> recentPicks;  // the oldest first
    Ref<Animator> ownAnimator, faceAnimator;
};

}  // namespace mirelane
