/*
 * Takes a story's scene from request to end as a state machine that Tick moves on once a frame. A
 * request enters Loading, StepLoading finds the script, and ChangeSceneAsync sets up the scene
 * object and its message page during Changing. Starting then waits for the objects, Running
 * watches for the wish to go back, and Returning rebuilds the line before. A scene from a loaded
 * source skips Loading. Each release raises sceneRequest, by which a waiting task sees that it is
 * out of date. Changes of state here go through Enter, which sets what depends on them.
 */
#include "game/core/system_core.h"

#include "engine/base/text.h"
#include "engine/prefab/prefab.h"
#include "engine/tasks/waits.h"
#include "game/core/advance_api.h"
#include "game/core/asset_preloader.h"
#include "game/core/game_main.h"
#include "game/core/game_state_controller.h"
#include "game/foundation/crc32.h"
#include "game/foundation/game_time.h"
#include "game/platform/system_manager.h"
#include "game/resources/table_record_source.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {
namespace {

const Registered<SystemCore> registeredSystemCore;

// Entry i is the layer of fadeOverlays[i], so overlay 0 opens on layer 1 and overlay 2 on layer 9.
// Both arrays need the same length.
constexpr std::array overlayLayers{1, 5, 9};

/// How long each line is seen while the player goes back over several: a tap takes him back by one.
constexpr float returnPause = 0.25f;

// Asked before the saved data is handed over, while RecordsRestoredLine is asked once the new
// scene stands. Load passes both tests, AfterMovie neither.
bool EmptiesHistory(RestoreKind kind) { return kind == RestoreKind::Emptied || kind == RestoreKind::Load; }
bool RecordsRestoredLine(RestoreKind kind) {
    return kind == RestoreKind::HistoryJump || kind == RestoreKind::Load;
}

/// No scene is set up before they are there.
void LoadResidentAssets() {
    if (const auto& assets = Story::residentAssets; assets && !assets->HasLoaded()) assets->BeginLoad();
}

}  // namespace

SystemCore::SystemCore() = default;
SystemCore::~SystemCore() = default;

void SystemCore::Describe(Description& d) {
    d.Field("threadIds", &SystemCore::threadIds);
    d.Field("scenePrefab", &SystemCore::scenePrefab);
    d.Field("overlayOwner", &SystemCore::overlayOwner);
    d.Field("windowPrefab", &SystemCore::windowPrefab);
    d.Field("screenCamera", &SystemCore::screenCamera);
    d.Field("defaultSceneFile", &SystemCore::defaultSceneFile);
    d.Field("textTableFiles", &SystemCore::textTableFiles);
    d.Field("nameFilter", &SystemCore::nameFilter);
    d.Field("waitExponent", &SystemCore::waitExponent);
    d.Field("speedFactor", &SystemCore::speedFactor);
    d.Field("tintColourA", &SystemCore::tintColourA);
    d.Field("tintColourB", &SystemCore::tintColourB);
    d.Field("fadeInOnStart", &SystemCore::fadeInOnStart);
    d.Field("variables", &SystemCore::variables);
}

void SystemCore::Awake() {
    CheckInstance();
    variables.EnsureInitialized();
    if (!Require(scenePrefab, *this, "scenePrefab")->GetComponent<GameStateController>())
        throw StateError(scenePrefab->ToText() + " is no scene: it has no GameStateController");
    // Slot 0 is the main script's and is used without a check for its presence, so there must be
    // at least one thread.
    if (threadIds.empty()) throw StateError(ToText() + " has no script threads");
    slots.resize(threadIds.size());
}

void SystemCore::Start() {
    if (!overlayOwner) return;
    UiPageOptions options;
    options.prefab = overlayOwner;
    for (std::size_t i = 0; i < fadeOverlays.size(); ++i) {
        fadeOverlays[i] = MakeOwned<ScreenFadeOverlay>();
        fadeOverlays[i]->Open(overlayLayers[i], options);
    }
}

