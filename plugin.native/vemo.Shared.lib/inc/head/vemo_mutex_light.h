#pragma once

#include <mutex>
#include <string>

namespace vemo {

/// A named lock that its holder may take again. Before `Init` and after `Term` it locks nothing.
class vemo_MutexLight {
public:
    void Init(const char* name);
    void Term();

    void Lock();
    bool TryLock();
    void Unlock();

    std::string name;

private:
    std::recursive_mutex mutex;
    bool active = false;
};

/// Holds a lock for the length of a scope.
class vemo_ScopedLock {
public:
    explicit vemo_ScopedLock(vemo_MutexLight& taken) : mutex(taken) { mutex.Lock(); }
    ~vemo_ScopedLock() { mutex.Unlock(); }
    vemo_ScopedLock(const vemo_ScopedLock&) = delete;
    vemo_ScopedLock& operator=(const vemo_ScopedLock&) = delete;

private:
    vemo_MutexLight& mutex;
};

}  // namespace vemo
