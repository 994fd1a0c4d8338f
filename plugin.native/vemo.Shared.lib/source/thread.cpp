/*
 * Runs an entry function on a thread of its own whenever it is started. Create takes a place with
 * the manager and begins the thread, which sleeps in Run until Start sets running. Flags under the
 * mutex carry starts, stops and quits to it, and the event flag tells waiters that a run is over.
 * Once its loop ends, the thread reports to the manager, and Destroy joins it.
 */
#include "vemo_thread.h"

#include <system_error>

#include "vemo_thread_mgr.h"

namespace vemo {

bool vemo_Thread::Create(const vemo_ThreadParam& param) {
    Destroy();
    auto* manager = vemo_ThreadMgr::instance;
    if (!manager || !manager->Admit(this)) return false;

    name = vemo_ShortName(param.name, "VEMO_THREAD");
    priority = param.priority;
    entry = param.entry;
    call = {this, param.argument};
    finished.Init(name.c_str());
    try {
        thread = std::thread(&vemo_Thread::Run, this);
    } catch (const std::system_error&) {
        // Gives the place with the manager back.
        Destroy();
        return false;
    }
    return true;
}

void vemo_Thread::Destroy() {
    // Joining under the manager's lock would never end: the thread needs that lock to retire.
    if (auto* manager = vemo_ThreadMgr::instance) manager->Forget(this);
    if (thread.joinable()) {
        {
            const std::lock_guard lock(mutex);
            stop = true;
        }
        RequestQuit();
        thread.join();
    }
    finished.Term();
    running = stop = quit = left = exited = false;
}

void vemo_Thread::Run() {
    std::unique_lock lock(mutex);
    ownId = std::this_thread::get_id();
    while (!stop && !quit) {
        wake.wait(lock, [this] { return running || stop || quit; });
        if (!stop && !quit) {
            // A copy, since the argument may be replaced during the run. The entry function runs
            // unlocked because the methods meant for it take the mutex themselves.
            const vemo_ThreadCall current = call;
            lock.unlock();
            entry(current);
            lock.lock();
        }
        running = false;
        finished.Set(1);
    }
    left = true;
    running = false;  // a start that came too late
    finished.Set(1);
    // Reap calls IsJoinable, which takes this mutex, while it holds the manager's lock. Retiring
    // with the mutex held would take the two in the opposite order, and both threads could wait
    // forever.
    lock.unlock();
    vemo_ThreadMgr::instance->RetireThread(this);
}

bool vemo_Thread::Start() {
    const std::lock_guard lock(mutex);
    if (!thread.joinable() || exited) return false;
    stop = false;
    // Once the thread has left its loop, nothing would set running back to false, and WaitFinished
    // would never end.
    running = !left;
    wake.notify_all();
    return true;
}

bool vemo_Thread::SetArgumentAndStart(void* argument) {
    {
        const std::lock_guard lock(mutex);
        call.argument = argument;
    }
    return Start();
}

void vemo_Thread::WaitFinished() {
    // An earlier run that nobody waited for has left its bit behind, so one wait may not be enough.
    while (IsRunning()) finished.Wait(1, true, true);
}

void vemo_Thread::RequestQuit() {
    const std::lock_guard lock(mutex);
    quit = true;
    wake.notify_all();
}

bool vemo_Thread::IsJoinable() const {
    const std::lock_guard lock(mutex);
    return thread.joinable() && !exited;
}

bool vemo_Thread::IsRunning() const {
    const std::lock_guard lock(mutex);
    return running;
}

bool vemo_Thread::IsStopRequested() const {
    const std::lock_guard lock(mutex);
    return stop;
}

int vemo_Thread::Exit(int code) {
    const std::lock_guard lock(mutex);
    // The first ends the loop in Run; the second makes Start and IsJoinable answer false, by which
    // the manager knows a thread that ended by itself.
    stop = exited = true;
    wake.notify_all();
    return code;
}

void vemo_Thread::Sleep(std::chrono::microseconds time) {
    using Clock = std::chrono::steady_clock;
    const auto now = Clock::now();
    // A time such as microseconds::max() would overflow when added to now, so it becomes a wait
    // until the clock's last moment.
    const bool endless =
        time > std::chrono::duration_cast<std::chrono::microseconds>(Clock::time_point::max() - now);
    std::unique_lock lock(mutex);
    // The flags are checked first, because a stop that came before the wait wakes nobody any more.
    // The wait has no condition, so a start ends it too, and it may end early.
    if (!stop && !quit) wake.wait_until(lock, endless ? Clock::time_point::max() : now + time);
}

}  // namespace vemo
