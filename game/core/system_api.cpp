/*
 * Hands calls from the rest of the game to the one SystemCore, mostly through With, which also
 * takes the answer to give when there is no core. Single fields go through Get and Set, longer
 * work through the core's methods. Functions that take names turn them into numbers with NameToId
 * and pass them to their twin that takes numbers. Asset marks, text keys and the stopping of
 * threads go to other managers. No state is kept here.
 */
#include "game/core/system_api.h"

#include "engine/base/text.h"
#include "game/core/game_api.h"
#include "game/core/scene/ui_screen_d.h"
#include "game/foundation/crc32.h"
#include "game/foundation/game_time.h"
#include "game/platform/system_manager.h"
#include "game/resources/resource_manager.h"
#include "game/resources/table_record_source.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane::SystemApi {
namespace {

// T is deduced from both arguments, so the fallback must have the field's exact type: 1.0f for a
// float, std::string() instead of a literal.
template <class T>
T Get(T fallback, T SystemCore::*field) {
    return With<SystemCore>(std::move(fallback), field);
}
template <class T>
void Set(T SystemCore::*field, std::type_identity_t<T> value) {
    With<SystemCore>([&](SystemCore& core) { core.*field = std::move(value); });
}

}  // namespace

// Filters, lowers and then hashes, so "Intro" and "INTRO" give the same number. A name of which
// the filter leaves nothing gives 0 too, which a slot takes for no script and StartScene for the
// source's first one. Without a core the name is hashed unfiltered.
std::uint32_t NameToId(std::string_view name) {
    const std::string plain = With<SystemCore>(std::string(name), &SystemCore::FilterName, name);
    return plain.empty() ? 0 : Crc32::OfString(Lower(plain));
}

// Scenes.

void RequestScene(const Ref<UiItemGroup>& owner, std::uint32_t recordId, std::uint32_t value) {
    // The true drops the table that is held, so the default file is loaded again even when it is
    // the same one.
    With<SystemCore>(&SystemCore::RequestDefaultScene, owner, recordId, value, true);
}
void RequestSceneByName(const Ref<UiItemGroup>& owner, std::string_view record, std::string_view entry) {
    RequestScene(owner, NameToId(record), NameToId(entry));
}
void StartScene(const Ref<UiItemGroup>& owner, const TableRecordSource& source, std::uint32_t recordId,
                std::uint32_t value) {
    With<SystemCore>(&SystemCore::StartSceneFromSource, owner, source, recordId, value);
}
void StartSceneByName(const Ref<UiItemGroup>& owner, const TableRecordSource& source, std::string_view record,
                      std::string_view entry) {
    StartScene(owner, source, NameToId(record), NameToId(entry));
}
void RequestRestoreWithOwner(const Ref<UiItemGroup>& owner, Bytes savedData, RestoreKind kind,
                             bool dropTable) {
    With<SystemCore>(&SystemCore::RequestSceneRestore, owner, std::move(savedData), kind, dropTable);
}
void RequestRestore(Bytes savedData, RestoreKind kind, bool dropTable) {
    With<SystemCore>(&SystemCore::RequestRestoreHere, std::move(savedData), kind, dropTable);
}
void ReleaseScene(bool dropOwner, bool dropTable) {
    With<SystemCore>(&SystemCore::ReleaseScene, dropOwner, dropTable);
}
bool HasScene() { return With<SystemCore>(false, &SystemCore::HasScene); }
bool HasSceneFailed() { return With<SystemCore>(false, &SystemCore::HasSceneFailed); }
// Covers the loading of files alone: during Changing and Starting it can be false while HasScene
// is already true, so it doesn't tell that a scene is ready.
bool IsScenePending() { return With<SystemCore>(false, &SystemCore::IsBusy); }

// Texts.

