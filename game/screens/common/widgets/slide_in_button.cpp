/*
 * Registers both button companions; the sliding one inherits the `Awake` that finds its button.
 */
#include "game/screens/common/widgets/slide_in_button.h"

#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<StaticSlideButton> registeredStaticSlideButton;
static const Registered<SlideInButton> registeredSlideInButton;

void StaticSlideButton::Awake() { listItem = RequireComponent<UiThemedButton>(*this); }

}  // namespace mirelane
