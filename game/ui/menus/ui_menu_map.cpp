/*
 * Offers a player's input to groups that are input roots, the focused item, free items and the
 * fallback, in that order, until one takes it. BuildMenuMap must run first to fill the lists;
 * ApplyPendingSelections carries out what the groups have noted.
 */
#include "game/ui/menus/ui_menu_map.h"

#include "game/input/input_manager.h"

namespace mirelane {

void UiMenuMap::BuildMenuMap(const GameObject& content) {
    groups = content.FindAllBelow<UiMenuItemGroup>();
    freeItems = content.FindAllBelow<UiMenuItem>();
    // These are reached through their group; kept here, they could be asked twice.
    std::erase_if(freeItems, [](const auto& item) {
        return item->ownerGroup || (item->subGroup && item->subGroup->isInputRoot);
    });
}

bool UiMenuMap::RouteInput(int player) {
    const auto input = InputManager::GetPlayer(player);
    if (!input) return false;
    // Copies: what an item does may change the page's map.
    for (const auto& group : std::vector(groups))
        if (group && group->isInputRoot && group->CheckInput(*input, false)) return true;
    if (focusedItem && focusedItem->CheckInput(*input, false)) return true;
    // Routed links are passed over here; only those that press their target answer.
    for (const auto& item : std::vector(freeItems))
        if (item && item->gameObject->IsActive() && item->CheckInputDirect(*input, false)) return true;
    return fallbackItem && fallbackItem->CheckInput(*input, false);
}

void UiMenuMap::ApplyPendingSelections() {
    for (const auto& group : std::vector(groups))
        if (group) group->ApplyPending();
}

}  // namespace mirelane
