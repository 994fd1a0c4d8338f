/*
 * Slides a picture that is larger than its frame along one axis, by just its overflow; Awake
 * settles the axis first.
 */
#include "game/screens/places/pose_picture.h"

namespace mirelane {

static const Registered<PosePicture> registeredPosePicture;

void PosePicture::Awake() {
    PanPass::Awake();
    horizontal = rect->SizeDelta().x > viewport.x;
}

Tween PosePicture::PlayPan(int turn) {
    const Vector2 overflow = rect->SizeDelta() - viewport;
    return Pass(horizontal ? Vector2{overflow.x, 0} : Vector2{0, overflow.y}, turn);
}

}  // namespace mirelane
