#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "game/foundation/variables/flag_set.h"
#include "game/script/builtin_registry.h"
#include "game/script/script_code.h"
#include "game/script/script_frames.h"
#include "game/script/script_stack.h"

namespace mirelane {

class ScriptRuntime;

/// What the game notes down about a thread: why it waits, and two numbers that belong to that.
struct ScriptThreadValues {
    FlagSet waitFlags{128};
    float floatValue = 0;
    std::int32_t intValue = 0;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(waitFlags, floatValue, intValue);
    }
};

/// One script thread. Each frame it runs its code until an instruction ends the frame for it.
class ScriptInterpreter {
public:
    /// Saved by number.
    enum class Status {
        Running,
        Held,
        EndFrame,
        Shadow,       // looks ahead: every built-in is a dry run, and no text goes out
        FastForward,  // runs through the story unseen
        Unused,
        CodeLoaded,  // began another script at the end of its last run
        Paused,
        SkipFrame,
        InStringLiteral,
        Count
    };

    ScriptInterpreter(ScriptRuntime& owner, bool isShadow);
    ScriptInterpreter(const ScriptInterpreter&) = delete;

    ScriptThreadValues values;

    /// Gives the thread its number and an empty stack.
    void Init(int threadId, int stackBytes);
    /// Begins a script at a label. False without a stack or a script.
    bool Start(std::shared_ptr<const ScriptImage> script, std::uint32_t entryKey);
    void Run();
    /// Ends the thread, also from within its own run.
    void Stop();

    bool Is(Status bit) const { return status.Get(bit); }
    void Set(Status bit, bool on = true) { status.Set(bit, on); }

    /// Takes over a script, so that a saved place in it can be read back.
    void LoadCode(std::shared_ptr<const ScriptImage> script);
    /// A thread that was read back while it waited at a line goes there. The line may have moved since the
    /// save was made, with all that its scene has gained or lost.
    void FollowLine(int line);
    /// The thread begins this script when its run ends. Bytes that are no script change nothing.
    void SetPendingCode(Bytes script, std::uint32_t entryKey);

    int Id() const { return id; }
    const ScriptStack& Stack() const { return stack; }
    const ScriptCode& Code() const { return code; }
    const ScriptFrameTable& Frames();
    /// Notes in the innermost function's parameters what their slots hold now.
    void CaptureFrameValues();

    /// The text on the stack (a reference below 0) or in the code, or none. `drop` takes it off the stack
    /// when it lies on top.
    std::optional<std::string_view> ResolveString(std::int32_t reference, bool drop);

    /// Makes a shadow like the thread it mirrors. Any other thread stays as it is.
    void CopyState(const ScriptInterpreter& source);

    template <class Stream>
    void Serialise(Stream& s) {
        const bool isShadow = Is(Status::Shadow), isFastForward = Is(Status::FastForward);
        SettleFrames();
        s.Value(stack, code, values, id, frameBase, args.index, args.inCode, status, frames);
        // How the thread runs now is not the snapshot's business: one taken on a fast-forward run would bring
        // that back for good.
        Set(Status::Shadow, isShadow);
        Set(Status::FastForward, isFastForward);
    }

private:
    friend class ScriptArgs;

    struct PendingCode {
        Bytes script;
        std::uint32_t entryKey = 0;
    };

    /// A function that was entered by a shortcut. All about its parameters follows from these two.
    struct QuickFrame {
        std::int32_t function = 0;  // where its declarations begin
        std::int32_t base = 0;
    };

    /// False when the thread broke down.
    bool RunUnits();
    /// Runs on as long as units only compute, and stops in front of the first one that does more.
    void TakeShortcuts();
    void Leave(const Shortcut* next, std::int32_t top, std::int32_t base);
    /// Writes the quick frames out, into the table.
    void SettleFrames();
    void PopFrame() { quickFrames.empty() ? frames.Pop() : quickFrames.pop_back(); }
    /// Back to the first instruction of another script.
    void Begin(std::shared_ptr<const ScriptImage> script, std::uint32_t entryKey);

    /// A missing text comes before all others.
    static int CompareTexts(std::optional<std::string_view> left, std::optional<std::string_view> right);

    void MarkInstruction();
    void RewindInstruction();

    // The instructions. False ends the frame.
    bool Step(const ScriptUnit& unit);
    bool StepText();
    bool CallBuiltin(const BuiltinRegistry& builtins, std::int32_t number);
    void JumpTo(std::int32_t position, UnitKind reportedAs);
    void Call(std::int32_t function);
    void Return(const ScriptUnit& unit);
    void DeclareParam(const ScriptUnit& unit);
    void EnterFunction();
    void AddToSlot(const ScriptUnit& unit, int amount);
    void Convert(const ScriptUnit& unit);
    void Unary(const ScriptUnit& unit, auto onInt, auto onFloat);
    void Arithmetic(const ScriptUnit& unit, auto onInts, auto onFloats);
    void Compare(const ScriptUnit& unit, auto holds);
    void CompareNumbers(const ScriptUnit& unit, auto holds);

    ScriptRuntime& owner;
    ScriptStack stack;
    ScriptCode code;
    ScriptArgs args{*this};
    ScriptFrameTable frames;
    std::vector<QuickFrame> quickFrames;  // above those of the table; most end before anybody asks for them
    ScriptParamList declared;             // by the function that is about to begin
    std::optional<PendingCode> pendingCode;
    std::int32_t id = 0;
    std::int32_t frameBase = 0;
    int jumpsLeft = 0;
    int retries = 0;  // of the present call
    FlagSet status{static_cast<int>(Status::Count)};
};

}  // namespace mirelane
