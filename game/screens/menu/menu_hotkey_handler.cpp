/*
 * Turns button presses into windows and skip mode while a story runs, and carries out the return
 * to another window. AdvanceApi calls CheckHotkeys through the check set in Awake, and the openers
 * report whether a window came up. A confirmed return runs as a task over several frames: the main
 * page stops taking input, the story is saved, the cover rises, and only then is the story closed
 * and the next window opened.
 */
#include "game/screens/menu/menu_hotkey_handler.h"

#include "engine/tasks/waits.h"
#include "game/audio/sound_api.h"
#include "game/core/advance_api.h"
#include "game/core/game_main.h"
#include "game/core/scene/ui_screen_d.h"
#include "game/core/system_api.h"
#include "game/input/input_manager.h"
#include "game/message/notice/message_window_service.h"
#include "game/platform/saves/save_manager.h"
#include "game/screens/common/menu_windows.h"
#include "game/screens/menu/confirm_window.h"
#include "game/screens/saves/thumbnail_list_screen.h"

namespace mirelane {
namespace {

const Registered<MenuHotkeyHandler> registeredMenuHotkeyHandler;

constexpr int returnSlot = 999;  // no list shows it; saving it keeps the system data too
constexpr float returnSaveSeconds = 1;

/// A window that fills the screen comes out of the dark.
bool OpenCovered(int window, WindowRegistry::Callback closed = {}) {
    // A window that doesn't open returns before the fade, so the screen is not darkened for
    // nothing.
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
    d.Field("returnWindow", &MenuHotkeyHandler::returnWindow);
    d.Method("OpenWindow4", &MenuHotkeyHandler::OpenWindow4);
    d.Method("OpenLoadWindow", &MenuHotkeyHandler::OpenLoadWindow);
    d.Method("OpenConfirmWindow", &MenuHotkeyHandler::OpenConfirmWindow);
}

void MenuHotkeyHandler::Awake() {
    if (CheckInstance()) AdvanceApi::SetExtraCheck(Bind(this, &MenuHotkeyHandler::CheckHotkeys));
}

bool MenuHotkeyHandler::CheckHotkeys() {
    const bool guarded = InputManager::IsAnyPressed(guardedWindowButtons);
    const bool goesBack = InputManager::IsAnyPressed(returnButtons);
    const bool skips = InputManager::IsAnyPressed(skipButtons);
    // With the option off, a press gets no further than this call: no window opens and skip mode
    // stays as it is.
    if (!AdvanceApi::GetScriptOptionFirst()) {
        if (guarded || goesBack || skips) GameMain::GetSharedWindow();
        return false;
    }
    // The order is a priority. When guarded and return buttons are pressed in the same frame, only
    // the guarded window is tried, even if it then stays closed. Toggling skip reports false, as
    // it opens no window.
    if (guarded) return OpenGuardedWindow();
    if (goesBack) return OpenConfirmWindow();
    if (skips) ToggleSkip();
    return false;
}

void MenuHotkeyHandler::ToggleSkip() { AdvanceApi::SetSkipRunning(!AdvanceApi::IsSkipRunning()); }

// The windows.

bool MenuHotkeyHandler::OpenGuardedWindow() const {
    // An empty guardName means that there is no guard, and the scene isn't searched.
    return (guardName.empty() || !Scene::Find(guardName)) && OpenCovered(WindowId::Handbook);
}

bool MenuHotkeyHandler::OpenWindow4() {
    SaveApi::SetScreenMode(SaveManager::ScreenMode::Save);
    return OpenCovered(WindowId::Save);
}

bool MenuHotkeyHandler::OpenLoadWindowFor(std::function<void()> chosen) {
    SaveApi::SetScreenMode(SaveManager::ScreenMode::Load);
    // `chosen` is moved into the callback, because the window closes long after this call has
    // returned. Closing it without a finished load calls nothing.
    return OpenCovered(WindowId::Load, [chosen = std::move(chosen)](GameObject& window) {
        if (RequireComponent<UiScreenF>(window.GetTransform())->controller->loadDone) chosen();
    });
}

bool MenuHotkeyHandler::OpenConfirmWindow() {
    // No cover here: SaveAndCover brings it up later, and only after a yes.
    return static_cast<bool>(
        WindowManager::Open(WindowId::Confirm, Bind(this, &MenuHotkeyHandler::OnConfirmClosed)));
}

// What becomes of the story.

/// Only when a save was loaded. By now the story has ended, and with it the handler.
void MenuHotkeyHandler::OnLoadClosed() {
    const Bytes* save = Story::saves ? Story::saves->PendingLoadData() : nullptr;
    if (!save) return;
    SystemApi::RequestRestore(*save, RestoreKind::Load, false);
    GameMain::SetPaused(false);
}

void MenuHotkeyHandler::OnConfirmClosed(GameObject& window) {
    if (RequireComponent<ConfirmWindow>(window.GetTransform())->IsConfirmed()) ReturnAsync();
}

Task<> MenuHotkeyHandler::ReturnAsync() {
    if (const auto screen = GameMain::GetMainScreen())
        screen->GetOwnerPage()->SetInputAllowed(false);  // the story rests until it has gone
    co_await SaveAndCover();
    // SaveAndCover has only started the fade. Leaving before it is over would let the player see
    // the story go.
    co_await Until([] { return !UiPageManager::IsBusy(); });
    LeaveStoryFor(returnWindow);
}

Task<> MenuHotkeyHandler::SaveAndCover() {
    // Before the cover comes: the save needs the story, and the word that it failed must be seen.
    const auto saving = MessageWindowService::ShowWithCallback(returnSlot, returnSaveSeconds);
    // The handle is captured by reference, which works because it lives in the coroutine's frame
    // for the whole wait.
    co_await Until([&] { return !saving; });
    UiPageManager::FadeOut(-1);
    // The sound gets the same time to die away as the cover takes to come up.
    SoundApi::StopAll(UiPageManager::GetFadeDuration());
}

void MenuHotkeyHandler::LeaveStoryFor(std::string_view window) {
    UiScreenD::CloseSilently();
    WindowRegistry::Open(window, menuSortOrder);
}

}  // namespace mirelane
