/*
 * A mutex with a switch: before Init and after Term, Lock and Unlock do nothing and TryLock gives
 * false.
 */
#include "vemo_mutex_light.h"

namespace vemo {

void vemo_MutexLight::Init(const char* newName) {
    name = newName ? newName : "";
    active = true;
}

void vemo_MutexLight::Term() {
    name.clear();
    active = false;
}

void vemo_MutexLight::Lock() {
    if (active) mutex.lock();
}

bool vemo_MutexLight::TryLock() { return active && mutex.try_lock(); }

void vemo_MutexLight::Unlock() {
    if (active) mutex.unlock();
}

}  // namespace vemo
