/*
 * Ties two menu windows to the screens that run in them: the group steps whichever controller it
 * found, and the panel pauses the game from its opening until Finish, or until it is destroyed
 * while still busy.
 */
#include "game/core/scene/controller_link.h"

#include "game/core/game_main.h"
#include "game/foundation/game_time.h"

namespace mirelane {

static const Registered<ControllerLinkGroup> registeredControllerLinkGroup;

void ControllerLinkPanel::FindItemGroup() {
    ScreenBase::FindItemGroup();
    if (!GameStateController::HasInstance()) {
        busy = false;  // or its window would stay for good
        throw StateError(ToText() + " is opened while no story runs");
    }
    gameState = GameStateController::Instance();
    GameMain::SetPaused(true);
}

void ControllerLinkPanel::Finish() {
    // The group's IsOpen reads this flag, so clearing it is what closes the window. It also keeps
    // OnDestroy from lifting the pause a second time.
    busy = false;
    GameMain::SetPaused(false);
    ++steps[0];
}

void ControllerLinkPanel::OnDestroy() {
    if (busy) GameMain::SetPaused(false);  // its window was closed over its head
}

void ControllerLinkGroup::Initialise() {
    UiWindow::Initialise();
    controller = linkView = GetComponent<ControllerLinkView>();
    if (!linkView) controller = panel = RequireComponent<ControllerLinkPanel>(*this);
}

void ControllerLinkGroup::NotifyAllItems() {
    UiWindow::NotifyAllItems();
    if (IsIdle() && IsOpen()) controller->Step(GameTime::FrameDeltaTime());
}

void ControllerLinkGroup::ResetAllItemStates() {
    UiWindow::ResetAllItemStates();
    if (controller) controller->Reset();
}

}  // namespace mirelane
