#pragma once

#include <bit>
#include <cmath>
#include <cstdint>
#include <limits>

// Whole-number arithmetic as scripts and saved values rely on it: 32 bits, wrapping, never undefined.
namespace engine {

/// Cuts off the fraction; a value that does not fit gives the smallest int.
inline std::int32_t ToInt(double value) {
    constexpr double limit = 2147483648.0;
    const bool fits = value > -limit - 1.0 && value < limit;
    return fits ? static_cast<std::int32_t>(value) : std::numeric_limits<std::int32_t>::min();
}

constexpr std::int32_t WrapAdd(std::int32_t a, std::int32_t b) {
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) + static_cast<std::uint32_t>(b));
}
constexpr std::int32_t WrapSubtract(std::int32_t a, std::int32_t b) {
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
}
constexpr std::int32_t WrapMultiply(std::int32_t a, std::int32_t b) {
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) * static_cast<std::uint32_t>(b));
}
constexpr std::int32_t WrapNegate(std::int32_t a) { return WrapSubtract(0, a); }

/// Shifts use the low five bits of the count.
constexpr std::int32_t ShiftLeft(std::int32_t a, std::int32_t count) {
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) << (count & 31));
}
constexpr std::int32_t ShiftRight(std::int32_t a, std::int32_t count) { return a >> (count & 31); }

/// The smallest int divided by -1 wraps. The caller tests for a divisor of 0.
constexpr std::int32_t WrapDivide(std::int32_t a, std::int32_t b) { return b == -1 ? WrapNegate(a) : a / b; }
constexpr std::int32_t WrapRemainder(std::int32_t a, std::int32_t b) { return b == -1 ? 0 : a % b; }

/// Between `low` and `high`; with crossed limits the upper one wins, where std::clamp is undefined.
template <class T>
constexpr T Clamp(T value, T low, T high) {
    if (value > high) return high;
    return value < low ? (low < high ? low : high) : value;
}
template <class T>
constexpr T Clamp01(T value) {
    return Clamp(value, T(0), T(1));
}

/// The smallest multiple of `step` that is not below `n`.
template <class T>
constexpr T RoundUp(T n, T step) {
    return (n + step - 1) / step * step;
}

}  // namespace engine
