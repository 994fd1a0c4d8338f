#include "game/core/game_api.h"

#include "game/core/game_variables.h"
#include "game/script/builtins/builtin_table.h"

namespace mirelane::GameApi {
namespace {

using Controller = GameStateController;

bool HasFlag(StoryFlag flag) {
    // Asked between the stories, too, when there is no controller.
    return Controller::HasInstance() && Controller::Instance()->stateFlags.Get(flag);
}
void SetFlag(StoryFlag flag, bool on) {
    With<Controller>([&](Controller& c) { c.stateFlags.Set(flag, on); });
}

}  // namespace

ScriptRuntime* GetRuntime() {
    return With<Controller>(static_cast<ScriptRuntime*>(nullptr),
                            [](Controller& c) { return c.runtime.get(); });
}

void NewGame(std::span<const int> stackSizes, Bytes script, std::uint32_t entryKey) {
    With<Controller>(&Controller::NewGame, stackSizes, std::move(script), entryKey);
}
void NewGameAtLabel(std::span<const int> stackSizes, Bytes script, std::string_view label) {
    NewGame(stackSizes, std::move(script), NameKey(label));
}
void ReleaseScript() { With<Controller>(&Controller::ReleaseScript); }

void RegisterBuiltins() {
    if (auto* runtime = GetRuntime())
        for (const ScriptBuiltin& builtin : BuiltinTable()) runtime->Register(builtin);
}
bool GetLayerFlag() { return HasFlag(StoryFlag::Started); }
bool IsStarted() { return With<Controller>(false, &Controller::isStarted); }
void SetStarted() {
    With<Controller>([](Controller& c) { c.isStarted = true; });
}
bool IsStoryActive() { return With<Controller>(false, &Controller::IsStoryActive); }
bool IsRestoring() { return With<Controller>(false, &Controller::IsRestoring); }

void LoadScript(int thread, Bytes script) {
    if (auto* runtime = GetRuntime()) runtime->LoadThreadCode(thread, std::move(script));
}
void SetPendingCode(int thread, Bytes script, std::uint32_t entryKey) {
    With<Controller>(&Controller::SetPendingCode, thread, std::move(script), entryKey);
}
void SetPendingCodeAtLabel(int thread, Bytes script, std::string_view label) {
    SetPendingCode(thread, std::move(script), NameKey(label));
}
int GetThreadCount() {
    const auto* runtime = GetRuntime();
    return runtime ? runtime->ThreadCount() : 0;
}

void EnterClickWait(bool asLine) {
    With<Controller>(&Controller::EnterClickWait, asLine);
    if (!Story::sound) return;
    Story::sound->ClearVoices();
    Story::sound->ClearSe(false);
}
void MarkLineRead(std::int32_t offset) { With<Controller>(&Controller::MarkLineReadAt, offset); }
void MarkCurrentLineRead() {
    const std::int32_t id = Story::history ? Story::history->CurrentLineId() : -1;
    if (GameVariables::HasLine(id)) GameVariables::SetFlag(id);
}
bool IsLineRead(std::int32_t offset) { return With<Controller>(false, &Controller::IsLineRead, offset); }
std::int32_t GetItemLineId() {
    IStoryLine* line = Story::CurrentLine();
    return line ? line->GetLineIndex() : -1;
}
std::int32_t GetRecordedLineValue() { return With<Controller>(-1, &Controller::recordedLineValue); }
std::int32_t GetRecordedLineId() { return With<Controller>(-1, &Controller::recordedLineId); }

void SetFlagAt(std::int32_t bank, std::int32_t bit) {
    if (GameVariables::HasBank(bank)) GameVariables::SetFlagAt(bank, bit);
}
bool IsFlagSetAt(std::int32_t bank, std::int32_t bit) {
    return GameVariables::HasBank(bank) && GameVariables::IsFlagSetAt(bank, bit);
}

bool IsMenuLocked() { return HasFlag(StoryFlag::MenuLocked); }
void SetMenuLock(bool on) { SetFlag(StoryFlag::MenuLocked, on); }
void SetSkipBlocked(bool on) { With<Controller>(&Controller::SetSkipBlocked, on); }
void SetShadowPaused(bool on) { SetFlag(StoryFlag::LookAheadHeld, on); }
void SetLineMarkA(bool off) { SetFlag(StoryFlag::LineMarkA, !off); }
void SetLineMarkB(bool off) { SetFlag(StoryFlag::LineMarkB, !off); }
void SetLineRecording(bool off) { SetFlag(StoryFlag::RecordsLines, !off); }
bool IsLineMarkA() { return HasFlag(StoryFlag::LineMarkA); }
bool IsLineMarkB() { return HasFlag(StoryFlag::LineMarkB); }
bool IsLineRecording() { return HasFlag(StoryFlag::RecordsLines); }

bool OpenMenuWindow1() { return With<Controller>(false, &Controller::OpenMenuWindow1); }
bool OpenMenuWindow2() { return With<Controller>(false, &Controller::OpenMenuWindow2); }

DisplayState* GetDisplayState() {
    return With<Controller>(static_cast<DisplayState*>(nullptr),
                            [](Controller& c) { return c.display.get(); });
}
ScreenEffectParams* GetScreenEffect() {
    return With<Controller>(static_cast<ScreenEffectParams*>(nullptr),
                            [](Controller& c) { return c.screenEffect.get(); });
}
TintSet* GetTint() {
    return With<Controller>(static_cast<TintSet*>(nullptr), [](Controller& c) { return c.tint.Get(); });
}
bool GetCameraStateFlag() {
    const auto* display = GetDisplayState();
    return display && display->IsAnimating();
}
void ApplyCameraState(bool on) { With<Controller>(&Controller::ApplyCameraState, on); }
void ApplyCurve(bool on) { With<Controller>(&Controller::ApplyCurve, on); }
bool IsEffectActive(int kind) { return With<Controller>(false, &Controller::IsEffectActive, kind); }
bool IsEffectRunning(int kind) { return With<Controller>(false, &Controller::IsEffectRunning, kind); }
std::optional<ValueCurve> GetSharedCurve() {
    return With<Controller>(std::optional<ValueCurve>(), &Controller::sharedCurve);
}
void SetSharedCurve(std::optional<ValueCurve> curve) {
    With<Controller>([&](Controller& c) { c.sharedCurve = std::move(curve); });
}

void WriteState(ByteStreamWriter& writer) { With<Controller>(&Controller::WriteState, writer); }
Task<> RestoreAsync(SharedReader reader) {
    if (Controller::HasInstance()) co_await Controller::Instance()->ReadStateAsync(std::move(reader));
}

}  // namespace mirelane::GameApi
