#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <string_view>

#include "game/foundation/prelude.h"

namespace mirelane {

struct ScheduleNameIndex {
    std::string_view name;
    int index;  // of the system variable that is 1 once it has been seen
};

/// The scenes of the lane, in the order of the album. Their numbers are in players' system data, so they
/// never change.
inline constexpr auto ScheduleNameTable = std::to_array<ScheduleNameIndex>({
    // clang-format off
    {"mira_letter1", 0}, {"mira_letter2", 1}, {"mira_letter3", 2}, {"mira_letter4", 3}, {"mira_letter5", 4},
    {"teo_dawn", 5}, {"teo_noon", 6}, {"teo_dusk", 7}, {"teo_night", 8},
    {"oda_morning", 9}, {"oda_forenoon", 10}, {"oda_dusk", 11}, {"oda_evening", 12},
    {"brann_dawn", 13}, {"brann_forenoon", 14}, {"brann_afternoon", 15}, {"brann_evening", 16},
    {"ilse_dawn", 17}, {"ilse_noon", 18}, {"ilse_afternoon", 19}, {"ilse_night", 20},
    {"pim_morning", 21}, {"pim_noon", 22}, {"pim_afternoon", 23}, {"pim_evening", 24},
    {"heron", 40},
    {"mira_birthday", 25}, {"teo_birthday", 27}, {"oda_birthday", 28},
    {"brann_birthday", 29}, {"ilse_birthday", 30}, {"pim_birthday", 31},
    {"lantern_night", 26},
    {"mira_birthday2", 32}, {"teo_birthday2", 33}, {"oda_birthday2", 34},
    {"brann_birthday2", 35}, {"ilse_birthday2", 36}, {"pim_birthday2", 37},
    {"new_year", 38}, {"ice_breaks", 39}, {"evening", 41}, {"morning", 42},
    // Later ones: 252, 253 and so on. What lies between belongs to the screens.
    // clang-format on
});

/// An unknown name raises an ArgumentError. In a constant it stops the build.
constexpr const ScheduleNameIndex& SceneNamed(std::string_view name) {
    const auto scene = std::ranges::find(ScheduleNameTable, name, &ScheduleNameIndex::name);
    if (scene == ScheduleNameTable.end())
        throw ArgumentError("schedule_name_table.h has no scene " + std::string(name));
    return *scene;
}

}  // namespace mirelane
