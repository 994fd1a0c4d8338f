/*
 * Hands the group's raw image, during set-up, to the render camera in the fourth place of the
 * camera set.
 */
#include "game/ui/groups/camera_view_group.h"

#include "game/effects/render_camera.h"
#include "game/platform/system_manager.h"

namespace mirelane {

static const Registered<CameraViewGroup> registeredCameraViewGroup;

void CameraViewGroup::Initialise() {
    UiItemGroup::Initialise();
    const auto image = RequireComponent<RawImage>(*this);
    With<SystemManager>([&](SystemManager& manager) {
        const auto& cameras = manager.cameraSet;
        // A shorter set, an empty fourth place or one without a RenderCamera leaves the image as
        // it is.
        const auto camera =
            cameras.size() > 3 && cameras[3] ? cameras[3]->GetComponent<RenderCamera>() : nullptr;
        if (camera) camera->ApplyTarget(image, true);
    });
}

}  // namespace mirelane
