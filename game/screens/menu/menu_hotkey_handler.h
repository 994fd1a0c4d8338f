#pragma once

#include "engine/tasks/task.h"
#include "game/core/advance_controller.h"

namespace mirelane {

/// Leads from the running story to the windows around it, and back to the title. Stands beside the
/// AdvanceController, which lets it look at the buttons once a frame; the story's menu calls its openers.
class MenuHotkeyHandler final : public SingletonBehaviour<MenuHotkeyHandler> {
public:
    using Buttons = AdvanceController::Buttons;

    Buttons guardedWindowButtons{InputButton::QuickMenu};
    Buttons returnButtons{InputButton::Title};
    Buttons skipButtons{InputButton::SkipMode};
    /// While there is an object with this name, the window of the first ones stays closed.
    std::string guardName;

    // Each is false when its window is open already, or there is none.

    /// To save.
    static bool OpenWindow4();
    /// `chosen` is called when a save was read; it waits in the save manager.
    static bool OpenLoadWindow(std::function<void()> chosen = &GoOnFromSave);
    /// Back to the title?
    static bool OpenConfirmWindow();

    /// True when it opened a window.
    bool CheckHotkeys();

    void Awake() override;
    static void Describe(Description& d);

private:
    bool OpenGuardedWindow() const;
    static void GoOnFromSave();
    void OnConfirmClosed(GameObject& window);
    Task<> ReturnAsync();
};

}  // namespace mirelane
