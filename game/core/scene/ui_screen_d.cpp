/*
 * Joins the group of the system screen to its hook. Initialise registers the controller, through
 * which CloseSilently later finds the screen, and closing and the cursor's gestures go to it as
 * well.
 */
#include "game/core/scene/ui_screen_d.h"

#include "game/core/game_main.h"
#include "game/core/system_api.h"

namespace mirelane {

static const Registered<UiScreenD> registeredUiScreenD;

Ref<IUiMenuHook> UiScreenD::HookOf(GameObject& window) {
    const auto screen = RequireComponent<UiScreenD>(window.GetTransform());
    return Require(screen->controller, *screen, "hook");
}

void UiScreenD::CloseSilently() {
    const auto hook = SystemApi::GetScreenComponent();
    if (!hook) return;
    hook->RequestClose();
    // With its callback gone, a launcher isn't told of the close and so doesn't open the screen
    // again.
    if (const auto group = hook->GetRoot()->GetComponent<UiItemGroup>()) group->closedCallback = nullptr;
}

void UiScreenD::Initialise() {
    ControllerGroup::Initialise();
    // Never taken back: they end with their objects, and by then the next screen may have registered.
    SystemApi::RegisterScreenComponent(controller);
    GameMain::RegisterMainScreen(this);
}

void UiScreenD::RequestClose() {
    if (controller)
        controller->RequestClose();
    else
        ControllerGroup::RequestClose();
}

bool UiScreenD::HandleEvent(const UiItemEventRecord& event) {
    const bool isGesture = event.kind == UiEventKind::Hold || event.kind == UiEventKind::Swipe;
    // Holds and swipes from other items take the group's usual path.
    return isGesture && IsCursor(event.sender) ? controller->OnGesture(event)
                                               : ControllerGroup::HandleEvent(event);
}

}  // namespace mirelane
