#pragma once

#include "engine/tasks/task.h"
#include "game/core/advance_controller.h"

namespace mirelane {

/// Leads from the running story to the windows around it, and back to the title. Stands beside the
/// AdvanceController, which lets it look at the buttons once a frame; prefabs wire its openers.
class MenuHotkeyHandler final : public SingletonBehaviour<MenuHotkeyHandler> {
public:
    using Buttons = AdvanceController::Buttons;

    Buttons guardedWindowButtons{InputButton::QuickMenu};
    Buttons returnButtons{InputButton::Title};
    Buttons skipButtons{InputButton::SkipMode};
    /// Nothing answers to these yet.
    Buttons spareButtonsA{InputButton::Save}, spareButtonsB{InputButton::Load},
        spareButtonsC{InputButton::Settings};
    /// While there is an object with this name, the window of the first ones stays closed.
    std::string guardName;
    /// The window that a return leads to.
    std::string returnWindow = "start-menu";

    // Each is false when its window is open already, or there is none.

    /// Opens the window in which the player saves.
    bool OpenWindow4();
    /// Opens the window in which the player loads; the story goes on from there.
    bool OpenLoadWindow() { return OpenLoadWindowFor(&OnLoadClosed); }
    /// `chosen` is called when a save was loaded; it waits in the save manager.
    static bool OpenLoadWindowFor(std::function<void()> chosen);
    /// Opens the question whether to go back to the title.
    bool OpenConfirmWindow();
    bool OpenGuardedWindow() const;

    static void ToggleSkip();

    // The two halves of a return, between which the cover has to come up.
    static Task<> SaveAndCover();
    static void LeaveStoryFor(std::string_view window);

    /// True when it opened a window.
    bool CheckHotkeys();

    void Awake() override;
    static void Describe(Description& d);

private:
    static void OnLoadClosed();
    void OnConfirmClosed(GameObject& window);
    Task<> ReturnAsync();
};

}  // namespace mirelane
