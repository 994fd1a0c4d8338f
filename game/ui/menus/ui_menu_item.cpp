/*
 * Spreads selection and key input through nested items and groups. Selecting an item marks it,
 * reports it to its owner group, tells its button and goes on to the current item of its subgroup.
 * Unmarking comes from the group, by SetCurrentState and SetChosenState, and goes down in the same
 * way. Key checks try the item's own links first, then the subgroup's chosen and current items. A
 * link that presses ends as an event reported to pageOwner, which Awake must have set.
 */
#include "game/ui/menus/ui_menu_item.h"

#include "engine/base/clock.h"
#include "engine/interface/selectable.h"
#include "game/input/input_manager.h"
#include "game/ui/menus/on_children.h"
#include "game/ui/menus/ui_menu_item_group.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {
namespace {

const Registered<UiMenuItem> registeredUiMenuItem;

struct MenuButton {
    InputButton button;
    std::string_view action;
};
/// In the order in which they are tried. The letters are those on the player's pad.
constexpr std::array<MenuButton, 18> menuButtons = {{
    {InputButton::Up, "Up"},
    {InputButton::Down, "Down"},
    {InputButton::Left, "Left"},
    {InputButton::Right, "Right"},
    {InputButton::LeftShoulder, "LeftShoulder"},
    {InputButton::LeftTrigger, "LeftTrigger"},
    {InputButton::LeftThumb, "LeftThumb"},
    {InputButton::RightShoulder, "RightShoulder"},
    {InputButton::RightTrigger, "RightTrigger"},
    {InputButton::RightThumb, "RightThumb"},
    {InputButton::South, "A"},
    {InputButton::East, "B"},
    {InputButton::West, "X"},
    {InputButton::North, "Y"},
    {InputButton::Start, "Start"},
    {InputButton::Select, "Select"},
    {InputButton::PageUp, "PageUp"},
    {InputButton::PageDown, "PageDown"},
}};

}  // namespace

UiMenuItem::UiMenuItem() { bindings.reserve(menuButtons.size()); }  // so that they stay where they are

std::string_view UiMenuItem::ActionOf(InputButton button) {
    const auto found = std::ranges::find(menuButtons, button, &MenuButton::button);
    if (found == menuButtons.end()) throw ArgumentError("a menu is not worked with this button");
    return found->action;
}

UiNavLink& UiMenuItem::Binding(InputButton button) {
    // Called for its throw: a button outside the table gets no link. With one link per button,
    // emplace_back stays within the reserved capacity and references handed out earlier remain
    // valid.
    ActionOf(button);
    const auto found = std::ranges::find(bindings, button, &UiNavLink::button);
    if (found != bindings.end()) return *found;
    UiNavLink& link = bindings.emplace_back();
    link.button = button;
    return link;
}

void UiMenuItem::ClearBindings() {
    for (UiNavLink& link : bindings) link.ClearTargets();
}

void UiMenuItem::Awake() {
    subGroup = GetComponent<UiMenuItemGroup>();
    buttonItem = GetComponent<UiButtonItem>();
    pageOwner = &gameObject->GetOrAddComponent<UiPageOwner>();
    gameObject->GetOrAddComponent<Selectable>();
    CollectChildButtons();
}

void UiMenuItem::CollectChildButtons() { childButtons = OnChildren<UiButtonItem>(*this); }

void UiMenuItem::SetStyle(bool alternate) const {
    if (buttonItem) buttonItem->SetStyle(alternate, true, false);
}

bool UiMenuItem::Mark(bool& mark, bool force) {
    if (!ownerGroup) EventSystem::Select(gameObject);
    // A pending reselect clears whichever mark was passed in, so SelectWithNotify gets through
    // after SetCurrentState(true) though isChosen still stood. If the frame check then refuses,
    // the mark stays cleared and a call in a later frame can succeed.
    if (std::exchange(reselectPending, false)) mark = false;
    if ((mark && !force) || handledInFrame == Clock::Frame()) return false;
    handledInFrame = Clock::Frame();
    return mark = true;
}

