/*
 * Keeps the current and the chosen item of each group and passes changes up through nested groups.
 * SetCurrent and SetChosen merely note the item and a pending flag; ApplyPending later unmarks the
 * other items and selects the noted one. That Select calls back into SetCurrent, and the pending
 * flag and the item's own frame check keep this from going round. Items must be collected first,
 * by Awake or, for a deferred group, by CollectOwnedItems.
 */
#include "game/ui/menus/ui_menu_item_group.h"

#include "engine/scene/transform.h"
#include "game/ui/menus/on_children.h"
#include "game/ui/ui_button_item.h"
#include "game/ui/ui_page.h"

namespace mirelane {

static const Registered<UiMenuItemGroup> registeredUiMenuItemGroup;

void UiMenuItemGroup::Awake() {
    if (deferred) return SetEnabled(false);
    Collect();
    ownItem = &gameObject->GetOrAddComponent<UiMenuItem>();
    // Just the direct parent is asked: with a plain object in between, parentGroup stays empty and
    // SetCurrent climbs no further.
    if (const GameObject* parent = gameObject->Parent())
        parentGroup = parent->GetComponent<UiMenuItemGroup>();
}

void UiMenuItemGroup::ReapplySelection() {
    if (!isInputRoot) return;
    if (currentItem && !currentItem->IsAwake()) {
        // Named by the prefab, it can't show that yet: the page's next pass selects it.
        SetCurrent(currentItem);
    } else if (currentItem) {
        UnselectOthers();
        currentItem->Select();
    }
    if (chosenItem) {
        UnchooseOthers();
        chosenItem->SelectWithNotify();
    }
}

void UiMenuItemGroup::SetCurrent(Ref<UiMenuItem> item) {
    for (Ref<UiMenuItemGroup> group = this; group; group = group->parentGroup) {
        // A group already pending on this item has told those above. Otherwise each step up notes
        // the group's own item: selecting C in a group whose own item is O makes O current in the
        // parent group.
        if (group->currentPending && group->currentItem == item) return;
        group->currentItem = item;
        group->currentPending = static_cast<bool>(item);
        item = group->ownItem;
    }
}

void UiMenuItemGroup::SetChosen(Ref<UiMenuItem> item) {
    for (Ref<UiMenuItemGroup> group = this; group; group = group->parentGroup) {
        group->chosenItem = item;
        group->chosenPending = true;
        item = group->ownItem;
    }
}

void UiMenuItemGroup::ApplyPending() {
    if (chosenPending && chosenItem) {
        UnchooseOthers();
        chosenItem->Select();
    } else if (!chosenPending && currentPending && currentItem) {
        ForEachItem([](UiMenuItem& item) { item.SetStyle(true); });
        UnselectOthers();
        currentItem->Select();
    }
    // Cleared last, because Select may come back through SetCurrent and raise currentPending
    // again.
    currentPending = chosenPending = false;
}

void UiMenuItemGroup::ForEachItem(const std::function<void(UiMenuItem&)>& visit) const {
    for (const auto& item : std::vector(items))
        if (item) visit(*item);
}

void UiMenuItemGroup::UnselectOthers() {
    ForEachItem([this](UiMenuItem& item) {
        if (&item != currentItem.Get()) item.SetCurrentState(false);
    });
}

void UiMenuItemGroup::UnchooseOthers() {
    ForEachItem([this](UiMenuItem& item) {
        if (&item != chosenItem.Get()) item.SetChosenState(false);
    });
}

void UiMenuItemGroup::RefreshAll() {
    ForEachItem([this](UiMenuItem& item) {
        item.SetStyle(false);
        // The remembered item is unmarked too, but flagged for reselection. Its subgroup is
        // refreshed in turn, and so on down; another item passes this on only if it was current.
        item.SetCurrentState(&item == currentItem.Get());
    });
}

void UiMenuItemGroup::RefreshAllWithNotify() {
    ForEachItem([this](UiMenuItem& item) {
        item.SetStyle(false);
        item.SetChosenState(&item == chosenItem.Get());
    });
}

void UiMenuItemGroup::SetInteractable(bool on) {
    for (Ref<UiMenuItemGroup> group = this; group && group->interactable != on; group = group->parentGroup) {
        if (group.Get() != this && group->isInputRoot) return;
        // Set before the groups below are called: their climb comes back here and stops at the
        // matching flag, as does a group that lists itself.
        group->interactable = on;
        group->ForEachItem([on](UiMenuItem& item) { item.interactable = on; });
        for (const auto& below : std::vector(group->groups))
            if (below) below->SetInteractable(on);
        // Where the climb ends at an input root, that group's items aren't visited, so the own
        // item is set here.
        if (group->ownItem) group->ownItem->interactable = on;
    }
}

bool UiMenuItemGroup::CheckInput(const PlayerInputState& player, bool asChosen) {
    // Copied before the current item's links run, since their events may choose another item.
    const auto chosen = chosenItem;
    return (currentItem && currentItem->CheckInput(player, asChosen)) ||
           (chosen && chosen->CheckInput(player, true));
}

void UiMenuItemGroup::BuildItemMap(UiPage& page) {
    if (page.content) page.BuildItemMap();
}

void UiMenuItemGroup::Collect() {
    CollectChildItems();
    CollectChildGroups();
}

void UiMenuItemGroup::CollectChildItems() {
    // Buttons add their menu item when they wake up, which is later.
    for (const Transform* child : transform->Children())
        if (child->GetComponent<UiButtonItem>()) child->gameObject->GetOrAddComponent<UiMenuItem>();
    items = OnChildren<UiMenuItem>(*this);
    for (const auto& item : items) item->ownerGroup = this;
}

void UiMenuItemGroup::CollectChildGroups() { groups = OnChildren<UiMenuItemGroup>(*this); }

void UiMenuItemGroup::CollectOwnedItems() {
    items = FindAllBelow<UiMenuItem>(true);
    std::erase_if(items, [this](const auto& item) { return item->ownerGroup != Ref(this); });
    groups = {this};
    // Enabling comes last, as OnEnable reapplies the selection to the items collected above.
    SetEnabled(true);
}

}  // namespace mirelane
