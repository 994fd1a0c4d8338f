/*
 * Plays one story from request to end as a state machine that Step drives. Item events only note
 * gestures; StepRun takes them up in the next frame and hands at most one on to the story. A
 * pending save found in StepRequest turns the launch into a restore, and a hook argument makes
 * StepStart open a window instead of fading in. The end of the story and a failure both pass
 * through EndStory to Finish, which releases the scene.
 */
#include "game/core/scene/scene_launcher.h"

#include "engine/input/input.h"
#include "engine/interface/event_system.h"
#include "engine/tasks/waits.h"
#include "game/core/advance_api.h"
#include "game/core/game_api.h"
#include "game/core/game_main.h"
#include "game/core/scene/scene_curtain.h"
#include "game/core/story/scene_geometry_helper.h"
#include "game/core/system_api.h"
#include "game/input/ui_item_event_relay.h"
#include "game/message/notice/notice_request.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/ui/windows/window_manager.h"

namespace mirelane {
namespace {

const Registered<SceneLauncher> registeredSceneLauncher;

/// In degrees, from -180 to 180.
bool PointsLeft(float angle) { return std::abs(angle) > 160; }
bool PointsRight(float angle) { return std::abs(angle) < 20; }
// Down is -90, so -100 passes and -60 does not. No angle passes two of these three tests, so one
// swipe can't ask for two things.
bool PointsDown(float angle) { return angle > -110 && angle < -70; }

// A list that is too short or has an empty entry matches nothing, not even a null object.
bool Is(const std::vector<Ref<GameObject>>& targets, std::size_t index, const Ref<GameObject>& object) {
    return index < targets.size() && targets[index] && targets[index] == object;
}

}  // namespace

void SceneLauncher::Describe(Description& d) {
    d.Field("recordName", &SceneLauncher::recordName);
    d.Field("entryName", &SceneLauncher::entryName);
    d.Field("dragTargets", &SceneLauncher::dragTargets);
    d.Field("enterTargets", &SceneLauncher::enterTargets);
    d.Field("enterMode", &SceneLauncher::enterMode);
    d.Field("targetSwipeDistance", &SceneLauncher::targetSwipeDistance);
    d.Field("screenSwipeDistance", &SceneLauncher::screenSwipeDistance);
    d.Field("fadesAtEnd", &SceneLauncher::fadesAtEnd);
    d.Method("Finish", &SceneLauncher::Finish);
    d.Method("HideTargets", &SceneLauncher::HideTargets);
}

void SceneLauncher::SetRecord(std::string record, std::string entry) {
    recordName = std::move(record);
    entryName = std::move(entry);
}
void SceneLauncher::SetHookArgument(std::shared_ptr<ParameterStore> settings) {
    hookArgument = std::move(settings);
}
void SceneLauncher::HideTargets() {
    for (const auto& target : dragTargets) target->SetActive(false);
}

void SceneLauncher::Step(float deltaTime) {
    const bool isPlaying = state != State::Requesting && state != State::Done;
    // This sets the state to Done before it first waits, so the switch below does nothing more and
    // the failure is reported once.
    if (isPlaying && SystemApi::HasSceneFailed()) ReportFailure();
    switch (state) {
        case State::Requesting: StepRequest(); break;
        case State::Building: StepBuild(); break;
        case State::Starting: StepStart(); break;
        case State::Running: StepRun(deltaTime); break;
        case State::Done: break;
    }
}

void SceneLauncher::StepRequest() {
    // Nothing is lost by returning here: the state stays Requesting, and the next frame tries
    // again.
    if (!itemGroup || SystemApi::IsScenePending() || !AssetBundleManager::IsReady()) return;
    const Bytes* save = Story::saves ? Story::saves->PendingLoadData() : nullptr;
    // Kept in a member because StepBuild discards the pending save, while ReportFailure may still
    // have to know that there was one.
    restores = save != nullptr;
    if (!restores) {
        SystemApi::RequestSceneByName(itemGroup, recordName, entryName);
    } else if (hookArgument) {
        // The window that opens above the scene goes back in the history, so that must not be empty.
        SystemApi::RequestRestoreWithOwner(itemGroup, *save, RestoreKind::HistoryJump, true);
        SystemApi::SetFadeInOnStart(false);
        if (Story::history) Story::history->DropNewest(1);
    } else {
        SystemApi::RequestRestoreWithOwner(itemGroup, *save, RestoreKind::Load, true);
    }
    state = State::Building;
}

void SceneLauncher::StepBuild() {
    if (!GameApi::GetLayerFlag()) return;
    if (restores) {
        if (Story::saves) Story::saves->ResetPending();
        if (Story::effects) {
            Story::effects->StartTransitionKind2(0);
            Story::effects->SetPendingReset();
        }
    }
    // A fresh start without a hook argument has no window to open and no fade to lift here, so it
    // skips Starting. StepRun waits for the start by itself.
    state = restores || hookArgument ? State::Starting : State::Running;
}

void SceneLauncher::StepStart() {
    if (!GameApi::IsStarted()) return;
    if (hookArgument) {
        const auto window = WindowManager::Open(WindowId::SideMenu);
        // The state and the argument are kept, so the window is asked for again in the next frame.
        if (!window) return;
        // The callback holds its own share of the argument, so the reset below doesn't take it
        // away before the content is built.
        window->builtCallback = [argument = hookArgument](GameObject& content) {
            if (const auto hook = content.GetComponent<ISceneWindowHook>()) hook->TakeArgument(argument);
        };
        hookArgument.reset();
    } else {
        UiPageManager::FadeIn(-1);
    }
    state = State::Running;
}

/// A mouse on its way out of the window passes the edge, too.
void SceneLauncher::CountRest(float deltaTime) {
    constexpr float least = 0.2f, stillness = 4;
    const auto& mouse = Input::Now().mouse;
    if (!mouse || !EventSystem::IsPointedAt(rest.target)) return void(rest = {});
    // Measured from where the rest began, not from the last frame: a pointer that creeps 1 unit a
    // frame starts anew at the fifth. The frame that starts anew still counts, so with frames of
    // 0.1 s the second still one asks.
    if (Length(mouse->position - rest.place) > stillness) rest = {rest.target, mouse->position};
    rest.seconds += deltaTime;
    if (rest.seconds >= least) Ask(rest.target);
}

// Taken by value because CountRest passes rest.target, which the first line clears. After that the
// pointer has to enter again, or press, before it can ask once more.
void SceneLauncher::Ask(Ref<GameObject> enterTarget) {
    rest = {};
    gestures.backlog |= Is(enterTargets, 0, enterTarget);
    gestures.history |= Is(enterTargets, 1, enterTarget);
}

void SceneLauncher::StepRun(float deltaTime) {
    CountRest(deltaTime);
    // Emptied before the check below, so gestures made while the scene is being built are dropped
    // and don't go off later. CountRest runs first so that its request still counts in this frame.
    const Gestures seen = std::exchange(gestures, {});
    if (!GameApi::IsStarted()) return;  // the scene is being built: for the first time, or from another line
    hasRun = true;
    // Of several gestures in one frame only the first in this order is carried out; the others are
    // gone.
    if (seen.backlog)
        AdvanceApi::RequestBacklog(true);
    else if (seen.history)
        AdvanceApi::RequestHistory(true);
    else if (seen.skip)
        AdvanceApi::RequestSkip(true);
    else if (seen.goBack)
        AdvanceApi::RequestReturn(true);
    if (!GameApi::IsStoryActive()) EndStory();
}

Task<> SceneLauncher::EndStory() {
    // Set before the wait, or Step would go on running the story and end it again in each frame of
    // the fade.
    state = State::Done;
    const bool isHidden = ISceneCurtain::present && ISceneCurtain::present->IsClosed();
    if (fadesAtEnd && !isHidden) {
        UiPageManager::FadeOut(-1);
        co_await Until([] { return !UiPageManager::IsBusy(); });
    }
    Finish();
}

/// The log says why. The player is told, and gets back to where he was.
Task<> SceneLauncher::ReportFailure() {
    // Picks the text: a first start that fails before it has run gives error.story, and everything
    // else gives error.load.
    const bool wasSave = restores || hasRun;  // a running story is only replaced by a save
    state = State::Done;
    if (Story::saves) Story::saves->ResetPending();  // or the next story would begin with it again
    UiPageManager::FadeIn(-1);
    const std::string textKey = wasSave ? "error.load" : "error.story";
    co_await AskPlayer(*this, NoticeKind::Confirm, textKey);
    co_await EndStory();
}

void SceneLauncher::Finish() {
    GameMain::UpdateWindowTitle("");
    SystemApi::ReleaseScene(true, true);
    busy = false;
    // Finish can also be called from outside in the middle of a story; Done keeps Step from going
    // on with the released scene.
    state = State::Done;
}

bool SceneLauncher::OnItemEvent(const UiItemEventRecord& event) {
    const auto& sender = event.sender;
    if (!sender || !IsOwnerPageHidden()) return true;  // what is done on a window above is not for the story
    // The place is still unset here; CountRest fills it in when it finds the mouse more than 4
    // units away from it.
    if (event.kind == UiEventKind::PointerEnter && enterMode) rest = {sender};
    if (event.kind == UiEventKind::PointerDown && enterMode) Ask(sender);
    if (event.kind == UiEventKind::Swipe && !enterMode) {
        const auto swipe = sender->GetComponent<UiItemEventRelayA>();
        // A swipe of exactly the set distance counts here, while the hold further down must be
        // longer than its own: by default 120 is enough for the one, and 200 is not for the other.
        if (!swipe || Length(swipe->currentPosition - swipe->startPosition) < targetSwipeDistance)
            return true;
        const float angle = swipe->GetAngleDegrees();
        gestures.backlog |= Is(dragTargets, 0, sender) && PointsDown(angle);
        gestures.history |= Is(dragTargets, 1, sender) && PointsLeft(angle);
    }
    if (event.kind == UiEventKind::Hold && !SceneGeometryHelper::HasPointer()) {
        constexpr float rightEdge = 1490;  // what begins beyond it belongs to the buttons there
        const auto cursor = GetFirstActiveItem();
        const auto hold = sender->GetComponent<UiItemEventRelayB>();
        // Only a hold on the first active item is for the story.
        if (!hold || !cursor || Ref(cursor->gameObject) != sender) return true;
        if (Length(hold->currentPosition - hold->startPosition) <= screenSwipeDistance) return true;
        if (hold->startPosition.x >= rightEdge) return true;
        const float angle = hold->GetAngleDegrees();
        gestures.skip |= PointsRight(angle);
        gestures.goBack |= PointsLeft(angle);
    }
    return true;
}

}  // namespace mirelane
