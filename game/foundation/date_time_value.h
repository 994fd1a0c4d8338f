#pragma once

#include <cstdint>

namespace mirelane {

/// A moment of the calendar. Dates that don't exist, and years outside of 1 to 9999, raise an ArgumentError.
struct DateTimeValue {
    std::int32_t year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;

    /// By the player's clock.
    static DateTimeValue Now();
    /// Steps of 100 nanoseconds since the first midnight of year 1. Saves hold them.
    static DateTimeValue FromTicks(std::int64_t ticks);
    std::int64_t Ticks() const;

    DateTimeValue AddDays(std::int32_t n) const { return After(n, 86'400'000); }
    DateTimeValue AddHours(std::int32_t n) const { return After(n, 3'600'000); }
    DateTimeValue AddMinutes(std::int32_t n) const { return After(n, 60'000); }
    DateTimeValue AddSeconds(std::int32_t n) const { return After(n, 1'000); }

    auto operator<=>(const DateTimeValue&) const = default;

private:
    DateTimeValue After(std::int64_t n, std::int64_t milliseconds) const;
    static DateTimeValue FromMilliseconds(std::int64_t sinceYearOne);
};

}  // namespace mirelane
