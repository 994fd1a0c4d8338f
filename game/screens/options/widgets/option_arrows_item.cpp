/*
 * Turns events on a control's parts into steps of -1 or 1. A derived handler gives its event to
 * TakePart and the part to PressArrow, which steps or begins a hold; UpdateHold then repeats the
 * step from frame to frame. They share heldPart and holdState, whose pressed lasts from the
 * pointer going down to the end of the next UpdateHold.
 */
#include "game/screens/options/widgets/option_arrows_item.h"

#include "game/foundation/game_time.h"
#include "game/input/input_manager.h"

namespace mirelane {

void OptionArrowsItem::Awake() {
    holdState = {.repeatInterval = InputManager::GetRepeatInterval(),
                 .initialDelay = InputManager::GetRepeatDelay()};
}

void OptionArrowsItem::Highlight() {
    for (const auto& part : parts)
        if (part) part->OnMenuSelect();
}

void OptionArrowsItem::Unhighlight() {
    for (const auto& part : parts)
        if (part) part->OnMenuDeselect();
    heldPart = nullptr;  // it won't tell of its release now
}

Ref<UiButtonItem> OptionArrowsItem::TakePart(const UiItemEventRecord& event) {
    const auto part = std::ranges::find_if(parts, [&](const auto& one) { return IsFrom(event, one); });
    const bool isRelease = event.kind == UiEventKind::PointerUp;
    // This must come before heldPart is cleared, since its index gives the direction.
    if (isRelease && holdState.pressed) MoveByHeldPart();  // a tap that was over within one frame
    if (isRelease || part == parts.end()) heldPart = nullptr;
    return part == parts.end() ? nullptr : *part;
}

bool OptionArrowsItem::PressArrow(UiButtonItem& arrow, int direction, UiEventKind code) {
    if (code == UiEventKind::Submit) {
        Move(direction, arrow.pageOwner->lastBindingPress == UiBindingPressType::Press);
    } else if (code != UiEventKind::PointerDown) {
        return false;
    } else if (heldPart) {
        // A second press during a hold steps at once, and the hold stays with the first part.
        Move(direction, holdState.pressed);
    } else {
        holdState.pressed = true;
        heldPart = &arrow;
    }
    return true;
}

void OptionArrowsItem::UpdateHold() {
    holdState.held = heldPart && heldPart->hovered && heldPart->pressed;
    if (holdState.Update(GameTime::DeltaTime())) MoveByHeldPart();
    // Cleared only after the step, which hands it on as fresh.
    holdState.pressed = false;
}

void OptionArrowsItem::MoveByHeldPart() {
    // The slider holds its track and thumb here too, and those make no step.
    const int role = heldPart ? heldPart->index : -1;
    if (role == BackArrow || role == ForwardArrow) Move(role == BackArrow ? -1 : 1, holdState.pressed);
}

}  // namespace mirelane
