/*
 * Registers two picture kinds and fits the first: 100 pixels at size 2 give a base of 200.
 */
#include "game/actors/kinds/registry_graphics.h"

namespace mirelane {

static const Registered<RegistryGraphicD> registeredRegistryGraphicD;
static const Registered<RegistryGraphicA> registeredRegistryGraphicA;

void RegistryGraphicD::FitTo(Vector2 pixels) {
    baseSize = {pixels * GetSize().XY(), 1};
    FillParent(pixels * GetSize().XY() * 0.1f);
}

}  // namespace mirelane
