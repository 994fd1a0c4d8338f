/*
 * Drives one script thread from frame to frame. Start or a pending script goes through Begin,
 * which resets the thread, and Run then decodes and executes units until one ends the frame, the
 * jumps run out or the thread breaks down. Status bits carry the outcome between runs and to the
 * runtime. Anything that looks at the parameter records goes through SettleFrames first, because
 * some frames exist only in short form until then.
 */
#include "game/script/script_interpreter.h"

#include <bit>

#include "game/script/script_runtime.h"

namespace mirelane {
namespace {

// How far a thread may jump about in one run before its frame ends anyway. A shadow's built-ins never make it
// wait, so that a loop which waits for an answer would hold it for good; it gets little time for that.
constexpr int jumpsPerRun = 100'000;
constexpr int jumpsPerShadowRun = 2'000;

}  // namespace

ScriptInterpreter::ScriptInterpreter(ScriptRuntime& owner, bool isShadow) : owner(owner) {
    Set(Status::Shadow, isShadow);
}

void ScriptInterpreter::Init(int threadId, int stackBytes) {
    id = threadId;
    stack = ScriptStack(stackBytes);
    pendingCode.reset();
}

bool ScriptInterpreter::Start(std::shared_ptr<const ScriptImage> script, std::uint32_t entryKey) {
    if (!script || stack.CapacityInBytes() == 0) return false;
    Begin(std::move(script), entryKey);
    return true;
}

// Shadow, FastForward and SkipFrame are left as they were, and so are the wait values; only what
// belongs to the old script's run is reset.
void ScriptInterpreter::Begin(std::shared_ptr<const ScriptImage> script, std::uint32_t entryKey) {
    code.LoadFromBytes(std::move(script), entryKey);
    stack.Clear();
    frames.Clear();
    quickFrames.clear();
    declared = {};
    frameBase = 0;
    args.index = 0;
    Set(Status::Running);
    for (Status bit : {Status::Held, Status::EndFrame, Status::Paused, Status::InStringLiteral})
        Set(bit, false);
}

void ScriptInterpreter::LoadCode(std::shared_ptr<const ScriptImage> script) {
    SettleFrames();  // while their code is there
    code.LoadFromBytes(std::move(script), 0);
}

void ScriptInterpreter::FollowLine(int line) {
    const std::int32_t place = code.image ? code.image->Table().GetValueByName(LineLabel(line)) : 0;
    // A label value of 0 means that the line is not there, and the thread stays put. Both
    // positions move together, so that a rewind cannot lead back to the old place.
    if (place != 0 && place != code.position) code.position = code.instructionStart = place;
}

void ScriptInterpreter::SetPendingCode(Bytes script, std::uint32_t entryKey) {
    pendingCode = {std::move(script), entryKey};
}

void ScriptInterpreter::Stop() {
    Set(Status::Running, false);
    Set(Status::Held, false);
    Set(Status::Paused, false);
    // This is what stops RunUnits when the call comes from a built-in in the middle of a run.
    Set(Status::EndFrame);
    values.waitFlags.Clear();
}

void ScriptInterpreter::Run() {
    if (!Is(Status::Running) || Is(Status::Held) || Is(Status::Paused)) return;
    if (Is(Status::SkipFrame)) return Set(Status::SkipFrame, false);
    Set(Status::EndFrame, false);
    Set(Status::CodeLoaded, false);
    if (!RunUnits()) return Set(Status::Running, false);

    // Taken out before it is loaded, so bytes that are no script are dropped and not tried again
    // each frame. The new script runs its first unit in the next run.
    const auto next = std::exchange(pendingCode, {});
    auto script = next ? ScriptImage::Load(next->script) : nullptr;
    if (!script) return;
    Begin(std::move(script), next->entryKey);
    Set(Status::CodeLoaded);
}

bool ScriptInterpreter::RunUnits() {
    jumpsLeft = Is(Status::Shadow) ? jumpsPerShadowRun : jumpsPerRun;
    for (;;) {
        // A built-in can end the whole story and take the owner away. It tells the thread to end its frame.
        if (Is(Status::EndFrame)) return true;
        if (stack.GetError() != ScriptStack::Error::None) return false;
        TakeShortcuts();
        // Set behind the shortcuts, so that a rewind returns to the unit decoded below and does
        // not repeat what they have already computed.
        MarkInstruction();
        // Running out of jumps is no breakdown: the thread goes on from here in its next run.
        if (jumpsLeft <= 0) return true;
        const ScriptUnit unit = code.DecodeNext();
        if (unit.length == 0) return false;
        if (unit.Has(CharacterUnit) ? !StepText() : !Step(unit)) return true;
    }
}

void ScriptInterpreter::MarkInstruction() {
    code.MarkInstruction();
    stack.MarkTop();
}

void ScriptInterpreter::RewindInstruction() {
    code.RewindToInstruction();
    stack.RestoreTop();
}

std::optional<std::string_view> ScriptInterpreter::ResolveString(std::int32_t reference, bool drop) {
    // From 0 up a reference is a position in the code, where there is nothing to drop.
    if (reference >= 0) return code.image ? code.image->LiteralAt(reference) : std::nullopt;
    const auto text = stack.ReadStringAt(reference);
    if (drop) stack.DropText(reference);
    return text;
}

const ScriptFrameTable& ScriptInterpreter::Frames() {
    SettleFrames();
    return frames;
}

void ScriptInterpreter::CaptureFrameValues() {
    using Kind = ScriptParamRecord::Kind;
    SettleFrames();
    if (!frames.Top()) return;
    for (ScriptParamRecord& param : frames.Top()->records) {
        const auto value = stack.Read(param.slot);
        if (!value) continue;
        if (param.kind == Kind::Int) param.intValue = *value;
        if (param.kind == Kind::Float) param.floatValue = std::bit_cast<float>(*value);
        if (param.kind == Kind::String) param.stringValue = ResolveString(*value, false).value_or("");
    }
}

void ScriptInterpreter::CopyState(const ScriptInterpreter& source) {
    if (!Is(Status::Shadow)) return;
    stack = source.stack;
    code = source.code;
    frames.CopyFrom(source.frames);
    quickFrames = source.quickFrames;
    frameBase = source.frameBase;
    args.index = source.args.index;
    args.inCode = source.args.inCode;
    // Brings over the source's bits, including a cleared Shadow, which is why that one is set
    // again. The number, wait values and pending script stay the shadow's own.
    status = source.status;
    Set(Status::Shadow);
}

}  // namespace mirelane
