#pragma once

#include "engine/interface/input_field.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Limits what the player types into the input field on its object.
class UiTextEntryField final : public Component {
public:
    int characterLimit = 10;

    const std::string& GetText() const { return inputField->Text(); }
    void SetText(std::string_view text) { inputField->SetText(text); }

    void Awake() override;

    static void Describe(auto& v) { v.Field("characterLimit", &UiTextEntryField::characterLimit); }

private:
    Ref<InputField> inputField;
};

}  // namespace mirelane
