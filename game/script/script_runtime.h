#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "game/script/script_interpreter.h"

namespace mirelane {

/// Takes the story text that stands in a script's code, character by character.
struct IScriptTextSink {
    virtual ~IScriptTextSink() = default;
    /// False ends the thread's frame behind this character.
    virtual bool AppendText(std::string_view character) = 0;
    virtual void AppendLineBreak() = 0;
};

/// All script threads of a running story, and what they can call.
///
/// Threads have the numbers 0 to n - 1. A number above means the last thread. One below 0 means every thread,
/// or for a question about a switch any of them; for other questions, thread 0.
class ScriptRuntime {
public:
    /// A thread for each stack size.
    explicit ScriptRuntime(std::span<const int> stackSizes);
    ScriptRuntime(const ScriptRuntime&) = delete;
    /// Stops the threads, also when one of them is the reason.
    ~ScriptRuntime();

    /// Runs every thread until its frame ends.
    void Tick();
    int ThreadCount() const { return static_cast<int>(threads->size()); }

    // What scripts call. A number is taken once; a second built-in with it is refused.

    BuiltinRegistryPair registries;
    bool RegisterStackBuiltin(const ScriptBuiltin& builtin) { return registries.stack.Register(builtin); }
    bool RegisterCodeBuiltin(const ScriptBuiltin& builtin) { return registries.code.Register(builtin); }
    /// Takes whichever of the two registries the built-in's form asks for.
    bool Register(const ScriptBuiltin& builtin);
    Flow CallStackBuiltin(std::int32_t id, ScriptArgs& args, bool dryRun) const {
        return registries.stack.Invoke(id, args, dryRun);
    }
    Flow CallCodeBuiltin(std::int32_t id, ScriptArgs& args, bool dryRun) const {
        return registries.code.Invoke(id, args, dryRun);
    }

    // What hears of the scripts. Both may be missing.

    IScriptTextSink* textSink = nullptr;
    /// Hears Jump for one that is always taken, and JumpIfTrue for any that depended on something.
    std::function<void(UnitKind)> jumpListener;
    /// False ends the thread's frame.
    bool PutText(std::string_view text) const { return !textSink || textSink->AppendText(text); }
    void EndText() const {
        if (textSink) textSink->AppendLineBreak();
    }
    void NotifyJump(UnitKind kind) const {
        if (jumpListener) jumpListener(kind);
    }

    // Starting. An entry key is the NameKey of a label; 0 is the start of the script.

    /// False when the thread runs already, or for bytes that are no script. The shadow can mirror the thread.
    bool StartThread(int id, std::span<const std::uint8_t> script, std::uint32_t entryKey, bool mirror);
    bool StartThreadAtLabel(int id, std::span<const std::uint8_t> script, std::string_view label,
                            bool mirror) {
        return StartThread(id, script, NameKey(label), mirror);
    }
    /// The thread begins this script when its run ends; below 0, the shadow does.
    void SetPendingCode(int id, Bytes script, std::uint32_t entryKey);
    void SetPendingCodeByName(int id, Bytes script, std::string_view label) {
        SetPendingCode(id, std::move(script), label.empty() ? 0 : NameKey(label));
    }
    /// Loads a script so that a snapshot can be read back into it; below 0, into the shadow.
    bool LoadThreadCode(int id, std::span<const std::uint8_t> script);
    void LoadCodeAll(std::span<const std::uint8_t> script);

    // Control

    void StopThread(int id);
    void HoldThread(int id);
    void PauseThread(int id) { SetStatus(id, Status::Paused, true); }
    void ResumeThread(int id) { SetStatus(id, Status::Paused, false); }
    /// The thread's next run does nothing.
    void SkipThreadFrame(int id) { SetStatus(id, Status::SkipFrame, true); }
    /// Tells all threads whether they run through the story unseen. Nothing else ends that: whoever switches
    /// it on for a fast-forward run must switch it off at the end.
    void SetAllThreadsModeBit(bool on) { SetStatus(-1, Status::FastForward, on); }
    bool IsThreadRunning(int id) const { return HasStatus(id, Status::Running); }
    bool IsThreadPaused(int id) const { return HasStatus(id, Status::Paused); }

    void SetThreadFlag(int id, int flag);
    void ClearThreadFlag(int id, int flag);
    /// Clears all flags of the thread, and its float.
    void ClearThreadFlags(int id);
    bool GetThreadFlag(int id, int flag) const;
    void SetThreadInt(int id, std::int32_t value);
    void SetThreadFloat(int id, float value);
    std::int32_t GetThreadInt(int id) const { return Thread(id).values.intValue; }
    float GetThreadFloat(int id) const { return Thread(id).values.floatValue; }

    int GetThreadStackHighWater(int id) const { return Thread(id).Stack().HighWater(); }
    int GetThreadStackTop(int id) const { return Thread(id).Stack().Top(); }
    int GetThreadCodePosition(int id) const { return Thread(id).Code().position; }
    std::uint32_t GetThreadImageWordA(int id, int index) const { return Thread(id).Code().GetWordA(index); }
    /// Word 0 is the read mark of the script's first line.
    std::uint32_t GetThreadImageWordB(int id, int index) const { return Thread(id).Code().GetWordB(index); }

    // The shadow runs ahead of a thread without doing anything, so that what the story needs next can be
    // loaded.

    void SyncShadow();
    /// True when the shadow took over the thread's state, because that began another script.
    bool RunShadow();

    void WriteState(ByteStreamWriter& writer) const;
    /// A thread that the state names must exist.
    void ReadState(ByteStreamReader& reader);
    /// For the first thread, after it was read back in the middle of a line.
    void FollowLine(int line);

private:
    using Threads = std::vector<std::unique_ptr<ScriptInterpreter>>;
    using Status = ScriptInterpreter::Status;

    ScriptInterpreter& Thread(int id) const;
    template <class Action>
    void ForThreads(int id, Action action);
    /// Leaves out a thread that does not run, but takes the shadow along.
    template <class Action>
    void ForRunning(int id, Action action);
    template <class Test>
    bool AnyThread(int id, Test test) const;
    void SetStatus(int id, Status bit, bool on);
    bool HasStatus(int id, Status bit) const;

    // Shared with the loops that run them: a script may end the story, and with it this object.
    std::shared_ptr<Threads> threads;
    std::shared_ptr<ScriptInterpreter> shadow;
};

}  // namespace mirelane
