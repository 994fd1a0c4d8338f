#include "game/screens/opening/window_launcher.h"

#include <string_view>

#include "engine/app/application.h"
#include "engine/tasks/waits.h"
#include "game/core/system_api.h"
#include "game/message/notice/notice_request.h"
#include "game/platform/system_manager.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/screens/common/menu_windows.h"

namespace mirelane {
namespace {

const Registered<WindowLauncher> registeredWindowLauncher;

constexpr std::string_view firstWindow = "boot";

}  // namespace

void WindowLauncher::OpenWindowAndRefreshTitle() {
    WindowRegistry::Open(firstWindow, menuSortOrder);
    SystemManager::SetWindowTitle(SystemManager::GetWindowTitle());
}

Task<> WindowLauncher::OpenWindowWhenReadyAsync() {
    co_await Until(&IsReadyToOpen);
    OpenOrGiveUp(firstWindow);
}

Task<> WindowLauncher::OpenOrGiveUp(std::string_view window) {
    const auto page = WindowRegistry::Open(window, menuSortOrder);
    co_await Until([&] { return !page || page->IsBuilt(); });
    if (page && !page->IsEmpty()) co_return;
    application.exitStatus = 1;
    const auto system = SystemManager::Instance();
    if (!system) co_return;
    co_await AskPlayer(*system, NoticeKind::Confirm, "error.content");
    system->SaveAndQuit();
}

bool WindowLauncher::IsReadyToOpen() { return !SystemApi::IsScenePending() && AssetBundleManager::IsReady(); }

Task<> WindowLauncher::Launch() {
    // The first window already speaks the player's language, which is kept with the system data.
    co_await Until([] { return With<SystemManager>(false, &SystemManager::started); });
    co_await OpenWindowWhenReadyAsync();
}

}  // namespace mirelane
