/*
 * Gives a background its sprite and sends it sideways by what overhangs the frame: 260 in 200
 * passes 60.
 */
#include "game/screens/sea_chest/scatter_panner.h"

namespace mirelane {

static const Registered<ScatterPanner> registeredScatterPanner;

void ScatterPanner::Play(const Ref<Sprite>& sprite, int slot, Vector2 frame) {
    imageHolder->image->sprite = sprite;
    frameSize = frame;
    showing = true;
    Pass({rect->SizeDelta().x - frameSize.x, 0}, slot);
}

}  // namespace mirelane
