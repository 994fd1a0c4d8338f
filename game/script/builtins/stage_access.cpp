/*
 * Makes the animation of one value and starts it at once, so a caller gets either one already
 * under way or none.
 */
#include "game/script/builtins/stage_access.h"

#include "game/core/system_api.h"

namespace mirelane {

std::optional<ValueAnimation> AnimationTo(float target, float from, int easing, int mode, float parameter,
                                          float duration, float delay, int loops) {
    // Here the start comes before the target, the other way round than in this function's own
    // parameters.
    auto animation =
        ValueAnimation::CreateRegistered(SystemApi::GetPropertyKind(easing), mode, from, target, parameter);
    if (animation) animation->Play(duration, delay, loops);
    return animation;
}

}  // namespace mirelane
