#pragma once

#include <condition_variable>
#include <cstdint>
#include <mutex>
#include <string>

namespace vemo {

/// The names of threads and event flags are kept short.
std::string vemo_ShortName(const char* name, const char* fallback);

/// 32 bits that one thread sets and another waits for. Before `Init` and after `Term` nothing waits.
class vemo_EventFlag {
public:
    ~vemo_EventFlag() { Term(); }

    void Init(const char* name);
    void Term();

    /// Waits until the bits are exactly `pattern` (with `all`) or hold any bit of it, then clears all bits or
    /// those of the pattern.
    void Wait(std::uint32_t pattern, bool all, bool clearAll);
    /// Whether `Wait` would have to wait.
    bool Poll(std::uint32_t pattern, bool all) const;
    void Set(std::uint32_t newBits);
    /// Lets one waiter go, now or when it comes.
    void Cancel();

    std::string name;

private:
    bool Holds(std::uint32_t pattern, bool all) const {
        return all ? bits == pattern : (bits & pattern) != 0;
    }

    mutable std::mutex mutex;
    std::condition_variable changed;
    bool active = false;
    std::uint32_t bits = 0;
    bool cancelled = false;
};

}  // namespace vemo
