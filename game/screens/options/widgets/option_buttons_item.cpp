/*
 * Keeps two places in a row of buttons: current, which is set and lit, and cursor, which pointers
 * and keys move. Confirming passes the cursor to Set, which lights the button, tells the derived
 * class through Notify and brings the cursor back to current.
 */
#include "game/screens/options/widgets/option_buttons_item.h"

#include "game/input/input_manager.h"

namespace mirelane {

void OptionButtonsItem::Awake() {
    group = RequireComponent<UiMenuItemGroup>(*this);
    Require(buttons, *this, "buttons");
}

void OptionButtonsItem::Set(int place, bool notify) {
    current = place;
    Refresh(notify);
}

// The cursor is read from current after Notify, so if a listener sets another place meanwhile, it
// ends up there.
void OptionButtonsItem::Refresh(bool notify) {
    LightCurrent();
    if (notify) Notify();
    cursor = current;
}

void OptionButtonsItem::LightCurrent() {
    const Ref<UiThemedButton> set = At(buttons, current);
    set->Select(true, true);
    for (const auto& button : buttons) {
        if (button == set) continue;
        button->Deselect(true, true);
        button->pendingEvent = UiEventKind::None;  // the submit that it took would light it up again
    }
    group->currentItem = set->menuItem;
}

void OptionButtonsItem::PressButton(UiThemedButton& button, UiEventKind code) {
    using enum UiEventKind;
    if (code == PointerExit || code == Deselect) return;  // the cursor doesn't follow whoever leaves
    // A confirm sets the cursor's place, not the button's index, so the cursor has to be there
    // beforehand. Select and the confirm button leave it alone, or it would jump to whichever
    // button the event came from.
    if (IsConfirm(code))
        Set(cursor, true);
    else if (code == PointerUp)
        LightCurrent();  // it lit up when it was pressed, and there may be no click to follow
    else if (code != Select && !IsByConfirmButton(button))
        cursor = button.index;
    ShowCursor();
    if (code != Drag) button.Press(PressCode::Selected);
}

bool OptionButtonsItem::IsByConfirmButton(const UiButtonItem& button) {
    return button.pageOwner->lastBindingButton == InputButton::South;
}

bool OptionButtonsItem::MoveCursorByKeys() {
    const auto isPressed = [](InputButton button) {
        return InputManager::IsPressed(0, UiMenuItem::ActionOf(button));
    };
    // Left wins when both went down.
    const int direction = isPressed(InputButton::Left) ? -1 : isPressed(InputButton::Right) ? 1 : 0;
    if (direction == 0) return false;
    // With three buttons, Left from place 0 gives -1, which wraps to 2.
    cursor = WrapIndex(cursor + direction, Count());
    AnswerKeys();
    return true;
}

void OptionButtonsItem::AnswerKeys() {
    ShowCursor();
    buttons.front()->Press(PressCode::Selected);
}

void OptionButtonsItem::ShowCursor() const {
    // Markers are matched by position, so they must be in the order of the buttons.
    for (int place = 0; const auto& marker : markers) marker->SetActive(place++ == cursor);
}

void OptionButtonsItem::Unhighlight() {
    for (const auto& marker : markers) marker->SetActive(false);
    // A move that was never confirmed is forgotten here.
    cursor = current;
}

}  // namespace mirelane
