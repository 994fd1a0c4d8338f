#pragma once

#include <array>
#include <string>
#include <vector>

#include "game/ui/items/ui_layout_menu_item.h"

namespace mirelane {

/// Beside a toggle: the setting that it stands for, and how it looks before and after it was unlocked. A
/// locked one can be turned all the same.
class ToggleEntryItem final : public Component {
public:
    std::string key;
    /// Members of `UiWindowId`, or scenes of the lane: system variables, each of which unlocks it.
    std::vector<std::string> unlockNames;
    /// Locked and off, locked and on, unlocked and off, unlocked and on.
    std::array<Ref<Sprite>, 4> sprites;

    Ref<UiLayoutMenuItem> layoutItem;
    int index = -1;  // of its button
    bool unlocked = false;

    /// Turns the toggle on or off, and tells nobody.
    void SetState(bool on);

    void Awake() override;
    static void Describe(Description& d);
};

}  // namespace mirelane