bool UiMenuItem::Select(bool force) {
    if (!Mark(isCurrent, force)) return true;
    if (ownerGroup) ownerGroup->SetCurrent(this);
    if (buttonItem && (subGroup || ownerGroup)) buttonItem->OnMenuSelect();
    // The child's report climbs to the owner group, finds this item already pending there and
    // ends.
    if (subGroup && subGroup->currentItem) subGroup->currentItem->Select();
    return true;
}

bool UiMenuItem::SelectWithNotify(bool force) {
    if (!Mark(isChosen, force)) return true;
    // Set directly: Mark has used up this frame, so Select would be refused.
    isCurrent = true;
    if (ownerGroup) ownerGroup->SetChosen(this);
    if (buttonItem && (subGroup || ownerGroup)) buttonItem->OnMenuChoose(true);
    if (subGroup && subGroup->currentItem) subGroup->currentItem->SelectWithNotify();
    return true;
}

bool UiMenuItem::CheckBindings(const PlayerInputState& player, bool asChosen, bool directly) {
    if (!IsRunning()) return false;
    // The table's order decides, not the order in which links were made: with Up and South pressed
    // together, Up's link goes first, and if it acts, South's isn't checked.
    if (interactable)
        for (const MenuButton& tried : menuButtons)
            for (std::size_t i = 0; i < bindings.size(); ++i)
                if (bindings[i].button == tried.button &&
                    bindings[i].Check(player, gameObject, asChosen, directly))
                    return true;
    if (!subGroup) return false;
    // Copied, as a link of the chosen item may change the group's items before the current one is
    // asked.
    const auto chosen = subGroup->chosenItem, current = subGroup->currentItem;
    return (chosen && chosen->CheckBindings(player, true, directly)) ||
           (current && current->CheckBindings(player, false, directly));
}

bool UiMenuItem::PressFromBinding(InputButton button, UiBindingPressType type) {
    // Recorded first, so that whatever hears the report can read from pageOwner which button and
    // press caused it; Press and Repeat both arrive as Submit.
    RecordBindingPress(button, type);
    switch (type) {
        case UiBindingPressType::None: break;
        case UiBindingPressType::Hold: pageOwner->Report(UiEventKind::PointerDown); break;
        case UiBindingPressType::Release: pageOwner->Report(UiEventKind::PointerUp); break;
        case UiBindingPressType::Press:
        case UiBindingPressType::Repeat: pageOwner->Report(UiEventKind::Submit); break;
    }
    return true;
}

void UiMenuItem::RecordBindingPress(InputButton button, UiBindingPressType type) {
    pageOwner->lastBindingButton = button;
    pageOwner->lastBindingPress = type;
}

void UiMenuItem::SetCurrentState(bool stays) {
    if (stays) {
        if (buttonItem) buttonItem->ClearState(false);
        if (subGroup) subGroup->RefreshAll();
    } else if (isCurrent) {
        Unselect();
    }
    reselectPending = stays;
    isCurrent = false;
}

void UiMenuItem::SetChosenState(bool stays) {
    if (stays) {
        if (buttonItem) buttonItem->ClearState(true);
        if (subGroup) subGroup->RefreshAllWithNotify();
    } else {
        if (isChosen && buttonItem) buttonItem->OnMenuChoose(false);
        if (isChosen && subGroup) subGroup->RefreshAllWithNotify();
        // Choosing also made the item current, so both marks have to go.
        if (isCurrent) Unselect();
    }
    reselectPending = stays;
    isCurrent = isChosen = false;
}

void UiMenuItem::Unselect() {
    if (buttonItem) buttonItem->OnMenuDeselect();
    // The group keeps its currentItem, so the next Select returns to the same item below.
    if (subGroup) subGroup->RefreshAll();
}

}  // namespace mirelane
