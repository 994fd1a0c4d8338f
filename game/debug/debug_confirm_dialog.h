#pragma once

#include <functional>

#include "engine/text/text_label.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Asks a developer for yes or no, and goes once it is answered.
class DebugConfirmDialog final : public Component {
public:
    Ref<TextLabel> firstLabel, secondLabel, thirdLabel;

    /// Mode 0 asks whether to apply changes, 1 whether to drop them; any other asks what the prefab says.
    void Open(int mode, std::function<void(bool)> callback);
    void Close(bool answer);
    void OnConfirm() { Close(true); }
    void OnCancel() { Close(false); }

    void Update() override;
    static void Describe(Description& d);

private:
    std::function<void(bool)> answered;
    bool isOpen = false;
};

}  // namespace mirelane
