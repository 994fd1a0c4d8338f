/*
 * Binds the two prefab fields and, on waking, runs the base page's Awake before it demands that
 * slidePanel is set.
 */
#include "game/screens/lore/paged_panel_base.h"

#include "game/screens/lore/pointer_screen_controller.h"

namespace mirelane {

void PagedPanelBase::Describe(Description& d) {
    d.Field("pointerScreen", &PagedPanelBase::pointerScreen);
    d.Field("slidePanel", &PagedPanelBase::slidePanel);
}

void PagedPanelBase::Awake() {
    FadePage::Awake();
    Require(slidePanel, *this, "slidePanel");
}

}  // namespace mirelane
