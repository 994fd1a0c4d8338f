/*
 * Holds one request at a time, for one state of an animator, and answers it once.
 */
#include "game/animation/clip_info_cache.h"

namespace mirelane {

static const Registered<ClipInfoCache> registeredClipInfoCache;

void ClipInfoCache::Watch(std::string newStateName, Callback newCallback) {
    stateName = std::move(newStateName);
    callback = std::move(newCallback);
}

void ClipInfoCache::CheckState(Animator& animator, std::string_view state) {
    if (state != stateName) return;
    // The callback is taken out before it is called, so it may itself call Watch.
    if (const auto call = std::exchange(callback, {})) call(animator);
}

}  // namespace mirelane
