/*
 * Gives the input field on its object a character limit when it wakes, with negative limits raised
 * to 0.
 */
#include "game/ui/items/ui_text_entry_field.h"

#include <algorithm>

#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<UiTextEntryField> registeredUiTextEntryField;

void UiTextEntryField::Awake() {
    inputField = RequireComponent<InputField>(*this);
    inputField->characterLimit = std::max(characterLimit, 0);
}

}  // namespace mirelane
