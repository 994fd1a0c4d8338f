#include "game/screens/opening/window_launcher.h"

#include <string_view>
#include <utility>

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/tasks/waits.h"
#include "game/core/system_api.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/message/notice/notice_request.h"
#include "game/platform/saves/save_thumbnail_service.h"
#include "game/platform/saves/system_data_saver.h"
#include "game/platform/system_manager.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/screens/common/menu_windows.h"
#include "game/screens/options/language_change_screen.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {
namespace {

const Registered<WindowLauncher> registeredWindowLauncher;

constexpr std::string_view firstWindow = "boot";

bool HasStarted() { return With<SystemManager>(false, &SystemManager::started); }

bool HasWindowToReturnTo() {
    constexpr int storySortOrder = 4;
    for (const int sortOrder : {storySortOrder, menuSortOrder})
        for (const auto& page : UiPageManager::GetPagesWithSortOrder(sortOrder))
            if (page->State() == UiPageState::Open && !page->IsEmpty()) return true;
    return false;
}

}  // namespace

void WindowLauncher::OpenWindowAndRefreshTitle() {
    WindowRegistry::Open(firstWindow, menuSortOrder);
    SystemManager::SetWindowTitle(SystemManager::GetWindowTitle());
}

Task<> WindowLauncher::OpenWindowWhenReadyAsync() {
    co_await Until(&IsReadyToOpen);
    OpenOrGiveUp(firstWindow);
}

void WindowLauncher::OpenOrGiveUp(std::string_view window) {
    if (!WindowRegistry::Open(window, menuSortOrder)) WindowRegistry::TellOfFailure(menuSortOrder);
}

Task<> WindowLauncher::TellOfFailure(int sortOrder) {
    // What lies above is decoration, or a notice that would need another to tell of it.
    if (sortOrder > LanguageChangeScreen::sortOrder || tellsOfFailure) co_return;
    const ScopedValue telling(tellsOfFailure, true);
    co_await AskPlayer(*this, NoticeKind::Confirm, "error.content");
    co_await Until([] { return !WindowRegistry::IsWindowComing(); });
    if (HasWindowToReturnTo()) co_return;
    application.exitStatus = 1;
    With<SystemManager>(&SystemManager::SaveAndQuit);
}

/// To the game that is already open. This one saves nothing.
Task<> WindowLauncher::GiveWay() {
    SystemManager::Instance()->started = false;
    application.exitStatus = 1;
    Log::Warning("the game is already open, and this one gives way to it");
    co_await TellAtStart("error.second-window");
    application.Quit();
}

/// Nothing takes the place of their file until the player has agreed, and by then it may be readable.
Task<> WindowLauncher::TellOfLostSettings() {
    SystemManager::Instance()->started = false;
    co_await TellAtStart("error.settings");
    const std::string language = SystemManager::GetLanguageCode();
    SystemDataSaver::Load();
    SaveThumbnailService::Reload({language});  // which starts the game once more, perhaps in another one
    co_await Until(&HasStarted);
}

/// The first window would have taken the cover away.
Task<> WindowLauncher::TellAtStart(std::string textKey) {
    UiPageManager::FadeIn(0);
    co_await AskPlayer(*this, NoticeKind::Confirm, std::move(textKey));
    UiPageManager::FadeOut(0);
}

void WindowLauncher::Start() {
    With<WindowRegistry>([this](WindowRegistry& registry) {
        registry.failedCallback = Bind(this, &WindowLauncher::TellOfFailure);
    });
    Launch();
}

bool WindowLauncher::IsReadyToOpen() { return !SystemApi::IsScenePending() && AssetBundleManager::IsReady(); }

Task<> WindowLauncher::Launch() {
    // The first window already speaks the player's language, which is kept with the system data.
    co_await Until(&HasStarted);
    if (PlatformSaveData::IsTaken()) co_return co_await GiveWay();
    if (SystemDataSaver::WhatWasFound() == SystemDataSaver::Found::Unreadable) co_await TellOfLostSettings();
    co_await OpenWindowWhenReadyAsync();
}

}  // namespace mirelane
