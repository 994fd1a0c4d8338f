#include "game/script/builtins/stage_access.h"

#include "game/core/system_api.h"

namespace mirelane {

void ForActors(int slot, const std::function<void(SceneObject&)>& action) {
    const int first = std::max(slot, 0), last = slot < 0 ? IndexedObjectRegistry::GetSlotCount() - 1 : slot;
    for (int i = first; i <= last; ++i)
        if (const auto actor = ActorAt(i)) action(*actor);
}

std::optional<ValueAnimation> AnimationTo(float target, float from, int easing, int mode, float parameter,
                                          float duration, float delay, int loops) {
    auto animation =
        ValueAnimation::CreateRegistered(SystemApi::GetPropertyKind(easing), mode, from, target, parameter);
    if (animation) animation->Play(duration, delay, loops);
    return animation;
}

}  // namespace mirelane
