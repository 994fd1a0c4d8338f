/*
 * Makes the viewer and its slide panel fields of the prefab, and has `BindOwner` insist that both
 * of them are set.
 */
#include "game/screens/panorama/viewer_scene_view.h"

namespace mirelane {

static const Registered<ViewerSceneView> registeredViewerSceneView;

void ViewerSceneView::Describe(Description& d) {
    d.Field("ownerViewer", &ViewerSceneView::ownerViewer);
    d.Field("slidePanel", &ViewerSceneView::slidePanel);
}

void ViewerSceneView::BindOwner() {
    Require(ownerViewer, *this, "ownerViewer");
    Require(slidePanel, *this, "slidePanel");
}

}  // namespace mirelane
