#pragma once

#include <compare>
#include <cstdint>

#include "engine/base/clock.h"

namespace mirelane {

/// A moment of the calendar. Dates that don't exist, and years outside of 1 to 9999, raise an ArgumentError
/// when they are reckoned with.
class DateTimeValue {
public:
    std::int32_t year, month, day, hour, minute, second, millisecond;

    /// Now, by the player's clock.
    DateTimeValue() : DateTimeValue(engine::Clock::LocalDate()) {}
    explicit DateTimeValue(const engine::Clock::Date& date) { SetFromDateTime(date); }
    DateTimeValue(std::int32_t year, std::int32_t month, std::int32_t day, std::int32_t hour = 0,
                  std::int32_t minute = 0, std::int32_t second = 0, std::int32_t millisecond = 0)
        : year(year),
          month(month),
          day(day),
          hour(hour),
          minute(minute),
          second(second),
          millisecond(millisecond) {}

    // These raise the error at once. The field keeps the new value all the same.
    void SetYear(std::int32_t value) { Set(year, value); }
    void SetMonth(std::int32_t value) { Set(month, value); }
    void SetDay(std::int32_t value) { Set(day, value); }
    void SetHour(std::int32_t value) { Set(hour, value); }
    void SetMinute(std::int32_t value) { Set(minute, value); }
    void SetSecond(std::int32_t value) { Set(second, value); }
    void SetMillisecond(std::int32_t value) { Set(millisecond, value); }
    /// After a change of the fields: checks them, and drops the ticks below a millisecond.
    void UpdateTicks();

    void SetFromDateTime(const engine::Clock::Date& date);
    /// Steps of 100 nanoseconds since the first midnight of year 1. Saves hold them.
    void SetFromTicks(std::int64_t ticks);
    std::int64_t Ticks() const;

    DateTimeValue AddDays(std::int32_t n) const { return After(n, 86'400'000); }
    DateTimeValue AddHours(std::int32_t n) const { return After(n, 3'600'000); }
    DateTimeValue AddMinutes(std::int32_t n) const { return After(n, 60'000); }
    DateTimeValue AddSeconds(std::int32_t n) const { return After(n, 1'000); }

    auto operator<=>(const DateTimeValue&) const = default;

private:
    void Set(std::int32_t& field, std::int32_t value);
    DateTimeValue After(std::int64_t n, std::int64_t milliseconds) const;
    static DateTimeValue FromMilliseconds(std::int64_t sinceYearOne);

    std::int32_t oddTicks = 0;  // those below a millisecond
};

}  // namespace mirelane