std::string GetText(std::int32_t id) { return With<SystemCore>(std::string(), &SystemCore::GetText, id); }
std::string GetTextByKey(std::string_view key) {
    const auto keys = SystemManager::GetProgressComponent();
    return keys ? GetText(keys->FindTextId(key)) : "";
}
void RequestTableLoad(int language) { With<SystemCore>(&SystemCore::RequestTableLoad, language); }
void RequestCurrentTableLoad() { RequestTableLoad(SystemManager::GetLanguageIndex()); }
bool IsTableLoading() { return With<SystemCore>(false, &SystemCore::IsTableLoading); }

// Scripts.

bool ApplyRecord(int slot, std::uint32_t recordId, std::uint32_t value) {
    return With<SystemCore>(false, &SystemCore::ApplyRecord, slot, recordId, value);
}
bool ApplyRecordByName(int slot, std::string_view record, std::string_view entry) {
    return ApplyRecord(slot, NameToId(record), NameToId(entry));
}
bool ApplyRecordToSlot(int slot, std::uint32_t recordId, std::uint32_t value) {
    return With<SystemCore>(false, &SystemCore::ApplyRecordToSlot, slot, recordId, value);
}
bool ApplyRecordToSlotByName(int slot, std::string_view record, std::string_view entry) {
    return ApplyRecordToSlot(slot, NameToId(record), NameToId(entry));
}
void ReloadSlots() { With<SystemCore>(&SystemCore::ReloadSlots); }
std::vector<std::string> GetSlotNames() {
    std::vector<std::string> names;
    With<SystemCore>([&](SystemCore& core) {
        for (const auto& slot : core.Slots()) names.push_back(slot.name);
    });
    return names;
}
void StopThread(int thread) {
    // This goes to the runtime and leaves the core's slot alone. StepRunning empties the slots of
    // threads above 0 once the runtime says that they no longer run.
    if (auto* runtime = GameApi::GetRuntime()) runtime->StopThread(thread);
}

// Marks.

void SetAssetMark(std::string_view archive, std::string_view asset, bool on) {
    // The marks lie with the ResourceManager, yet both functions ask for a core first: without one
    // nothing is marked, and everything reads as unmarked.
    if (!SystemCore::HasInstance()) return;
    NamedFlagSet& marks = ResourceManager::Marks(archive);
    if (on)
        marks.Set(asset);
    else
        marks.Clear(asset);
}
bool IsAssetMarked(std::string_view archive, std::string_view asset) {
    return SystemCore::HasInstance() && ResourceManager::Marks(archive).IsSet(asset);
}

// Snapshots.

void WriteState(ByteStreamWriter& writer) { With<SystemCore>(&SystemCore::WriteState, writer); }
// The two flags say whether to apply what is read and whether to load changed scripts. Skipping
// takes the same way through the core, so that the reader ends up behind this part and the next
// one can follow.
void ReadState(ByteStreamReader& reader) { With<SystemCore>(&SystemCore::ReadState, reader, true, false); }
void SkipState(ByteStreamReader& reader) { With<SystemCore>(&SystemCore::ReadState, reader, false, false); }
void ReadStateAndRelaunch(ByteStreamReader& reader) {
    With<SystemCore>(&SystemCore::ReadState, reader, true, true);
}

void ResetState() {
    // ResetFade takes resetAdvanceOptions back, so the flag has to be set after it; the other way
    // round the next scene would keep the old advance options.
    ResetFade(true);
    Set(&SystemCore::resetAdvanceOptions, true);
}
void ResetFade(bool withVariables) {
    With<SystemCore>([&](SystemCore& core) {
        core.resetAdvanceOptions = false;
        core.useCustomFadeColour = false;
        core.customFadeColour = Color::Black();
        if (withVariables) core.variables.ResetAll();
    });
}
void StartOverlayFade(int index, Color from, Color to, float duration) {
    With<SystemCore>(&SystemCore::StartOverlayFade, index, from, to, duration);
}

// The system screen.

