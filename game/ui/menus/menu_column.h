#pragma once

#include <span>

#include "game/ui/menus/ui_menu_item.h"

namespace mirelane {

/// One of an item's buttons leads to another item, also while it is held.
void Lead(UiMenuItem& from, InputButton button, const Ref<UiMenuItem>& to);

/// Up and down lead through the items, which go from the top, and round the ends.
void LinkColumn(std::span<const Ref<UiMenuItem>> items);

}  // namespace mirelane
