#pragma once

#include "engine/text/text_label.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Beside a label: has it say one of the texts that windows know by name, in the player's language.
class TextByKey final : public Component {
public:
    std::string key;

    void OnEnable() override;
    static void Describe(auto& v) { v.Field("key", &TextByKey::key); }
};

}  // namespace mirelane
