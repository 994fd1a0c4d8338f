/*
 * Holds only the static object that registers FadeLayer as a component.
 */
#include "game/screens/ties/fade_layer.h"

namespace mirelane {

static const Registered<FadeLayer> registeredFadeLayer;

}  // namespace mirelane
