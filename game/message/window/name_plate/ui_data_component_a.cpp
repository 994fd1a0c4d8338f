/*
 * Registers a component that holds only data set by a prefab.
 */
#include "game/message/window/name_plate/ui_data_component_a.h"

#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<UiDataComponentA> registeredUiDataComponentA;

}  // namespace mirelane
