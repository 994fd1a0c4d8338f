/*
 * Works an off/on pair by pointer and by keys. Pointer events go through PressButton, while
 * UpdateInput polls the keys; both end in Set, which tells the listeners.
 */
#include "game/screens/options/widgets/option_selector_item.h"

#include "game/input/input_manager.h"

namespace mirelane {

static const Registered<OptionSelectorItem> registeredOptionSelectorItem;

void OptionSelectorItem::Describe(Description& d) {
    OptionButtonsItem::Describe(d);
    d.Field("changed", &OptionSelectorItem::changed);
    d.Method("UpdateInput", &OptionSelectorItem::UpdateInput);
}

bool OptionSelectorItem::OnPress(const UiItemEventRecord& event) {
    if (const auto button = FindByObject(buttons, event.sender)) PressButton(*button, event.kind);
    return false;
}

void OptionSelectorItem::UpdateInput() {
    // A move takes the whole call, so a confirm in the same frame doesn't set the place just
    // reached.
    if (MoveCursorByKeys() || !InputManager::IsPressed(0, UiMenuItem::ActionOf(InputButton::South))) return;
    SetValueAndNotify(cursor);
    AnswerKeys();
}

}  // namespace mirelane
