#pragma once

#include "vemo_New_inl.h"
#include "vemo_mutex_light.h"
#include "vemo_thread.h"

namespace vemo {

/// Knows the live threads, and collects those that have ended until the main thread clears them away.
class vemo_ThreadMgr : public vemo_New, public vemo_Singleton<vemo_ThreadMgr> {
public:
    static constexpr std::size_t capacity = 64;

    vemo_ThreadMgr();

    /// False when there are as many live threads as may be.
    bool Admit(vemo_Thread* thread);
    void Forget(vemo_Thread* thread);
    /// Called by each thread as its last step.
    void RetireThread(vemo_Thread* thread);
    /// Destroys the threads that ended by themselves.
    void Reap();

private:
    vemo_Thread* TakeEnded();

    // Workers append here, so neither list may ever grow: the player's memory is for the main thread alone.
    vemo_traverse<vemo_Thread*> live, finished;
    vemo_MutexLight lock;
};

}  // namespace vemo