Ref<UiPage> OpenWindowAsync(std::string first, std::string second, std::function<void(GameObject&)> closed) {
    return With<SystemCore>(Ref<UiPage>(), [&](SystemCore& core) {
        constexpr int sortOrder = 4;
        UiPageOptions options;
        options.prefab = core.windowPrefab;
        // Owns both texts, so it doesn't depend on the parameters of this function, whenever the
        // registry runs it.
        const auto start = [first = std::move(first), second = std::move(second)](GameObject& window) {
            UiScreenD::HookOf(window)->Begin(first, second);
        };
        const auto page = WindowRegistry::OpenWindow(options, sortOrder, start, std::move(closed));
        // An error only when there is a core but no page comes. Without a core the caller gets an
        // empty Ref, which it has to check for.
        if (!page) throw StateError("the system screen can't be opened");
        return page;
    });
}
Ref<IUiMenuHook> GetScreenComponent() { return Get(Ref<IUiMenuHook>(), &SystemCore::screenComponent); }
void RegisterScreenComponent(const Ref<IUiMenuHook>& component) {
    Set(&SystemCore::screenComponent, component);
}

// Switches and settings.

void SetTimeScale(float scale) { Set(&SystemCore::timeScale, scale); }
// The core's value is that of its last Tick, so whoever asks earlier in a frame gets the time of
// the frame before. Without a core it is the plain frame time.
float GetScaledDeltaTime() {
    return SystemCore::HasInstance() ? SystemCore::Instance()->ScaledDeltaTime() : GameTime::DeltaTime();
}
float GetWaitExponent() { return Get(1.0f, &SystemCore::waitExponent); }
float GetSpeedFactor() { return Get(1.0f, &SystemCore::speedFactor); }
VariableTable* GetVariableTable() {
    return With<SystemCore>(static_cast<VariableTable*>(nullptr),
                            [](SystemCore& core) { return &core.variables; });
}
std::string GetSceneLabel() { return Get(std::string(), &SystemCore::sceneLabel); }
void SetSceneLabel(std::string label) { Set(&SystemCore::sceneLabel, std::move(label)); }
std::string GetDefaultSceneFile() { return Get(std::string(), &SystemCore::defaultSceneFile); }
void SetDefaultSceneFile(std::string name) { Set(&SystemCore::defaultSceneFile, std::move(name)); }
Color GetTintColourA() { return Get(Color::White(), &SystemCore::tintColourA); }
Color GetTintColourB() { return Get(Color::White(), &SystemCore::tintColourB); }
bool IsFastForward() { return Get(false, &SystemCore::fastForward); }
void SetFastForward(bool on) { Set(&SystemCore::fastForward, on); }
bool IsReturnRequested() {
    // The wish is renewed in each frame and may be gone while the way back still takes frames; the
    // state keeps the answer true until the line is there.
    return With<SystemCore>(false, [](SystemCore& core) { return core.returnRequest || core.IsReturning(); });
}
void SetReturnRequest(bool on) { Set(&SystemCore::returnRequest, on); }
bool IsOverlayOpen() { return Get(false, &SystemCore::overlayOpen); }
void SetOverlayOpen(bool on) { Set(&SystemCore::overlayOpen, on); }
bool GetViewFlag() { return Get(false, &SystemCore::viewFlag); }
void SetViewFlag(bool on) { Set(&SystemCore::viewFlag, on); }
void SetFadeInOnStart(bool on) { Set(&SystemCore::fadeInOnStart, on); }
bool IsCustomFadeColor() { return Get(false, &SystemCore::useCustomFadeColour); }
void SetCustomFadeColor(bool on) { Set(&SystemCore::useCustomFadeColour, on); }

// A number in the range is its own answer: 0 gives 0 and 35 gives 35, while 36 and whatever is
// below 0 give -1.
int GetPropertyKind(int id) {
    constexpr int count = 36;  // the ids of easings, one by one
    return id >= 0 && id < count ? id : -1;
}

}  // namespace mirelane::SystemApi
