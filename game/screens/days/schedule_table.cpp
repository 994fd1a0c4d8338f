#include "game/screens/days/schedule_table.h"

#include "game/screens/days/schedule_name_table.h"

namespace mirelane {
namespace {

constexpr ScheduleEntry Routine(int group, ScheduleWindow hours, int slot, int scene, int sequence = 0) {
    return {group, {.variant = sequence}, hours, slot, ScheduleMode::Routine, scheduleNames[scene]};
}
constexpr ScheduleEntry Birthday(int group, ScheduleDate date, int slot, int scene) {
    const auto mode = date.variant == 0 ? ScheduleMode::Anniversary : ScheduleMode::SecondAnniversary;
    return {group, date, {}, slot, mode, scheduleNames[scene]};
}
constexpr ScheduleEntry Feast(int id, ScheduleDate date, int slot, int scene) {
    return {id, date, {}, slot, ScheduleMode::SpecialDay, scheduleNames[scene]};
}

// clang-format off
constexpr ScheduleEntry miraDays[]{
    Birthday(0, {6, 29, 0}, 0, 25),
    Birthday(0, {6, 29, 1}, 0, 32),
    Routine(0, {8, 10}, 2, 0, 1),
    Routine(0, {10, 12}, 0, 1, 2),
    Routine(0, {16, 18}, 0, 2, 3),
    Routine(0, {18, 20}, 0, 3, 4),
    Routine(0, {22, 30}, 2, 4, 5),
};
constexpr ScheduleEntry teoDays[]{
    Birthday(1, {5, 5, 0}, 3, 27),
    Birthday(1, {5, 5, 1}, 12, 33),
    Routine(1, {6, 8}, 3, 5),
    Routine(1, {12, 14}, 7, 6),
    Routine(1, {16, 18}, 0, 7),
    Routine(1, {20, 22}, 3, 8),
};
constexpr ScheduleEntry odaDays[]{
    Birthday(2, {7, 10, 0}, 8, 28),
    Birthday(2, {7, 10, 1}, 8, 34),
    Routine(2, {8, 10}, 4, 9),
    Routine(2, {10, 12}, 8, 10),
    Routine(2, {16, 18}, 9, 11),
    Routine(2, {18, 20}, 0, 12),
};
constexpr ScheduleEntry brannDays[]{
    Birthday(3, {9, 26, 0}, 5, 29),
    Birthday(3, {9, 26, 1}, 5, 35),
    Routine(3, {6, 8}, 5, 13),
    Routine(3, {10, 12}, 5, 14),
    Routine(3, {14, 16}, 6, 15),
    Routine(3, {18, 20}, 0, 16),
};
constexpr ScheduleEntry ilseDays[]{
    Birthday(4, {6, 2, 0}, 6, 30),
    Birthday(4, {6, 2, 1}, 6, 36),
    Routine(4, {6, 8}, 6, 17),
    Routine(4, {12, 14}, 0, 18),
    Routine(4, {14, 16}, 0, 19),
    Routine(4, {20, 22}, 6, 20),
};
constexpr ScheduleEntry pimDays[]{
    Birthday(5, {10, 9, 0}, 1, 31),
    Birthday(5, {10, 9, 1}, 13, 37),
    Routine(5, {8, 10}, 13, 21),
    Routine(5, {12, 14}, 13, 22),
    Routine(5, {14, 16}, 10, 23),
    Routine(5, {18, 20}, 11, 24),
};
constexpr ScheduleEntry heronDays[]{
    Routine(6, {22, 30}, 13, 40),
};
constexpr ScheduleEntry feastDays[]{
    Feast(7, {1, 1}, 0, 38),
    Feast(8, {2, 14}, 0, 39),
    Feast(9, {8, 13}, 12, 26),
};
// clang-format on
constexpr ScheduleGroup villageDays[]{{miraDays}, {teoDays}, {odaDays},  {brannDays},
                                      {ilseDays}, {pimDays}, {heronDays}};

}  // namespace

std::span<const ScheduleGroup> ScheduleGroups() { return villageDays; }
ScheduleGroup ScheduleSpecialDays() { return {feastDays}; }

}  // namespace mirelane
