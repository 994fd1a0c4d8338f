/*
 * Converts between calendar fields and a count of ticks. Ticks checks that the fields name a real
 * moment, and FromMilliseconds checks the range on the way back, so setting a field or adding time
 * passes through both. The fields reach down to milliseconds; the rest of a tick count is kept
 * apart in `oddTicks`.
 */
#include "game/foundation/date_time_value.h"

#include <chrono>

#include "engine/base/clock.h"
#include "game/foundation/prelude.h"

namespace mirelane {
namespace {

using namespace std::chrono;

constexpr sys_days yearOne = std::chrono::year{1} / 1 / 1;
constexpr std::int64_t ticksInMillisecond = 10'000;
// The first millisecond of year 10000, itself no longer allowed.
constexpr std::int64_t end = milliseconds(sys_days(std::chrono::year{10000} / 1 / 1) - yearOne).count();

}  // namespace

void DateTimeValue::Set(std::int32_t& field, std::int32_t value) {
    field = value;
    UpdateTicks();
}

void DateTimeValue::UpdateTicks() {
    // Cleared before Ticks adds it in; the round trip then serves as the check of the fields.
    oddTicks = 0;
    SetFromTicks(Ticks());
}

void DateTimeValue::SetFromDateTime(const Clock::Date& date) {
    *this = {date.year, date.month, date.day, date.hour, date.minute, date.second, date.millisecond};
}

// Negative ticks become -1 because division rounds towards zero: -5'000 would otherwise pass as
// millisecond 0.
void DateTimeValue::SetFromTicks(std::int64_t ticks) {
    *this = FromMilliseconds(ticks < 0 ? -1 : ticks / ticksInMillisecond);
    // Set last, since the assignment above resets it. 25'000 ticks are 2 milliseconds and 5'000
    // odd ticks.
    oddTicks = static_cast<std::int32_t>(ticks % ticksInMillisecond);
}

std::int64_t DateTimeValue::Ticks() const {
    const year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                              std::chrono::day(static_cast<unsigned>(day))};
    const auto within = [](std::int32_t value, std::int32_t limit) { return value >= 0 && value < limit; };
    // The raw numbers are tested because the chrono types above hold a month or day in too few
    // bits for every int32. Month 0, day 0 and 30 February are left to `ok()`.
    const bool exists = year >= 1 && year <= 9999 && within(month, 13) && within(day, 32) && date.ok() &&
                        within(hour, 24) && within(minute, 60) && within(second, 60) &&
                        within(millisecond, 1000);
    if (!exists) throw ArgumentError("no such date");
    const auto time = hours(hour) + minutes(minute) + seconds(second) + milliseconds(millisecond);
    return milliseconds(sys_days(date) - yearOne + time).count() * ticksInMillisecond + oddTicks;
}

DateTimeValue DateTimeValue::After(std::int64_t n, std::int64_t milliseconds) const {
    // Whole milliseconds only, so the result has no odd ticks.
    return FromMilliseconds(Ticks() / ticksInMillisecond + n * milliseconds);
}

DateTimeValue DateTimeValue::FromMilliseconds(std::int64_t sinceYearOne) {
    if (sinceYearOne < 0 || sinceYearOne >= end) throw ArgumentError("a date outside of the years 1 to 9999");
    const auto moment = yearOne + milliseconds(sinceYearOne);
    const year_month_day date(floor<days>(moment));
    const hh_mm_ss time(moment - floor<days>(moment));
    const auto number = [](auto part) { return static_cast<std::int32_t>(part); };
    return {number(int(date.year())),         number(unsigned(date.month())), number(unsigned(date.day())),
            number(time.hours().count()),     number(time.minutes().count()), number(time.seconds().count()),
            number(time.subseconds().count())};
}

}  // namespace mirelane
