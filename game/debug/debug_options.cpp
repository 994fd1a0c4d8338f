#include "game/debug/debug_options.h"

namespace mirelane {

static const Registered<DebugOptions> registeredDebugOptions;
static const Registered<DebugLayoutSettings> registeredDebugLayoutSettings;

void DebugOptions::SetSwitch(bool on) {
    if (HasInstance()) Instance()->Switch = on;
}

void DebugOptions::SetSetting(std::int32_t setting) {
    if (HasInstance()) Instance()->Setting = setting;
}

void DebugLayoutSettings::Describe(Description& d) {
    d.Field("places", &DebugLayoutSettings::places);
    d.Field("rowHeight", &DebugLayoutSettings::rowHeight);
    d.Field("columnWidth", &DebugLayoutSettings::columnWidth);
}

}  // namespace mirelane
