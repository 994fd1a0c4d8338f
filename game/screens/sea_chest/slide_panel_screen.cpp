/*
 * Registers the chest's list page, whose behaviour comes from its template base.
 */
#include "game/screens/sea_chest/slide_panel_screen.h"

namespace mirelane {

static const Registered<SlidePanelListScreen> registeredSlidePanelListScreen;

}  // namespace mirelane
