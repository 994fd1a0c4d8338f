/*
 * Runs a story as a machine of steps. NewGame builds the runtime and starts the main script; Tick
 * waits for the message page, then steps the scripts until no thread runs, lets the sounds end,
 * and rests. A menu window is a detour from Running and back. RunScriptUntilIdle drives the same
 * runtime in a fast loop instead, and ReleaseScript takes it all down. A snapshot holds the
 * controller's own values, the story's parts and the scripts, written and read in one order.
 */
#include "game/core/game_state_controller.h"

#include "game/core/advance_controller.h"
#include "game/core/asset_preloader.h"
#include "game/core/game_api.h"
#include "game/core/game_main.h"
#include "game/core/scene/controller_link.h"
#include "game/core/story/thread_state_api.h"
#include "game/core/system_api.h"
#include "game/debug/debug_status_display.h"
#include "game/foundation/utilities/realtime_stopwatch.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/system_manager.h"
#include "game/resources/resource_manager.h"
#include "game/ui/windows/window_manager.h"

namespace mirelane {

static const Registered<GameStateController> registeredGameStateController;

void GameStateController::Describe(Description& d) {
    d.Field("menuLabelKeys", &GameStateController::menuLabelKeys);
}

void GameStateController::Awake() {
    CheckInstance();
    advance = RequireComponent<AdvanceController>(*this);
    tint = &gameObject->GetOrAddComponent<TintSet>();
}

// A real quit releases the story here, so OnDestroy finds no runtime and doesn't do it a second
// time.
bool GameStateController::OnApplicationQuit() {
    if (SystemManager::IsQuitting()) ReleaseScript();
    return true;
}

void GameStateController::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    if (!SystemManager::IsQuitting()) GameMain::ResetLayerTints(false, nullptr);
    if (runtime) ReleaseScript();  // else it was released before, and what plays now belongs to others
}

// The story's life.

void GameStateController::NewGame(std::span<const int> stackSizes, Bytes script, std::uint32_t entryKey) {
    if (stateFlags.Get(StoryFlag::Started)) return;
    // Clears what is left even without a runtime. It empties the flags but leaves step alone, so
    // both are set after it.
    ReleaseScript();
    step = Step::WaitReady;
    runtime = std::make_unique<ScriptRuntime>(stackSizes);
    GameApi::RegisterBuiltins();
    advance->StopAndResetSpeed();
    if (Story::history) Story::history->Prepare();
    stateFlags = FlagSet(static_cast<int>(StoryFlag::Count));
    for (const auto flag :
         {StoryFlag::RecordsLines, StoryFlag::LineMarkB, StoryFlag::Started, StoryFlag::Prepared})
        stateFlags.Set(flag);

    if (Story::messages) Story::messages->OpenPage();
    if (!runtime->StartThread(0, std::move(script), entryKey, true))
        Log::Error("a scene begins with something that is no script", this);
    if (Story::saves) Story::saves->ResetPending();
}

void GameStateController::ReleaseScript() {
    // Comes before the reset, while there are still threads to take the mode bit from.
    EndFastForward();
    runtime.reset();
    stateFlags = {};
    isStarted = false;
    const std::initializer_list<Ref<IStoryPart>> parts{
        Story::sound,     // stops every channel
        Story::messages,  // closes the page of the message windows
        Story::choices,   // closes their window
        Story::objects,   // removes all from the stage
        Story::effects,   // takes away what lies over the picture
        Story::names,     // stops its entries
    };
    for (const auto& part : parts)
        if (part) part->Clear();
    ResourceManager::PurgeHandles(false, true);
    AssetPreloader::Clear();
}

// The switch handles one step in a call, so the scripts first run in the call after the page was
// found open. LetGo comes even while the debug pause holds everything else.
void GameStateController::Tick(float deltaTime) {
    advance->LetGo();
    if (DebugStatusDisplay::IsPaused()) return;
    switch (step) {
        case Step::WaitReady:
            if (runtime && Story::messages && Story::messages->IsPageOpen()) step = Step::Running;
            break;
        case Step::Running: StepRunning(deltaTime); break;
        case Step::MenuWindow:
            if (!menuWindow) step = Step::Running;
            break;
        case Step::Ending:
            if (!Story::sound || !Story::sound->IsAnyPlaying()) step = Step::Ended;
            break;
        case Step::Ended: break;
    }
    // Outside the switch, so the look goes on moving behind a menu and after the story's end.
    display->Advance(deltaTime);
    screenEffect->Update(deltaTime);
}

bool GameStateController::CanRun() const {
    return step == Step::Running && menuGroup && menuGroup->OwnerPageAcceptsInput() &&
           !WindowRegistry::IsWindowComing();
}

