/*
 * Owns the script threads and one shadow, which mirrors the thread whose number it carries. Tick
 * runs the threads and RunShadow the shadow, while the other calls start, control, save and
 * restore them. A negative number stands for all threads in some calls and for the shadow in
 * others. Built-ins may destroy the runtime while a thread runs, so both run calls hold on to what
 * they run.
 */
#include "game/script/script_runtime.h"

namespace mirelane {

using Status = ScriptInterpreter::Status;

namespace {

constexpr int smallestStack = 4096;
constexpr int stackStep = 256;

}  // namespace

ScriptRuntime::ScriptRuntime(std::span<const int> stackSizes)
    : threads(std::make_shared<Threads>()), shadow(std::make_shared<ScriptInterpreter>(*this, true)) {
    for (int size : stackSizes) {
        threads->push_back(std::make_unique<ScriptInterpreter>(*this, false));
        // The thread is already in the list, so its number equals its index. Sizes have a floor
        // and are rounded up: 100 becomes 4096, and 5000 becomes 5120.
        threads->back()->Init(ThreadCount() - 1, RoundUp(std::max(size, smallestStack), stackStep));
    }
}

ScriptRuntime::~ScriptRuntime() {
    // A thread that is in the middle of its run sees the end of its frame and touches the owner no
    // more.
    for (const auto& thread : *threads) thread->Stop();
    shadow->Stop();
}

void ScriptRuntime::Tick() {
    // Keeps the threads alive if a built-in destroys this object during the loop. The destructor
    // has stopped them by then, so the remaining ones return at once. Nothing behind the loop may
    // use a member.
    const auto running = threads;
    for (const auto& thread : *running) thread->Run();
}

bool ScriptRuntime::Register(const ScriptBuiltin& builtin) {
    return builtin.form == ScriptBuiltin::Form::Stack ? RegisterStackBuiltin(builtin)
                                                      : RegisterCodeBuiltin(builtin);
}

ScriptInterpreter& ScriptRuntime::Thread(int id) const {
    // Numbers out of range go to the nearest thread: with three threads, 7 means thread 2 and -1
    // means thread 0. Callers that give negative numbers another meaning must check them first.
    return *At(*threads, std::clamp(id, 0, std::max(0, ThreadCount() - 1)));
}

template <class Action>
void ScriptRuntime::ForThreads(int id, Action action) {
    if (id >= 0) return action(Thread(id));
    for (const auto& thread : *threads) action(*thread);
}

template <class Test>
bool ScriptRuntime::AnyThread(int id, Test test) const {
    if (id >= 0) return test(Thread(id));
    return std::ranges::any_of(*threads, [&](const auto& thread) { return test(*thread); });
}

// Starting

bool ScriptRuntime::StartThread(int id, std::span<const std::uint8_t> script, std::uint32_t entryKey,
                                bool mirror) {
    if (IsThreadRunning(id)) return false;
    ScriptInterpreter& thread = Thread(id);
    const auto image = ScriptImage::Load(script);
    if (!thread.Start(image, entryKey)) return false;
    if (mirror) {
        // Takes over the number and stack size, which ties the shadow to this thread. Both run the
        // same image.
        shadow->Init(thread.Id(), thread.Stack().CapacityInBytes());
        shadow->Start(image, entryKey);
    }
    return true;
}

void ScriptRuntime::SetPendingCode(int id, Bytes script, std::uint32_t entryKey) {
    (id < 0 ? *shadow : Thread(id)).SetPendingCode(std::move(script), entryKey);
}

bool ScriptRuntime::LoadThreadCode(int id, std::span<const std::uint8_t> script) {
    auto image = ScriptImage::Load(script);
    if (!image) return false;
    (id < 0 ? *shadow : Thread(id)).LoadCode(std::move(image));
    return true;
}

void ScriptRuntime::LoadCodeAll(std::span<const std::uint8_t> script) {
    const auto image = ScriptImage::Load(script);
    if (image) ForThreads(-1, [&](ScriptInterpreter& thread) { thread.LoadCode(image); });
}

// Control

template <class Action>
void ScriptRuntime::ForRunning(int id, Action action) {
    // A negative number reaches all threads and the shadow, running or not. Otherwise the thread
    // must run, and its shadow follows. That is asked only once, before the action, so stopping
    // the thread does not keep the shadow from being stopped too.
    if (id < 0) {
        ForThreads(id, action);
        action(*shadow);
    } else if (IsThreadRunning(id)) {
        action(Thread(id));
        if (shadow->Id() == Thread(id).Id()) action(*shadow);
    }
}

void ScriptRuntime::StopThread(int id) {
    ForRunning(id, [](ScriptInterpreter& thread) { thread.Stop(); });
}

void ScriptRuntime::HoldThread(int id) {
    ForRunning(id, [](ScriptInterpreter& thread) { thread.Set(Status::Held); });
}

// Also reaches threads that do not run, but leaves the shadow alone.
void ScriptRuntime::SetStatus(int id, Status bit, bool on) {
    ForThreads(id, [=](ScriptInterpreter& thread) { thread.Set(bit, on); });
}

bool ScriptRuntime::HasStatus(int id, Status bit) const {
    return AnyThread(id, [=](const ScriptInterpreter& thread) { return thread.Is(bit); });
}

void ScriptRuntime::SetThreadFlag(int id, int flag) {
    ForThreads(id, [=](ScriptInterpreter& thread) { thread.values.waitFlags.Set(flag); });
}

void ScriptRuntime::ClearThreadFlag(int id, int flag) {
    ForThreads(id, [=](ScriptInterpreter& thread) { thread.values.waitFlags.Reset(flag); });
}

void ScriptRuntime::ClearThreadFlags(int id) {
    // The whole number survives this; only the flags and the float are reset.
    ForThreads(id, [](ScriptInterpreter& thread) {
        thread.values.waitFlags.Clear();
        thread.values.floatValue = 0;
    });
}

bool ScriptRuntime::GetThreadFlag(int id, int flag) const {
    return AnyThread(id, [=](const ScriptInterpreter& thread) { return thread.values.waitFlags.Get(flag); });
}

void ScriptRuntime::SetThreadInt(int id, std::int32_t value) {
    ForThreads(id, [=](ScriptInterpreter& thread) { thread.values.intValue = value; });
}

void ScriptRuntime::SetThreadFloat(int id, float value) {
    ForThreads(id, [=](ScriptInterpreter& thread) { thread.values.floatValue = value; });
}

// The shadow

void ScriptRuntime::SyncShadow() {
    if (shadow->Is(Status::Running)) shadow->CopyState(Thread(shadow->Id()));
}

bool ScriptRuntime::RunShadow() {
    if (shadow->Id() >= ThreadCount()) return false;
    const ScriptInterpreter& mirrored = Thread(shadow->Id());
    // The bit stays set until the thread's next run. The shadow's old script is of no use then, so
    // it takes over the new state and does not run in this call.
    if (mirrored.Is(Status::CodeLoaded)) {
        shadow->CopyState(mirrored);
        return true;
    }
    const auto running = shadow;
    running->Run();
    return false;
}

// Saving

void ScriptRuntime::WriteState(ByteStreamWriter& writer) const {
    writer.Value(ThreadCount());
    // The number comes first because the reader needs it to pick the thread to fill. The shadow is
    // not written; ReadState copies it from its thread.
    for (const auto& thread : *threads) writer.Value(thread->Id(), *thread);
}

void ScriptRuntime::ReadState(ByteStreamReader& reader) {
    std::int32_t count;
    reader.ReadCount(count);
    while (count-- > 0) reader.Value(*At(*threads, reader.Read<std::int32_t>()));
    shadow->CopyState(Thread(shadow->Id()));
}

void ScriptRuntime::FollowLine(int line) {
    Thread(0).FollowLine(line);
    // Without this the shadow would go on from the place the thread has just left.
    shadow->CopyState(Thread(shadow->Id()));
}

}  // namespace mirelane
