/*
 * Keeps the system screen running in a loop by way of one flag that all launchers share.
 * BindCanvas raises it, NotifyAllItems acts on it once the thumbnail service has loaded, and the
 * closed callback raises it again for the next NotifyAllItems.
 */
#include "game/core/scene/ui_launcher_group.h"

#include "game/core/game_main.h"
#include "game/core/scene/ui_screen_d.h"
#include "game/core/system_api.h"
#include "game/platform/saves/save_manager.h"
#include "game/platform/saves/save_thumbnail_service.h"

namespace mirelane {

static const Registered<UiLauncherGroup> registeredUiLauncherGroup;

void UiLauncherGroup::Describe(Description& d) {
    UiItemGroup::Describe(d);
    d.Field("startName", &UiLauncherGroup::startName);
}

void UiLauncherGroup::Initialise() {
    UiItemGroup::Initialise();
    GameMain::RegisterMainScreen(this);
}

void UiLauncherGroup::BindCanvas() {
    UiItemGroup::BindCanvas();
    pendingOpen = true;
}

void UiLauncherGroup::NotifyAllItems() {
    UiItemGroup::NotifyAllItems();
    if (!pendingOpen || !SaveThumbnailService::HasInstance() || !SaveThumbnailService::Instance()->IsLoaded())
        return;
    // Lowered before the screen is asked for, so later calls don't open a second one.
    pendingOpen = false;
    SystemApi::OpenWindowAsync(startName, "", &OnScreenClosed);
    SaveApi::ResetPending();
    if (VariableTable* variables = SystemApi::GetVariableTable()) variables->ResetAll();
}

void UiLauncherGroup::OnScreenClosed(GameObject& window) {
    if (UiScreenD::HookOf(window)) pendingOpen = true;
}

}  // namespace mirelane
