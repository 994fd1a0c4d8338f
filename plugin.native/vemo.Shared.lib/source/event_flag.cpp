/*
 * Lets threads wait for bits that other threads set. Set and Cancel wake the waiters, and a wait
 * that ends clears its pattern, or all bits. Before Init and after Term, sets are ignored and
 * waits return at once.
 */
#include "vemo_event_flag.h"

namespace vemo {

std::string vemo_ShortName(const char* name, const char* fallback) {
    return std::string(name ? name : fallback).substr(0, 62);
}

void vemo_EventFlag::Init(const char* newName) {
    Term();
    const std::lock_guard lock(mutex);
    name = vemo_ShortName(newName, "event flag");
    cancelled = false;
    active = true;
}

void vemo_EventFlag::Term() {
    // Waiters have to be woken while the flag is still active, since Cancel does nothing
    // afterwards.
    Cancel();
    const std::lock_guard lock(mutex);
    active = false;
    bits = 0;
}

void vemo_EventFlag::Wait(std::uint32_t pattern, bool all, bool clearAll) {
    std::unique_lock lock(mutex);
    if (!active) return;
    changed.wait(lock, [&] { return cancelled || Holds(pattern, all); });
    cancelled = false;
    bits = clearAll ? 0 : bits & ~pattern;
}

// True while the pattern is still missing, so that a caller would have to wait.
bool vemo_EventFlag::Poll(std::uint32_t pattern, bool all) const {
    const std::lock_guard lock(mutex);
    return active && !cancelled && !Holds(pattern, all);
}

void vemo_EventFlag::Set(std::uint32_t newBits) {
    const std::lock_guard lock(mutex);
    if (!active) return;
    bits |= newBits;
    changed.notify_all();
}

void vemo_EventFlag::Cancel() {
    const std::lock_guard lock(mutex);
    if (!active) return;
    cancelled = true;
    changed.notify_all();
}

}  // namespace vemo