void SystemCore::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    if (!SystemManager::IsQuitting()) ReleaseScene(true, true);
}

// Scenes.

void SystemCore::RequestScene(Ref<UiItemGroup> owner, const std::string& fileName, std::uint32_t recordId,
                              std::uint32_t value, bool dropTable) {
    // This empties sceneOwner, which RequestRestoreHere passes in as the owner; it survives
    // because owner is a copy. Without dropTable a table that is held stays, and fileName then
    // counts for nothing.
    ReleaseScene(true, dropTable);
    // What scripts did to the camera outlasts a change of scene, but not a story that was left.
    if (Story::camera) Story::camera->Clear();
    restorePending.reset();
    sceneOwner = owner;
    if (!tableSource) {
        tableSource = MakeOwned<TableRecordSource>();
        tableSource->name = fileName;
        tableSource->LoadTableAsync(TableRecordSource::GetStreamingPath(fileName));
    }
    slots.at(0) = {recordId, value, ""};
    LoadResidentAssets();
    Enter(State::Loading);
}

void SystemCore::RequestSceneRestore(Ref<UiItemGroup> owner, Bytes savedData, RestoreKind kind,
                                     bool dropTable) {
    // RequestScene clears restorePending, so the kind can only be noted after it. ChangeSceneAsync
    // reads it when the scene stands.
    RequestScene(owner, defaultSceneFile, 0, 0, dropTable);
    if (const auto& history = Story::history) {
        if (EmptiesHistory(kind)) history->EmptyHistory();
        history->LoadAsync(std::move(savedData));  // and with it the script that the scene begins with
    }
    restorePending = kind;
}

bool SystemCore::StartSceneFromSource(Ref<UiItemGroup> owner, const TableRecordSource& source,
                                      std::uint32_t recordId, std::uint32_t value) {
    const auto script = recordId ? source.GetRecordById(recordId) : source.GetRecordByIndex(0);
    if (!script) return false;
    const std::string name = recordId ? source.GetRecordNameById(recordId) : source.GetRecordName(0);
    if (source.strings.Count() > 0) LoadTextTable(source.strings);
    // The name is the table's own, so no filter applies: a save must find the script by this number.
    slots.at(0) = {recordId ? recordId : Crc32::OfString(Lower(name)), value, name};
    // A kind left over from an earlier request would make ChangeSceneAsync restore the history
    // instead of beginning a new one.
    restorePending.reset();
    LoadResidentAssets();
    BeginSceneChange(owner, *script);
    return true;
}

void SystemCore::ReleaseScene(bool dropOwner, bool dropTable) {
    // Makes waiting tasks stale: with the count at 5, a task that was given 5 finds 6 after the
    // next release and stops without touching the newer scene.
    ++sceneRequest;
    if (gameState) {
        gameState->ReleaseScript();
        Destroy(gameState->gameObject);
        gameState = nullptr;
    }
    if (dropOwner) sceneOwner = nullptr;
    if (dropTable) tableSource.Reset();
    // Callers that go on to something else enter their own state after this call, or it would end
    // as Idle.
    Enter(State::Idle);
    if (!SystemManager::IsQuitting()) GameMain::ResetLayerTints(false, nullptr);
}

void SystemCore::BeginSceneChange(Ref<UiItemGroup> owner, Bytes script) {
    // Has to come before sceneRequest is handed to the task, since it raises the number; a task
    // with the old one would be stale from the start.
    ReleaseScene(true, false);
    sceneOwner = owner;
    Enter(State::Changing);
    ChangeSceneAsync(owner, std::move(script), sceneRequest);
}

