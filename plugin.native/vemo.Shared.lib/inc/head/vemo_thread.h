#pragma once

#include <chrono>
#include <cstdint>
#include <thread>

#include "vemo_event_flag.h"

namespace vemo {

class vemo_Thread;

/// What a thread's entry function is handed.
struct vemo_ThreadCall {
    vemo_Thread* self = nullptr;
    void* argument = nullptr;
};

struct vemo_ThreadParam {
    using Entry = void (*)(const vemo_ThreadCall& call);

    std::uint32_t priority = 0;
    Entry entry = nullptr;
    void* argument = nullptr;
    const char* name = nullptr;
};

/// A worker that waits to be started, runs its entry function once for each start, and can be created anew
/// after it has ended. All but the last three operations belong to the main thread.
class vemo_Thread {
public:
    vemo_Thread() = default;
    ~vemo_Thread() { Destroy(); }
    vemo_Thread(const vemo_Thread&) = delete;
    vemo_Thread& operator=(const vemo_Thread&) = delete;

    /// Ends an earlier thread first. False when the manager has no place left or the system no thread.
    bool Create(const vemo_ThreadParam& param);
    /// Asks the thread to stop and waits until it has ended; nothing of it touches this object afterwards.
    void Destroy();

    /// False when no thread is there to run.
    bool Start();
    bool SetArgumentAndStart(void* argument);
    void WaitFinished();
    /// No further run begins; one that is under way is not asked to stop.
    void RequestQuit();
    /// Of the id that the thread notes when it begins.
    const std::thread::id* ThreadIdAddress() const { return &ownId; }

    /// False as well once the entry function has called `Exit`: the thread then ends by itself.
    bool IsJoinable() const;
    /// From the start until the entry function has returned.
    bool IsRunning() const;

    /// For the entry function: whether it should return early.
    bool IsStopRequested() const;
    /// For the entry function: makes this run the last one. Returns the code.
    int Exit(int code);
    /// For the entry function: waits for the time to pass, or for a start, a stop or a quit.
    void Sleep(std::chrono::microseconds time);

    std::string name;
    std::uint32_t priority = 0;  // for the owner's use; the system's own scheduling is left alone

private:
    void Run();

    std::thread thread;
    vemo_ThreadParam::Entry entry = nullptr;
    vemo_EventFlag finished;  // bit 1: a run has ended

    mutable std::mutex mutex;  // guards what follows
    std::condition_variable wake;
    vemo_ThreadCall call;
    bool running = false;
    bool stop = false;
    bool quit = false;
    bool exited = false;
    bool left = false;  // the thread takes no start any more
    std::thread::id ownId;
};

}  // namespace vemo
