/*
 * Runs a rotation tween on the target from the start on and destroys the target when it completes;
 * without a target nothing happens.
 */
#include "game/screens/options/timed_target_removal.h"

#include "engine/motion/transform_tweens.h"

namespace mirelane {

static const Registered<TimedTargetRemoval> registeredTimedTargetRemoval;

void TimedTargetRemoval::Describe(Description& d) {
    d.Field("target", &TimedTargetRemoval::target);
    d.Field("duration", &TimedTargetRemoval::duration);
}

void TimedTargetRemoval::Play() {
    if (!target) return;
    // Removal hangs on the end of the tween, so the duration is also how long the target stays.
    Tweens::Rotation(*target->transform, {0, 0, 360}, duration)
        .LinkTo(gameObject)
        .OnComplete(Bind(this, &TimedTargetRemoval::RemoveTarget));
}

void TimedTargetRemoval::RemoveTarget() {
    if (target.As<Transform>())
        Destroy(target->gameObject);
    else
        Destroy(target);
}

}  // namespace mirelane
