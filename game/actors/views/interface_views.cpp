#include "game/actors/views/interface_views.h"

namespace mirelane {

static const Registered<UiItemAddon> registeredAddon;
static const Registered<RawImageView> registeredRawImage;

}  // namespace mirelane
