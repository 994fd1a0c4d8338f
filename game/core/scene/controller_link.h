#pragma once

#include "game/core/game_state_controller.h"
#include "game/ui/screen_base.h"
#include "game/ui/windows/window_manager.h"

namespace mirelane {

/// Base of the controller of the story's first menu window, which asks the player something.
class ControllerLinkView : public ScreenBase {
public:
    std::string question;  // the story gives it before the window is shown
};

/// The same for the second one, which works on the running story. That is paused until it has finished.
class ControllerLinkPanel : public ScreenBase {
public:
    std::string question;  // the story gives it before the window is shown
    Ref<GameStateController> gameState;

    /// Closes its window, and goes on to the next step.
    void Finish();

    void FindItemGroup() override;
    void OnDestroy() override;
};

/// The group of both windows. Of two controllers on its object it takes the view.
class ControllerLinkGroup final : public UiWindow {
public:
    Ref<ControllerLinkView> linkView;
    Ref<ControllerLinkPanel> panel;

    bool IsOpen() const override { return UiWindow::IsOpen() && controller && controller->busy; }

    void Initialise() override;
    void NotifyAllItems() override;
    void ResetAllItemStates() override;

private:
    Ref<ScreenBase> controller;  // whichever it is
};

}  // namespace mirelane
