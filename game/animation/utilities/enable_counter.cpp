/*
 * Logs every switch of the object, then updates the shared count and calls the matching callback.
 */
#include "game/animation/utilities/enable_counter.h"

#include <utility>

#include "engine/base/log.h"

namespace mirelane {

static const Registered<EnableCounter> registeredEnableCounter;

void EnableCounter::Mark(bool on) {
    Log::Info(gameObject->name + (on ? " is on" : " is off"));
    // Only a change counts, so a repeated mark adds nothing.
    if (std::exchange(marked, on) != on && counted) activeCount += on ? 1 : -1;
    if (const auto callback = on ? onEnabled : onDisabled) callback();
}

}  // namespace mirelane
