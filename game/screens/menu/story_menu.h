#pragma once

#include "game/core/game_state_controller.h"
#include "game/message/text/text_label_view.h"
#include "game/screens/menu/menu_hotkey_handler.h"
#include "game/screens/wired_screen.h"
#include "game/ui/controller_group.h"
#include "game/ui/menus/ui_menu_item_group.h"
#include "game/ui/window_manager.h"

namespace mirelane {

/// The menu over the running story, which rests meanwhile.
class StoryMenu final : public WiredScreen, public IMenuWindowView {
public:
    // Set by the prefab.

    Ref<TextLabelView> label;
    Ref<UiMenuItemGroup> entries;
    Ref<UiButtonItem> saveEntry;

    void SetLabel(const std::string& text) override { label->SetText(text); }

    // What its entries do.

    void GoOn();
    void Save();
    void Load();
    void ShowLines();
    void ReturnToTitle();

    void Awake() override;
    void Start() override;
    void Step(float deltaTime) override;
    static void Describe(Description& d);

private:
    Task<> Close();

    Ref<MenuHotkeyHandler> hotkeys;  // goes with its story, and then the menu does too
};

class StoryMenuGroup final : public ControllerGroup<StoryMenu, UiWindow> {};

}  // namespace mirelane
