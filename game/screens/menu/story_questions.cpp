/*
 * Holds two flows that ask the player something and, on a yes, cover the screen and take the story
 * to another point. One releases the scene and takes the last record; the other runs the script
 * until it is idle and then restores the recorded state. FadeToBlack switches menu input off, so
 * each flow has to switch it on again.
 */
#include "game/screens/menu/story_questions.h"

#include "engine/tasks/waits.h"
#include "game/actors/indexed_object_registry.h"
#include "game/audio/sound_api.h"
#include "game/core/game_main.h"
#include "game/core/system_api.h"
#include "game/message/history/entry_store.h"
#include "game/message/notice/notice_request.h"

namespace mirelane {
namespace {

const Registered<SceneExitFlow> registeredSceneExitFlow;
const Registered<RecordRestoreFlow> registeredRecordRestoreFlow;

void FadeToBlack() {
    SoundApi::SilenceAll(UiPageManager::GetFadeDuration());
    UiPageManager::SetFadeColour(Color::Black());
    UiPageManager::FadeOut(-1);
    UiPageManager::SetMenuInputEnabled(false);
}

bool HasFaded() { return !UiPageManager::IsBusy(); }

void BringBackMessageWindow() {
    if (IStoryLine* line = Story::CurrentLine(); line && !line->IsSlidIn()) line->SlideIn(0);
}

}  // namespace

void SceneExitFlow::FindItemGroup() {
    ControllerLinkView::FindItemGroup();
    GameMain::SetPaused(true);
}

void SceneExitFlow::OnDestroy() {
    // Run clears `busy` at its end, so if it is still set, the pause from FindItemGroup is too.
    if (busy) GameMain::SetPaused(false);  // its window was closed over its head
}

Task<> SceneExitFlow::Run() {
    // Without a ready store the question is a mere notice, and no answer to it counts as a yes.
    const NoticeKind kind = EntryStore::IsReady() ? NoticeKind::Choose : NoticeKind::Confirm;
    const auto answer = co_await AskPlayerInWords(*this, kind, question);
    const bool confirmed = EntryStore::IsReady() && answer == NoticeRequest::yes;
    if (confirmed) FadeToBlack();
    co_await Until(HasFaded);
    BringBackMessageWindow();
    if (confirmed) {
        SystemApi::ReleaseScene(false, false);
        itemGroup->fadeInAfterClose = false;  // a scene that begins anew appears by itself
        EntryStore::TakeLastRecord();
    }
    co_await NextFrame();
    UiPageManager::SetMenuInputEnabled(true);
    GameMain::SetPaused(false);
    busy = false;
}

Task<> RecordRestoreFlow::Run() {
    const auto answer = co_await AskPlayerInWords(*this, NoticeKind::Choose, question);
    if (answer == NoticeRequest::yes) co_await RunAhead();
    Finish();
}

Task<> RecordRestoreFlow::RunAhead() {
    FadeToBlack();
    co_await Until(HasFaded);
    // The condition does the work itself: at each look it brings the message window back if needed
    // and runs the script on, until that reports idle.
    co_await Until([this] {
        BringBackMessageWindow();
        return gameState->RunScriptUntilIdle();
    });
    EntryStore::RestoreState();
    GameMain::SetPaused(false);

    // The cover stays until the restore is over, so that nobody sees a scene half put together.
    co_await Until([] { return !EntryStore::IsRestoring() && IndexedObjectRegistry::IsActive(-1); });
    IndexedObjectRegistry::Reveal(-1);
    if (!SystemApi::IsCustomFadeColor()) UiPageManager::FadeIn(-1);
    UiPageManager::SetMenuInputEnabled(true);
    restored = true;
}

}  // namespace mirelane
