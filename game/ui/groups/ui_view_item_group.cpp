#include "game/ui/groups/ui_view_item_group.h"

namespace mirelane {

static const Registered<UiViewItemGroup> registeredUiViewItemGroup;

}  // namespace mirelane
