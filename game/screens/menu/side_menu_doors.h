#pragma once

#include "game/screens/menu/menu_hotkey_handler.h"
#include "game/screens/menu/side_menu_screen.h"

namespace mirelane {

/// Beside the side menu: what its further entries lead to, and how the keys go through them all.
class SideMenuDoors final : public Component {
public:
    void Save() { hotkeys->OpenWindow4(); }
    void Load() { hotkeys->OpenLoadWindow(); }
    void ShowLines();
    void OpenReading();

    void Start() override;
    void Update() override;
    static void Describe(Description& d);

private:
    Ref<SideMenuScreen> menu;
    Ref<MenuHotkeyHandler> hotkeys;  // goes with its story
};

}  // namespace mirelane
