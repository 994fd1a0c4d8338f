/*
 * Registers the mover and describes its two heights, so a prefab can set them.
 */
#include "game/screens/common/widgets/vertical_slide_mover.h"

namespace mirelane {

static const Registered<VerticalSlideMover> registeredVerticalSlideMover;

void VerticalSlideMover::Describe(Description& d) { d.Field("stops", &VerticalSlideMover::stops); }

}  // namespace mirelane
