/*
 * Gives each place in the row of buttons a value and reports values instead of places. Pointer
 * events pass through PressButton, which may set a new place and raise valueChanged; only then may
 * valueConfirmed follow.
 */
#include "game/screens/options/widgets/option_choice_item.h"

namespace mirelane {

static const Registered<OptionChoiceItem> registeredOptionChoiceItem;

void OptionChoiceItem::Describe(Description& d) {
    OptionButtonsItem::Describe(d);
    d.Field("valueChanged", &OptionChoiceItem::valueChanged);
    d.Field("valueConfirmed", &OptionChoiceItem::valueConfirmed);
    d.Method("UpdateInput", &OptionChoiceItem::UpdateInput);
}

void OptionChoiceItem::Awake() {
    OptionButtonsItem::Awake();
    // Starts the list afresh, so values given before Awake are lost.
    values.clear();
    for (const auto& button : buttons) values.push_back(button->index);
}

void OptionChoiceItem::SetValues(std::vector<int> newValues) {
    values = std::move(newValues);
    // With three buttons, {0, 2, 5, 1} becomes {0, 2}: 5 and all after it go. The current place
    // isn't touched.
    values.erase(std::ranges::find_if(values, [this](int value) { return value >= Count(); }), values.end());
}

int OptionChoiceItem::IndexOfValue(int value) const {
    const auto found = std::ranges::find(values, value);
    return found == values.end() ? 0 : static_cast<int>(found - values.begin());
}

bool OptionChoiceItem::OnPress(const UiItemEventRecord& event) {
    const auto button = FindByObject(buttons, event.sender);
    if (button) PressButton(*button, event.kind);
    // This runs after PressButton, so it reports the newly set value.
    if (IsConfirm(event.kind) || (button && IsByConfirmButton(*button)))
        valueConfirmed.Invoke(At(values, current));
    return false;
}

}  // namespace mirelane
