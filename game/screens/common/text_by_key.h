#pragma once

#include "engine/text/text_label.h"
#include "game/foundation/prelude.h"
#include "game/input/button_hints.h"

namespace mirelane {

/// Beside a label: has it say one of the texts that windows know by name, in the player's language and with
/// the buttons of what he plays on, also when these change.
class TextByKey final : public Component {
public:
    std::string key;

    /// Another text, at once.
    void SetKey(std::string newKey);

    void OnEnable() override { Show(); }
    void Update() override;
    static void Describe(auto& v) { v.Field("key", &TextByKey::key); }

private:
    void Show();

    int shownChange = 0;  // of the game's texts
    bool namesButtons = false, shownForPad = false;
    ButtonHints buttons;
};

}  // namespace mirelane
