/*
 * Describes and checks what map pages share. Since Awake is final here and calls Validate, that
 * method also runs FadePage::Awake before it checks the two references.
 */
#include "game/screens/ties/node_map_base.h"

namespace mirelane {

void NodeMapBase::Describe(Description& d) {
    FadePage::Describe(d);
    d.Field("previewScreen", &NodeMapBase::previewScreen);
    d.Field("linkedScreen", &NodeMapBase::linkedScreen);
    d.Field("flagA", &NodeMapBase::flagA);
    d.Field("flagB", &NodeMapBase::flagB);
}

void NodeMapBase::Validate() {
    FadePage::Awake();
    Require(previewScreen, *this, "previewScreen");
    Require(linkedScreen, *this, "linkedScreen");
}

}  // namespace mirelane
