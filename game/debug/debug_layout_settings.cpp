/*
 * Carries layout values without acting on them: nine places by default, a row height and a column
 * width.
 */
#include "game/debug/debug_layout_settings.h"

namespace mirelane {

static const Registered<DebugLayoutSettings> registeredDebugLayoutSettings;

void DebugLayoutSettings::Describe(Description& d) {
    d.Field("places", &DebugLayoutSettings::places);
    d.Field("rowHeight", &DebugLayoutSettings::rowHeight);
    d.Field("columnWidth", &DebugLayoutSettings::columnWidth);
}

}  // namespace mirelane
