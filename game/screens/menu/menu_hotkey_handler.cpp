#include "game/screens/menu/menu_hotkey_handler.h"

#include "engine/tasks/waits.h"
#include "game/core/advance_api.h"
#include "game/core/game_main.h"
#include "game/core/scene/scene_launcher.h"
#include "game/core/system_api.h"
#include "game/input/input_manager.h"
#include "game/platform/save_manager.h"
#include "game/screens/menu/confirm_window.h"

namespace mirelane {
namespace {

const Registered<MenuHotkeyHandler> registeredMenuHotkeyHandler;

enum Window { Menu = 1, Save = 4, Load = 5, Guarded = 12, Confirm = 13 };

/// A window that fills the screen comes out of the dark.
bool OpenCovered(Window window, WindowRegistry::Callback closed = {}) {
    if (!WindowManager::Open(window, std::move(closed))) return false;
    UiPageManager::FadeOut(-1);
    return true;
}

}  // namespace

void MenuHotkeyHandler::Describe(Description& d) {
    d.Field("guardedWindowButtons", &MenuHotkeyHandler::guardedWindowButtons);
    d.Field("returnButtons", &MenuHotkeyHandler::returnButtons);
    d.Field("skipButtons", &MenuHotkeyHandler::skipButtons);
    d.Field("guardName", &MenuHotkeyHandler::guardName);
}

void MenuHotkeyHandler::Awake() {
    if (CheckInstance()) AdvanceApi::SetExtraCheck(Bind(this, &MenuHotkeyHandler::CheckHotkeys));
}

bool MenuHotkeyHandler::CheckHotkeys() {
    const auto isPressed = [](const Buttons& buttons) {
        return std::ranges::any_of(buttons,
                                   [](auto button) { return InputManager::IsPressedButton(0, button); });
    };
    const bool guarded = isPressed(guardedWindowButtons), goesBack = isPressed(returnButtons);
    const bool skips = isPressed(skipButtons);
    if (!AdvanceApi::GetScriptOptionFirst()) {
        if (guarded || goesBack || skips) GameMain::GetSharedWindow();
        return false;
    }
    if (guarded) return OpenGuardedWindow();
    if (goesBack) return OpenConfirmWindow();
    if (skips) AdvanceApi::SetSkipRunning(!AdvanceApi::IsSkipRunning());
    return false;
}

// The windows.

bool MenuHotkeyHandler::OpenGuardedWindow() const {
    return (guardName.empty() || !Scene::Find(guardName)) && OpenCovered(Guarded);
}

bool MenuHotkeyHandler::OpenWindow4() {
    SaveApi::SetScreenMode(SaveManager::ScreenMode::Save);
    return OpenCovered(Save);
}

bool MenuHotkeyHandler::OpenLoadWindow(std::function<void()> chosen) {
    SaveApi::SetScreenMode(SaveManager::ScreenMode::Load);
    return OpenCovered(Load, [chosen = std::move(chosen)](GameObject&) {
        if (Story::saves && Story::saves->PendingLoadData()) chosen();
    });
}

bool MenuHotkeyHandler::OpenConfirmWindow() {
    return With<MenuHotkeyHandler>(false, [](MenuHotkeyHandler& handler) {
        const auto closed = Bind(&handler, &MenuHotkeyHandler::OnConfirmClosed);
        return static_cast<bool>(WindowManager::Open(Confirm, closed));
    });
}

// What becomes of the story.

/// By now the story has ended, and with it the handler.
void MenuHotkeyHandler::GoOnFromSave() {
    WindowManager::Close(Menu);
    SystemApi::RequestRestore(*Story::saves->PendingLoadData(), RestoreKind::Load, false);
    GameMain::SetPaused(false);
}

void MenuHotkeyHandler::OnConfirmClosed(GameObject& window) {
    if (RequireComponent<ConfirmWindow>(window.GetTransform())->IsConfirmed()) ReturnAsync();
}

Task<> MenuHotkeyHandler::ReturnAsync() {
    const auto story = RequireComponent<SceneLauncher>(*transform->Parent());
    story->itemGroup->GetOwnerPage()->SetInputAllowed(false);  // it rests until it has gone
    co_await NextFrame();  // the window that closes now lets the player use the menus again
    UiPageManager::FadeOut(-1);
    co_await Until([] { return !UiPageManager::IsBusy(); });
    WindowManager::Close(Menu);
    story->Finish();
}

}  // namespace mirelane
