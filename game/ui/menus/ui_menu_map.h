#pragma once

#include "game/ui/menus/ui_menu_item_group.h"

namespace mirelane {

/// What the keys reach on a page.
class UiMenuMap {
public:
    /// The item that has the keys, as the last one that was selected.
    Ref<UiMenuItem> focusedItem;
    /// Hears what nobody else wanted.
    Ref<UiMenuItem> fallbackItem;

    /// Looks for the active items and groups below an object.
    void BuildMenuMap(const GameObject& content);
    /// Offers them what a player does; player 0 is whoever plays now. True when one took it.
    bool RouteInput(int player);
    void ApplyPendingSelections();

private:
    std::vector<Ref<UiMenuItemGroup>> groups;
    std::vector<Ref<UiMenuItem>> freeItems;  // of no group
};

}  // namespace mirelane