void GameStateController::StepRunning(float deltaTime) {
    if (IsRestoring() || With<SystemCore>(false, &SystemCore::IsReturning)) return advance->WatchReturn();
    if (CanRun()) advance->Step();  // which may ask for a window
    // Asked again because a window opened just now has set step to MenuWindow, or may still be
    // coming; the scripts mustn't run beneath it.
    if (!CanRun()) return;
    tint->Step(deltaTime);
    if (Story::objects) Story::objects->SetSharedOffset(tint->GetValues());

    // Open choices hold the scripts and their timed waits alike. Otherwise the waits are counted
    // first, so a thread whose wait ends now can go on in this same frame.
    if (runtime && !Story::AreChoicesOpen()) {
        ThreadStateApi::UpdateWaits(deltaTime);
        runtime->Tick();
        if (!runtime) return;  // a script has ended the story, and what sounds now belongs to others
    }
    const bool looksAhead = runtime && !stateFlags.Get(StoryFlag::LookAheadHeld);
    if (looksAhead && runtime->RunShadow()) AssetPreloader::Clear();  // it begins another script

    // Past this point the story is over. The last line is marked here because no further line
    // comes to do it, and Ending then waits until no sound plays.
    if (IsAnyThreadRunning()) return;
    GameApi::MarkCurrentLineRead();
    if (Story::choices) Story::choices->FinishGroup();
    if (Story::sound) Story::sound->Clear();
    step = Step::Ending;
}

// Running through the story unseen.

bool GameStateController::RunScriptUntilIdle() {
    constexpr float longestRun = 0.015f;  // real seconds in each frame
    constexpr float deltaTime = 1000;     // all that takes its time is over at once
    const RealtimeStopwatch stopwatch;

    // While the switch is still on, a script has just ended the run.
    if (!isFastForwarding && !SystemApi::IsFastForward()) {
        isFastForwarding = true;
        SystemApi::SetFastForward(true);
        stateFlags.Reset(StoryFlag::SkipBlocked);
        if (runtime) {
            runtime->SetAllThreadsModeBit(true);
            runtime->ClearThreadFlags(-1);  // else snapshots on the way would still wait at the present line
        }
    }
    while (isFastForwarding) {
        const std::initializer_list<Ref<IStoryPart>> moving{Story::names, Story::objects, Story::camera};
        tint->Step(deltaTime);
        if (runtime) runtime->Tick();
        for (const auto& part : moving)
            if (part) part->Step(deltaTime);
        for (const auto& part : moving)
            if (part) part->LateStep();
        if (runtime) runtime->ClearThreadFlags(-1);

        if (!IsAnyThreadRunning()) break;
        // The clock is read after a whole round, so a call may run over by one. A run that was
        // just stopped mustn't leave here, or the fast-forward switch would stay on.
        if (isFastForwarding && stopwatch.Elapsed() > longestRun) return false;
    }
    EndFastForward();
    return true;
}

void GameStateController::EndFastForward() {
    isFastForwarding = false;
    SystemApi::SetFastForward(false);
    if (runtime) runtime->SetAllThreadsModeBit(false);
}

// Ends a run for either value of blocked. The switch in SystemApi stays on until EndFastForward,
// and by that RunScriptUntilIdle knows a stopped run from one to begin.
void GameStateController::SetSkipBlocked(bool blocked) {
    isFastForwarding = false;  // a run ends after what it is at
    stateFlags.Set(StoryFlag::SkipBlocked, blocked);
}

// Lines.

void GameStateController::EnterClickWait(bool asLine) {
    IStoryLine* line = Story::CurrentLine();
    if (!line || !stateFlags.Get(StoryFlag::RecordsLines)) return;
    const std::int32_t id = line->GetLineIndex();
    // A line entered again while it is the history's current one adds nothing. Without a history
    // the id is compared with -1.
    if (id == (Story::history ? Story::history->CurrentLineId() : -1)) return;
    if (Story::history) Story::history->SetCurrentLineId(id);
    if (Story::saves && !SystemApi::IsFastForward()) Story::saves->RequestThumbnailCapture(false);
    if (Story::history) Story::history->PushStateRecord(asLine);
    stateFlags.Set(StoryFlag::LineMarkA);
    stateFlags.Set(StoryFlag::LineMarkB);
    recordedLineValue = line->GetLineOffset();
    recordedLineId = id;
    if (Story::sound && SystemApi::IsFastForward()) Story::sound->StopVoices();
}

void GameStateController::MarkLineReadAt(std::int32_t offset) {
    GameApi::MarkCurrentLineRead();
    // The line gets both its numbers, the offset in the main script and the one that read marks go
    // by: with a base of 1200, offset 35 is 1235. IsLineRead looks up that same number.
    if (IStoryLine* line = Story::CurrentLine()) line->SetLineIndex(offset, ReadBase() + offset);
}

bool GameStateController::IsLineRead(std::int32_t offset) const {
    return GameVariables::IsFlagSet(ReadBase() + offset);
}

std::int32_t GameStateController::ReadBase() const {
    return runtime ? static_cast<std::int32_t>(runtime->GetThreadImageWordB(0, 0)) : 0;
}

void GameStateController::ResetCurrentItem() {
    if (Story::messages) Story::messages->SelectFirstLine();
}

