/*
 * Holds the timetable as constant arrays, one for each villager, the heron and the feasts, built
 * by a helper for each kind of entry. The two functions at the end hand out spans over these
 * arrays, which live as long as the program. As the first due entry stands for its group, the
 * order within an array is a ranking, and birthdays come before routines.
 */
#include "game/screens/days/schedule_table.h"

#include "game/screens/days/schedule_name_table.h"

namespace mirelane {
namespace {

constexpr ScheduleEntry Routine(int group, ScheduleWindow hours, int slot, std::string_view scene,
                                int sequence = 0) {
    // The date has no month, so the entry holds on any day. The sequence travels in the date's
    // variant and stays 0 for routines without an order.
    return {group, {.variant = sequence}, hours, slot, ScheduleMode::Routine, SceneNamed(scene).name};
}
/// Two for each person, with the variants 0 and 1: after the one comes the other, or none ever again.
constexpr ScheduleEntry Birthday(int group, ScheduleDate date, int slot, std::string_view scene) {
    const auto mode = date.variant == 0 ? ScheduleMode::Anniversary : ScheduleMode::SecondAnniversary;
    // The empty window takes its defaults, 0 to 24, so a birthday lasts the whole day.
    return {group, date, {}, slot, mode, SceneNamed(scene).name};
}
constexpr ScheduleEntry Feast(int id, ScheduleDate date, int slot, std::string_view scene) {
    return {id, date, {}, slot, ScheduleMode::SpecialDay, SceneNamed(scene).name};
}

// clang-format off
constexpr ScheduleEntry miraDays[]{
    // The letters carry 1 to 5 as their place in the sequence, which leaves 0 and 1 on the dated
    // entries to tell the two birthdays apart.
    Birthday(0, {6, 29, 0}, 0, "mira_birthday"),
    Birthday(0, {6, 29, 1}, 0, "mira_birthday2"),
    Routine(0, {8, 10}, 2, "mira_letter1", 1),
    Routine(0, {10, 12}, 0, "mira_letter2", 2),
    Routine(0, {16, 18}, 0, "mira_letter3", 3),
    Routine(0, {18, 20}, 0, "mira_letter4", 4),
    Routine(0, {22, 30}, 2, "mira_letter5", 5),
};
constexpr ScheduleEntry teoDays[]{
    Birthday(1, {5, 5, 0}, 3, "teo_birthday"),
    Birthday(1, {5, 5, 1}, 12, "teo_birthday2"),
    Routine(1, {6, 8}, 3, "teo_dawn"),
    Routine(1, {12, 14}, 7, "teo_noon"),
    Routine(1, {16, 18}, 0, "teo_dusk"),
    Routine(1, {20, 22}, 3, "teo_night"),
};
constexpr ScheduleEntry odaDays[]{
    Birthday(2, {7, 10, 0}, 8, "oda_birthday"),
    Birthday(2, {7, 10, 1}, 8, "oda_birthday2"),
    Routine(2, {8, 10}, 4, "oda_morning"),
    Routine(2, {10, 12}, 8, "oda_forenoon"),
    Routine(2, {16, 18}, 9, "oda_dusk"),
    Routine(2, {18, 20}, 0, "oda_evening"),
};
constexpr ScheduleEntry brannDays[]{
    Birthday(3, {9, 26, 0}, 5, "brann_birthday"),
    Birthday(3, {9, 26, 1}, 5, "brann_birthday2"),
    Routine(3, {6, 8}, 5, "brann_dawn"),
    Routine(3, {10, 12}, 5, "brann_forenoon"),
    Routine(3, {14, 16}, 6, "brann_afternoon"),
    Routine(3, {18, 20}, 0, "brann_evening"),
};
constexpr ScheduleEntry ilseDays[]{
    Birthday(4, {6, 2, 0}, 6, "ilse_birthday"),
    Birthday(4, {6, 2, 1}, 6, "ilse_birthday2"),
    Routine(4, {6, 8}, 6, "ilse_dawn"),
    Routine(4, {12, 14}, 0, "ilse_noon"),
    Routine(4, {14, 16}, 0, "ilse_afternoon"),
    Routine(4, {20, 22}, 6, "ilse_night"),
};
constexpr ScheduleEntry pimDays[]{
    Birthday(5, {10, 9, 0}, 1, "pim_birthday"),
    Birthday(5, {10, 9, 1}, 13, "pim_birthday2"),
    Routine(5, {8, 10}, 13, "pim_morning"),
    Routine(5, {12, 14}, 13, "pim_noon"),
    Routine(5, {14, 16}, 10, "pim_afternoon"),
    Routine(5, {18, 20}, 11, "pim_evening"),
};
// From 22 to 30 means until 6 in the next morning, the hour at which the dawn routines begin.
constexpr ScheduleEntry heronDays[]{
    Routine(6, {22, 30}, 13, "heron"),
};
// These entries share one span but not one group id: 7 to 9 follow the heron's 6 and use up the
// ten ids. The hub picks its pins by these ids.
constexpr ScheduleEntry feastDays[]{
    Feast(7, {1, 1}, 0, "new_year"),
    Feast(8, {2, 14}, 0, "ice_breaks"),
    Feast(9, {8, 13}, 12, "lantern_night"),
};
// clang-format on
constexpr ScheduleGroup villageDays[]{{miraDays}, {teoDays}, {odaDays},  {brannDays},
                                      {ilseDays}, {pimDays}, {heronDays}};

}  // namespace

std::span<const ScheduleGroup> ScheduleGroups() { return villageDays; }
ScheduleGroup ScheduleSpecialDays() { return {feastDays}; }

}  // namespace mirelane
