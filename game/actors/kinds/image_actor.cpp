/*
 * Registers the two picture actors and scales an image's pixels by its own size.
 */
#include "game/actors/kinds/image_actor.h"

namespace mirelane {

static const Registered<ImageActor> registeredImageActor;
static const Registered<TextureActor> registeredTextureActor;

void ImageActor::FitTo(Vector2 pixels) {
    baseSize = {pixels * GetSize().XY(), 1};
    // At size 2, 200 pixels give a base of 400 and fill 40.
    FillParent(pixels * GetSize().XY() * 0.1f);
}

}  // namespace mirelane