Task<> SystemCore::ChangeSceneAsync(Ref<UiItemGroup> owner, Bytes script, int request) {
    const auto isStale = [this, request] { return request != sceneRequest; };
    try {
        // The scene before leaves at the end of its frame, and there can only be one.
        co_await Until([&] {
            const bool hasAssets = !Story::residentAssets || Story::residentAssets->HasLoaded();
            return isStale() || (hasAssets && !GameStateController::HasInstance());
        });
        if (isStale()) co_return;
        if (Story::residentAssets && Story::residentAssets->HasFailed())
            throw StateError("a scene has no windows to speak through");
        if (!owner) throw StateError("a scene has no page to be shown on");
        gameState = &Instantiate(scenePrefab->GetComponent<GameStateController>(), owner->transform);
        gameState->menuGroup = owner;

        co_await NextFrame();
        if (isStale()) co_return;
        gameState->NewGame(threadIds, std::move(script), slots.at(0).value);
        co_await Until([&] {
            const auto& page = Story::messages;
            return isStale() || (page && (page->IsPageOpen() || page->HasPageFailed()));
        });
        // Staleness comes first, because it also ends the wait above, and then Story::messages may
        // be null.
        if (isStale()) co_return;
        if (!Story::messages->IsPageOpen()) throw StateError("a scene has no page of message windows");

        if (restorePending) {
            if (Story::history) co_await Story::history->LoadAsync(RecordsRestoredLine(*restorePending));
            // A newer request may have noted its own kind during the wait, so only a task that is
            // still current may clear it.
            if (isStale()) co_return;
            restorePending.reset();
        } else {
            if (Story::saves) Story::saves->RequestThumbnailCapture(false);
            if (Story::history) Story::history->PushStateRecord(false);
            // The exchange uses the wish up, so it holds for one scene. A restored scene doesn't
            // come by here and leaves it for the next.
            if (std::exchange(resetAdvanceOptions, false)) {
                AdvanceApi::SetScriptOptionFirst(false);
                AdvanceApi::SetScriptOptionSecond(false);
                AdvanceApi::SetBacklogEnabled(false);
            }
        }
        Enter(State::Starting);
    } catch (...) {
        // Half a scene is of no use, and whoever asked for it sees that none comes.
        if (!isStale()) {
            ReleaseScene(true, false);
            // After ReleaseScene, which enters Idle: HasSceneFailed would otherwise stay false. A
            // stale task leaves the state to the newer request and just passes its error on.
            Enter(State::Failed);
        }
        throw;
    }
}

// The frame.

/// All that a state brings with it. What a script has laid over the stage belongs to the moment that the
/// story was at, so it goes when that is left, or another one has taken its place.
void SystemCore::Enter(State next) {
    // Must be read before state is overwritten. Going from Running to Returning leaves the
    // overlays open; they close when Returning ends, or when Idle is entered.
    const bool hasReturned = state == State::Returning;
    state = next;
    subStep = 0;
    if (gameState) gameState->advance->historyEnabled = state == State::Running;
    AssetPreloader::SetDisabled(IsReturning());
    if (screenCamera) screenCamera->SetMode(!IsReturning());
    if (!hasReturned && state != State::Idle) return;
    for (const auto& overlay : fadeOverlays)
        if (overlay) overlay->Close();
}

void SystemCore::UncoverScreen() const {
    if (useCustomFadeColour)
        UiPageManager::FadeOutToColour(customFadeColour, -1);
    else
        UiPageManager::FadeIn(-1);
}

float SystemCore::Tick() {
    constexpr float fastForwardScale = 100;
    // With a frame of 0.02 s and a timeScale of 1, fast forward gives the story 2 s. A timeScale
    // of 0 stops its time, but the steps below still run.
    scaledDeltaTime = GameTime::DeltaTime() * timeScale * (fastForward ? fastForwardScale : 1);
    const bool hasStarted = state == State::Starting || state == State::Running || state == State::Returning;
    // Loading and the first part of Changing rightly have no gameState, so only the later states
    // are checked. The steps for those may then use it unasked.
    if (hasStarted && !gameState) ReleaseScene(true, false);  // it went with its page
    switch (state) {
        case State::Loading: StepLoading(); break;
        case State::Starting: StepStarting(); break;
        case State::Running: StepRunning(); break;
        case State::Returning: StepReturning(); break;
        case State::Idle:
        case State::Failed:
        case State::Changing: break;
    }
    if (gameState) gameState->Tick(scaledDeltaTime);
    return scaledDeltaTime;
}

