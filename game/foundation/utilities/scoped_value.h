#pragma once

#include <utility>

namespace mirelane {

/// Sets a variable for as long as this lives, whichever way out is taken:
///
///     const ScopedValue busyNow(busy, true);
template <class T>
class ScopedValue {
public:
    ScopedValue(T& variable, T value)
        : variable(variable), before(std::exchange(variable, std::move(value))) {}
    ScopedValue(const ScopedValue&) = delete;
    ~ScopedValue() { variable = std::move(before); }

private:
    T& variable;
    T before;
};

/// Counts one more for as long as this lives.
class ScopedCount {
public:
    explicit ScopedCount(int& count) : count(count) { ++count; }
    ScopedCount(const ScopedCount&) = delete;
    ~ScopedCount() { --count; }

private:
    int& count;
};

}  // namespace mirelane
