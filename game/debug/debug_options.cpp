/*
 * Writes the switch and the number to the single instance, and drops the value when there is none.
 */
#include "game/debug/debug_options.h"

namespace mirelane {

static const Registered<DebugOptions> registeredDebugOptions;

void DebugOptions::SetSwitch(bool on) {
    if (HasInstance()) Instance()->Switch = on;
}

void DebugOptions::SetSetting(std::int32_t setting) {
    if (HasInstance()) Instance()->Setting = setting;
}

}  // namespace mirelane
