#pragma once

#include <optional>

#include "game/ui/menus/ui_nav_link.h"

namespace mirelane {

class UiButtonItem;
class UiMenuItemGroup;
class UiPageOwner;

/// Beside every button item: what keys and pads move between. Of the items of a group one is current, which
/// means that the keys are its, and one may be chosen. An item may have a group of its own below it.
class UiMenuItem final : public Component {
public:
    UiMenuItem();

    /// What its buttons do. A link may be changed from its own event.
    std::vector<UiNavLink> bindings;
    /// The link of a button, made when there is none yet. Eighteen buttons work menus; counted from 1 they
    /// are South, East, West, North, Start, Select (6), Up, Down, Left, Right (10), the left shoulder,
    /// trigger and thumb (13), the right ones (16), PageUp and PageDown.
    UiNavLink& Binding(InputButton button);
    void ClearBindings();
    static std::string_view ActionOf(InputButton button);

    /// Stays lit when it is deselected.
    bool keepHighlight = false;
    /// Without it only the items below it hear the keys.
    bool interactable = true;

    Ref<UiMenuItemGroup> ownerGroup;  // whose direct child it is
    Ref<UiMenuItemGroup> subGroup;    // on the same object, as the next two
    Ref<UiButtonItem> buttonItem;
    Ref<UiPageOwner> pageOwner;
    /// The buttons on the object's children, as they were when it woke up.
    std::vector<Ref<UiButtonItem>> childButtons;
    void CollectChildButtons();

    bool IsCurrent() const { return isCurrent; }
    bool IsChosen() const { return isChosen; }

    /// Makes it current, in all groups above, with the current item of its own group. Always true. `force`
    /// does it over again for one that is current already, though never twice in a frame.
    bool Select(bool force = false);
    /// The same for chosen and current.
    bool SelectWithNotify(bool force = false);
    /// Unmarks it; the one that stays its group's will be selected anew.
    void SetCurrentState(bool stays);
    void SetChosenState(bool stays);
    /// Changes the style of its button, at once.
    void SetStyle(bool alternate) const;
    /// When a selection last reached it. No other does in that frame, unless its button is reset first.
    std::optional<std::int64_t> handledInFrame;

    /// True when one of its bindings, or of those below, did something for the player.
    bool CheckInput(const PlayerInputState& player, bool asChosen) {
        return CheckBindings(player, asChosen, false);
    }
    /// The same for those alone that press their target.
    bool CheckInputDirect(const PlayerInputState& player, bool asChosen) {
        return CheckBindings(player, asChosen, true);
    }
    /// Presses the item as if a pointer did. Always true.
    bool PressFromBinding(InputButton button, UiBindingPressType type);
    void RecordBindingPress(InputButton button, UiBindingPressType type);

    void Awake() override;

    static void Describe(auto& v) {
        v.Field("bindings", &UiMenuItem::bindings);
        v.Field("keepHighlight", &UiMenuItem::keepHighlight);
    }

private:
    bool CheckBindings(const PlayerInputState& player, bool asChosen, bool directly);
    void Unselect();
    /// False when nothing changes.
    bool Mark(bool& mark, bool force);

    bool isCurrent = false, isChosen = false;
    bool reselectPending = false;
};

}  // namespace mirelane
