#pragma once

#include <array>
#include <string>

#include "game/ui/items/ui_layout_menu_item.h"

namespace mirelane {

/// Beside a toggle: the setting that it stands for, and how it looks before and after it was unlocked. A
/// locked one can be turned all the same.
class ToggleEntryItem final : public Component {
public:
    std::string key;
    /// A member of `UiWindowId`: the system variable that unlocks it.
    std::string unlockName;
    /// Locked and off, locked and on, unlocked and off, unlocked and on.
    std::array<Ref<Sprite>, 4> sprites;

    Ref<UiLayoutMenuItem> layoutItem;
    int index = -1;  // of that
    bool unlocked = false;

    /// Tells nobody.
    void SetState(bool on);

    void Awake() override;
    static void Describe(Description& d);
};

}  // namespace mirelane
