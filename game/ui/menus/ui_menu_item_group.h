#pragma once

#include "game/ui/menus/ui_menu_item.h"

namespace mirelane {

class UiPage;

/// On an object whose children are menu items: remembers which of them is current and which is chosen, and
/// tells the groups above. Where its object has an item too, groups lie within groups.
class UiMenuItemGroup final : public Component {
public:
    /// The group hears the keys by itself, whatever else has them.
    bool isInputRoot = false;
    /// The items of this group are made later: it rests until `CollectOwnedItems` is called.
    bool deferred = false;

    /// A prefab may name the current one to begin with; that object then lists a UiMenuItem of its own.
    Ref<UiMenuItem> currentItem, chosenItem;
    std::vector<Ref<UiMenuItem>> items;
    std::vector<Ref<UiMenuItemGroup>> groups;  // on children
    Ref<UiMenuItem> ownItem;                   // on the same object
    Ref<UiMenuItemGroup> parentGroup;

    /// An item does this for itself when it is selected. The others of the group learn of it in the next
    /// frame.
    void SetCurrent(Ref<UiMenuItem> item);
    void SetChosen(Ref<UiMenuItem> item);
    void ApplyPending();
    /// For a group that hears the keys by itself: marks its current and its chosen item, and no others.
    void ReapplySelection();

    /// Brings all items to rest. The current one, or the chosen one, can then be selected anew.
    void RefreshAll();
    void RefreshAllWithNotify();

    /// Reaches all items below, and the groups above up to the next one that hears the keys by itself.
    void SetInteractable(bool on);

    bool CheckInput(const PlayerInputState& player, bool asChosen);

    /// The items, and groups, on its object's children.
    void Collect();
    void CollectChildItems();
    void CollectChildGroups();
    /// The items below, at any depth, whose group it was made.
    void CollectOwnedItems();
    /// Has a page look for all its items and groups once more.
    static void BuildItemMap(UiPage& page);

    void Awake() override;
    void OnEnable() override { ReapplySelection(); }

    static void Describe(auto& v) {
        v.Field("isInputRoot", &UiMenuItemGroup::isInputRoot);
        v.Field("deferred", &UiMenuItemGroup::deferred);
        v.Field("currentItem", &UiMenuItemGroup::currentItem);
    }

private:
    /// Items may come and go while they are visited.
    void ForEachItem(const std::function<void(UiMenuItem&)>& visit) const;
    void UnselectOthers();
    void UnchooseOthers();

    bool currentPending = false, chosenPending = false;  // changed, and the others don't know yet
    bool interactable = true;
};

}  // namespace mirelane