void GameStateController::SetPendingCode(int thread, Bytes script, std::uint32_t entryKey) {
    if (Story::history) Story::history->ResetLine();
    if (runtime) runtime->SetPendingCode(thread, std::move(script), entryKey);
}

// Menu windows.

template <class Link>
bool GameStateController::OpenMenuWindow(int id, std::size_t labelKey) {
    if (menuWindow) return false;
    const auto closed = Bind(this, [this](GameObject& window) {
        menuWindow = nullptr;
        step = Step::Running;
        RequireComponent<Link>(window.GetTransform());  // only now: the story runs on all the same
    });
    menuWindow = WindowManager::Open(id, closed);
    if (!menuWindow) return false;
    const std::string question = SystemApi::GetTextByKey(menuLabelKeys[labelKey]);
    // The link sits in the window's content, so the question waits in this callback until that is
    // built. It is held by copy, as the local is gone by then.
    menuWindow->builtCallback = [question](GameObject& window) {
        if (const auto link = window.GetComponent<Link>()) link->question = question;
    };
    step = Step::MenuWindow;
    return true;
}

bool GameStateController::OpenMenuWindow1() {
    const bool hasCheckpoint = Story::history && Story::history->HasCheckpoint();
    return OpenMenuWindow<ControllerLinkView>(WindowId::SceneExit, hasCheckpoint ? 0 : 1);
}

bool GameStateController::OpenMenuWindow2() {
    if (stateFlags.Get(StoryFlag::MenuLocked)) return false;
    return OpenMenuWindow<ControllerLinkPanel>(WindowId::RecordRestore, 2);
}

// The look of the whole screen.

bool GameStateController::IsEffectActive(int kind) const {
    return IsAnyEffect(
        kind, [this](int value) { return display->HasAnimation(value); },
        [this](int channel) { return tint->IsRunning(channel); });
}

bool GameStateController::IsEffectRunning(int kind) const {
    return IsAnyEffect(
        kind, [this](int value) { return display->IsAnimationPlaying(value); },
        [this](int channel) { return tint->IsPaused(channel); });
}

// Turns a kind into an index of its own sort: 24 becomes value 1, 27 becomes tint 1, and 22 or 28
// is false. Below 0 it calls itself for 23 to 27, one level deep, and stops at the first that
// holds.
bool GameStateController::IsAnyEffect(int kind, const std::function<bool(int)>& isValue,
                                      const std::function<bool(int)>& isTint) {
    constexpr int firstValue = 23, firstTint = 26, end = 28;
    if (kind < 0) {
        for (int any = firstValue; any < end; ++any)
            if (IsAnyEffect(any, isValue, isTint)) return true;
        return false;
    }
    if (kind >= firstTint && kind < end) return isTint(kind - firstTint);
    return kind >= firstValue && kind < firstTint && isValue(kind - firstValue);
}

// Hands over the controller's own object, not a copy: Tick moves it, and GameMain writes it into
// the materials.
void GameStateController::ApplyCameraState(bool on) { GameMain::ResetLayerTints(on, display); }
void GameStateController::ApplyCurve(bool on) { GameMain::SetCurveForAll(on, screenEffect); }

// Snapshots. Whoever takes part in the story has his piece between the controller's own and the scripts'.

template <class Stream>
void GameStateController::SerialiseOwnState(Stream& s) {
    // One list for writing and reading keeps both in the same order. After a change to it,
    // snapshots already saved no longer fit.
    s.Value(*tint, *display, *screenEffect, *advance, recordedLineValue, recordedLineId, stateFlags);
}

void GameStateController::WriteState(ByteStreamWriter& writer) {
    if (!runtime) throw StateError(ToText() + " has no story to save");
    SerialiseOwnState(writer);
    // A part that is null leaves no mark in the data, so the same parts must be there when it is
    // read.
    for (const auto& part : Story::SavedParts())
        if (part) part->WriteState(writer);
    runtime->WriteState(writer);
}

Task<> GameStateController::ReadStateAsync(SharedReader reader) {
    // Counts for the whole coroutine, over every co_await, so StepRunning lets the story rest
    // until the last piece is in or an error ends the reading.
    const ScopedCount reading(snapshotReads);
    SerialiseOwnState(*reader);
    ApplyCameraState(display->IsAnimating());
    ApplyCurve(screenEffect->enabled);
    for (const auto& part : Story::SavedParts())
        if (part) co_await part->ReadStateAsync(reader);
    // Asked after the awaits, as frames may pass in them and the story may be released meanwhile.
    if (!runtime) throw StateError(ToText() + " lost its story while a saved one was read");
    runtime->ReadState(*reader);
    const bool waitsAtLine = ThreadStateApi::GetWaitFlag(0, ThreadStateApi::WaitFlag::InputWait);
    IStoryLine* const line = Story::CurrentLine();
    if (line && (waitsAtLine || Story::AreChoicesOpen())) runtime->FollowLine(line->GetLineOffset());
}

}  // namespace mirelane