void SystemCore::StepLoading() {
    if (tableSource->IsBusy() || (Story::residentAssets && Story::residentAssets->IsUnderWay())) return;
    Enter(State::Failed);  // unless there is a script: reading a damaged one ends in an error
    Slot& main = slots.at(0);
    // FindScript also writes the script's name into the slot. When there is a script,
    // BeginSceneChange replaces the Failed entered above with Changing.
    const auto script = FindScript(main.recordId, main.name);
    if (script)
        BeginSceneChange(sceneOwner, *script);
    else
        Log::Error("the file \"" + tableSource->name + "\" has no script with the number " +
                       std::to_string(main.recordId),
                   this);
}

void SystemCore::StepStarting() {
    if (!Story::AreObjectsReady()) return;
    gameState->isStarted = true;
    if (!UiPageManager::FindPageByOwner(sceneOwner)) return;
    if (Story::objects) Story::objects->RevealAll();

    if (fadeInOnStart && UiPageManager::IsScreenCovered()) UncoverScreen();
    // SetFadeInOnStart(false) thus holds for a single start.
    fadeInOnStart = true;
    UiPageManager::SetMenuInputEnabled(true);
    Enter(State::Running);
}

bool SystemCore::CanReturn() const {
    // The newest line is the one on screen, so going back takes a second one before it.
    return gameState->CanRun() && Story::history && Story::history->CountLines() >= 2;
}

void SystemCore::StepRunning() {
    // Threads that have ended give up their slots. The loop begins at 1, so slot 0 goes on naming
    // the main script, and it stops at the shorter of the two lists.
    if (const auto* runtime = gameState->runtime.get())
        for (int i = 1; i < std::min<int>(runtime->ThreadCount(), std::ssize(slots)); ++i)
            if (!runtime->IsThreadRunning(i)) At(slots, i) = {};

    // Counts in plain frame time, so fast forward doesn't shorten it. While the wish lasts after a
    // return, frames of 0.1 s take 0.25 to 0.15, 0.05 and -0.05, and the third goes back again.
    // Without the wish it falls to 0, so a new tap works at once.
    returnPauseLeft = returnRequest ? returnPauseLeft - GameTime::DeltaTime() : 0;
    if (!returnRequest || !CanReturn() || returnPauseLeft > 0) return;
    if (Story::effects) {  // the present picture stays while everything under it is built anew
        Story::effects->Clear();
        Story::effects->StartTransitionKind1(0);
    }
    Enter(State::Returning);
}

void SystemCore::StepReturning() {
    // The first frame clears the stage and only then asks for the line before, so that nothing
    // restored is cleared away again. Later frames wait below until history and objects are done.
    // Enter has set subStep to 0.
    if (subStep == 0) {
        ++subStep;
        if (Story::sound) Story::sound->SilenceSeAndVoices();
        if (Story::objects) Story::objects->Clear();
        if (Story::choices) Story::choices->Clear();
        AssetPreloader::Clear();
        if (Story::movies) Story::movies->Clear();
        if (Story::history) Story::history->RestorePrevious();
        return;
    }
    if ((Story::history && Story::history->IsGoingBack()) || !Story::AreObjectsReady()) return;
    if (Story::objects) Story::objects->RevealAll();
    if (Story::effects) Story::effects->SetPendingReset();
    UncoverScreen();
    returnPauseLeft = returnPause;
    if (Story::saves) Story::saves->RequestThumbnailCapture(false);
    Enter(State::Running);
}

void SystemCore::StartOverlayFade(int index, Color from, Color to, float duration) {
    // Without an overlayOwner, Start made no overlays, and the fade is dropped.
    if (const auto& overlay = At(fadeOverlays, index)) overlay->StartFade(from, to, duration);
}

}  // namespace mirelane
