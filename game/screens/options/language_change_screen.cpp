/*
 * Changes the language in the time between two windows: the one that asked for it has to close,
 * and a new one takes its place. HandOver passes the mode, the language and the unsaved settings
 * to Begin; Tick then waits for the caller to close, applies the language and reopens the start
 * menu, the story or the first-run notice, depending on the mode. Reopen holds the new page until
 * it is built, and its controller then gets the settings. Last come the timed messages, each once
 * a certain window is open.
 */
#include "game/screens/options/language_change_screen.h"

#include "engine/base/log.h"
#include "engine/tasks/waits.h"
#include "game/audio/sound_api.h"
#include "game/core/game_main.h"
#include "game/core/scene/movie_task.h"
#include "game/core/scene/ui_screen_d.h"
#include "game/core/system_api.h"
#include "game/message/notice/message_window_service.h"
#include "game/message/notice/ui_screen_g.h"
#include "game/platform/saves/save_manager.h"
#include "game/platform/saves/save_thumbnail_service.h"
#include "game/platform/system_manager.h"
#include "game/screens/common/menu_windows.h"
#include "game/screens/days/lane_windows.h"
#include "game/screens/options/notice_screen.h"
#include "game/screens/start_menu/start_menu_screen.h"

namespace mirelane {
namespace {

const Registered<LanguageChangeScreen> registeredLanguageChangeScreen;
const Registered<UiScreenH> registeredUiScreenH;

/// For the log.
std::string WhatIsOn(const Ref<UiPage>& page) {
    return page && !page->IsEmpty() ? "a " + std::string(page->content->ClassName()) : "nothing";
}

}  // namespace

Task<> UiScreenH::WaitForData() {
    co_await Until([this] { return HasData(); });
}

void LanguageChangeScreen::Begin(LanguageChangeMode from, std::int32_t language,
                                 std::shared_ptr<ParameterStore> settings) {
    mode = from;
    languageValue = language;
    data = std::move(settings);
}

// True means that there is nothing left to hand over: there is no page, the settings have gone to
// a UiScreenH, or the page shows a UiScreenG, which gets none. The settings are moved only in the
// second case.
bool LanguageChangeScreen::HandOver(const Ref<UiPage>& page, LanguageChangeMode from, std::int32_t language,
                                    std::shared_ptr<ParameterStore> settings) {
    if (!page) return true;
    const auto window = page->content.As<UiScreenH>();
    if (window) window->controller->Begin(from, language, std::move(settings));
    return window || page->content.As<UiScreenG>();
}

// A page without content is still on its way and isn't a failure, so the answer is false and it
// can be asked again. A missing page, or one with content of another class, is logged and closed.
bool LanguageChangeScreen::DismissFailed(const Ref<UiPage>& page, const Component& asker) {
    if (page && (!page->content || page->content.As<UiScreenH>())) return false;
    Log::Error("the window that changes the language has opened as " + WhatIsOn(page), &asker);
    WindowRegistry::ClosePageWindow(page);
    return true;
}

void LanguageChangeScreen::Tick(float) {
    using enum LanguageChangeStep;
    switch (Current<LanguageChangeStep>()) {
        case Wait: WaitForCaller(); break;
        case ReopenMenu: ReopenMenuStep(); break;
        case RestoreGame: RestoreGameStep(); break;
        case ReopenNotice: ReopenNoticeStep(); break;
        // The start menu and the story both come through here. The first-run notice goes straight
        // to the second announcement.
        case FirstAnnouncement: AnnounceOnceOpen("UiScreenC", SecondAnnouncement); break;
        case SecondAnnouncement: AnnounceOnceOpen(afterFirstRun, End); break;
        case End: break;
    }
}

// Asks anew each frame whether the caller is still open, and changes nothing before it has closed.
// Any mode other than StartMenu and FirstRun counts as a change from within the story.
void LanguageChangeScreen::WaitForCaller() {
    const auto changeOnceClosed = [this](std::string_view caller, LanguageChangeStep next) {
        if (!WindowRegistry::FindOpen(caller)) ApplyLanguage(next);
    };
    switch (mode) {
        case LanguageChangeMode::StartMenu:
            return changeOnceClosed("UiScreenE", LanguageChangeStep::ReopenMenu);
        case LanguageChangeMode::FirstRun:
            return changeOnceClosed("NoticeItemGroup", LanguageChangeStep::ReopenNotice);
        default: return changeOnceClosed("UiScreenD", LanguageChangeStep::RestoreGame);
    }
}

void LanguageChangeScreen::ApplyLanguage(LanguageChangeStep next) {
    // Has to be read before the language is set, for afterwards the code would be the new one. The
    // three calls that follow need the one being left.
    const std::vector<std::string> left{SystemManager::GetLanguageCode()};
    SystemManager::SetLanguageIndex(languageValue);
    MovieTask::UnloadInto(left);
    ResourceManager::DropVariantHandles(left, false);
    SaveThumbnailService::Reload(left);
    GoTo(next);
}

// Called every frame by the three reopening steps, and returns an empty controller until the
// window is ready. It first waits for the thumbnails that ApplyLanguage reloads, then opens the
// page once and keeps it in openedPage. If open returns nothing, the next frame tries again.
template <class Group, class Open>
auto LanguageChangeScreen::Reopen(Open open) -> decltype(Group::controller) {
    if (!openedPage) {
        if (!With<SaveThumbnailService>(false, &SaveThumbnailService::IsLoaded)) return {};
        openedPage = open();
        if (openedPage) openedPage->hold = true;
        return {};
    }
    if (!openedPage->IsBuilt()) return {};
    const auto window = openedPage->content.As<Group>();
    if (!window) {
        if (Entering()) Log::Error("the window to come back to has opened as " + WhatIsOn(openedPage), this);
        return {};
    }
    // The page is let go only when it holds the expected class. The calling step then gives the
    // controller its settings in the same Tick.
    openedPage->hold = false;
    return window->controller;
}

void LanguageChangeScreen::ReopenMenuStep() {
    const auto menu = Reopen<UiScreenE>([] { return WindowRegistry::Open(startMenuWindow, menuSortOrder); });
    if (!menu) return;
    menu->ResumeIntoEntryFour(data);
    SystemManager::SetWindowTitle(SystemManager::GetWindowTitle());
    GoTo(LanguageChangeStep::FirstAnnouncement);
}

void LanguageChangeScreen::RestoreGameStep() {
    const auto story = Reopen<UiScreenD>([] {
        const auto page = SystemApi::OpenWindowAsync("", "", LaneWindows::AfterScene(LaneWindows::hub));
        // Without a page nothing is loaded yet, and Reopen calls this again. With one, replay is
        // switched off before the load that it is meant to affect.
        if (!page) return page;
        SoundApi::SetReplayOnRestore(false);
        SaveApi::LoadFromMemoryA();  // where the menu of the story has left it
        return page;
    });
    if (!story) return;
    story->TakeSettings(data);
    GameMain::UpdateWindowTitle(std::nullopt);
    GoTo(LanguageChangeStep::FirstAnnouncement);
}

void LanguageChangeScreen::ReopenNoticeStep() {
    const auto notice =
        Reopen<NoticeItemGroup>([] { return WindowRegistry::Open("first-language", menuSortOrder); });
    if (!notice) return;
    notice->SetStore(data);
    SystemManager::SetWindowTitle(SystemManager::GetWindowTitle());
    GoTo(LanguageChangeStep::SecondAnnouncement);
}

void LanguageChangeScreen::AnnounceOnceOpen(std::string_view groupClass, LanguageChangeStep next) {
    if (!WindowRegistry::FindOpen(groupClass)) return;
    MessageWindowService::ShowTimed(1);
    // The first place where busy is cleared: until the awaited window is open, the screen holds on
    // to it.
    busy = false;
    GoTo(next);
}

}  // namespace mirelane
