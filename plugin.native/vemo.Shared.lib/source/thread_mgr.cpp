/*
 * Keeps pointers to threads in two lists under one lock: the admitted and the retired. A thread
 * moves itself to the second list as it ends, and Reap destroys those there that called Exit;
 * others stay until their owner destroys them.
 */
#include "vemo_thread_mgr.h"

namespace vemo {

vemo_ThreadMgr::vemo_ThreadMgr() : vemo_Singleton(this) {
    live.reserve(capacity);
    finished.reserve(capacity);
    lock.Init("vemo_ThreadMgr");
}

bool vemo_ThreadMgr::Admit(vemo_Thread* thread) {
    const vemo_ScopedLock locked(lock);
    if (live.size() == capacity) return false;
    live.Append(thread);
    return true;
}

void vemo_ThreadMgr::Forget(vemo_Thread* thread) {
    const vemo_ScopedLock locked(lock);
    std::erase(live, thread);
    std::erase(finished, thread);
}

void vemo_ThreadMgr::RetireThread(vemo_Thread* thread) {
    const vemo_ScopedLock locked(lock);
    // A thread that Destroy has already forgotten must not be listed again, or the pointer could
    // outlive its object.
    if (std::erase(live, thread) && finished.size() < capacity) finished.Append(thread);
}

// Destroy runs without the lock, which it takes itself in Forget.
void vemo_ThreadMgr::Reap() {
    while (vemo_Thread* thread = TakeEnded()) thread->Destroy();
}

vemo_Thread* vemo_ThreadMgr::TakeEnded() {
    const vemo_ScopedLock locked(lock);
    const auto ended = std::ranges::find_if(finished, [](auto* thread) { return !thread->IsJoinable(); });
    if (ended == finished.end()) return nullptr;
    vemo_Thread* thread = *ended;
    finished.erase(ended);
    return thread;
}

}  // namespace vemo
