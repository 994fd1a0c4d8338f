/*
 * Checks that calendar fields and ticks convert into each other, that steps respect month lengths
 * and leap years, and that impossible dates are refused. A value can be built with impossible
 * fields; the error comes when its ticks are asked for or a setter is used.
 */
#include "game/foundation/date_time_value.h"

#include <gtest/gtest.h>

#include "engine/base/clock.h"
#include "game/foundation/prelude.h"

namespace mirelane {
namespace {

// The last tick of the year 9999, counted from the start of year 1; one more is refused.
constexpr std::int64_t last = 0x2BCA2875F4373FFF;

DateTimeValue FromTicks(std::int64_t ticks) {
    DateTimeValue date;
    date.SetFromTicks(ticks);
    return date;
}

TEST(DateTimeValue, TicksAndFieldsTellTheSameMoment) {
    EXPECT_EQ(FromTicks(0), (DateTimeValue{1, 1, 1}));
    // A millisecond has 10,000 ticks, so going back 9,999 from the last tick lands exactly on the
    // start of millisecond 999. The next check shows that the ticks below a millisecond survive as
    // well.
    EXPECT_EQ(FromTicks(last - 9'999), (DateTimeValue{9999, 12, 31, 23, 59, 59, 999}));
    EXPECT_EQ(FromTicks(last).Ticks(), last);
    const DateTimeValue date{2024, 2, 29, 13, 5, 9, 42};
    EXPECT_EQ(date.Ticks(), 638448087090420000);
    EXPECT_EQ(FromTicks(date.Ticks()), date);
    EXPECT_THROW(FromTicks(last + 1), ArgumentError);
    EXPECT_THROW(FromTicks(-1), ArgumentError);
}

TEST(DateTimeValue, StepsFollowTheCalendar) {
    EXPECT_EQ((DateTimeValue{2024, 2, 28}).AddDays(1), (DateTimeValue{2024, 2, 29}));
    EXPECT_EQ((DateTimeValue{2023, 2, 28}).AddDays(1), (DateTimeValue{2023, 3, 1}));
    EXPECT_EQ((DateTimeValue{2024, 1, 1, 0, 30}).AddHours(-1), (DateTimeValue{2023, 12, 31, 23, 30}));
    EXPECT_EQ((DateTimeValue{2024, 1, 1}).AddMinutes(90).AddSeconds(-1),
              (DateTimeValue{2024, 1, 1, 1, 29, 59}));
    EXPECT_THROW((DateTimeValue{2024, 1, 1}).AddDays(INT32_MAX), ArgumentError);
}

TEST(DateTimeValue, RefusesDatesThatDoNotExist) {
    // Month 257 is 1 in its low byte, so a check made after narrowing to a byte would let it pass.
    for (DateTimeValue date : {DateTimeValue{2024, 13, 1},
                               {2024, 4, 31},
                               {2023, 2, 29},
                               {0, 1, 1},
                               {2024, 257, 1},
                               {2024, 1, 1, 24},
                               {2024, 1, 1, 0, -1},
                               {10000, 1, 1}})
        EXPECT_THROW(date.Ticks(), ArgumentError) << date.year << '-' << date.month << '-' << date.day;
}

TEST(DateTimeValue, NowFollowsTheClock) {
    Clock::SetDate(1'700'000'000);
    EXPECT_EQ(DateTimeValue(), (DateTimeValue{2023, 11, 14, 22, 13, 20}));
    // The clock is shared, so the date set above must not stay for later tests.
    Clock::SetDate({});
}

TEST(DateTimeValue, ASetterRefusesSuchADateAtOnce) {
    // The 7 extra ticks lie below a millisecond, and setting the month drops them.
    DateTimeValue date = FromTicks(DateTimeValue{2024, 1, 31}.Ticks() + 7);
    date.SetMonth(3);
    EXPECT_EQ(date.Ticks(), (DateTimeValue{2024, 3, 31}).Ticks());
    // April has no 31st, so this throws, yet the month stays at 4: the SetDay that follows gives
    // 30 April, not 30 March.
    EXPECT_THROW(date.SetMonth(4), ArgumentError);
    date.SetDay(30);
    EXPECT_EQ(date, (DateTimeValue{2024, 4, 30}));
}

}  // namespace
}  // namespace mirelane
