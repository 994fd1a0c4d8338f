#pragma once

#include <array>
#include <optional>
#include <string_view>

namespace mirelane {

/// The scenes of the lane by their numbers. A scene that has been seen sets the system variable of its
/// number.
inline constexpr std::array<std::string_view, 43> scheduleNames{
    // clang-format off
    /*  0 */ "mira_letter1", "mira_letter2", "mira_letter3", "mira_letter4", "mira_letter5",
    /*  5 */ "teo_dawn", "teo_noon", "teo_dusk", "teo_night",
    /*  9 */ "oda_morning", "oda_forenoon", "oda_dusk", "oda_evening",
    /* 13 */ "brann_dawn", "brann_forenoon", "brann_afternoon", "brann_evening",
    /* 17 */ "ilse_dawn", "ilse_noon", "ilse_afternoon", "ilse_night",
    /* 21 */ "pim_morning", "pim_noon", "pim_afternoon", "pim_evening",
    /* 25 */ "mira_birthday", "lantern_night",
    /* 27 */ "teo_birthday", "oda_birthday", "brann_birthday", "ilse_birthday", "pim_birthday",
    /* 32 */ "mira_birthday2", "teo_birthday2", "oda_birthday2", "brann_birthday2", "ilse_birthday2", "pim_birthday2",
    /* 38 */ "new_year", "ice_breaks", "heron", "evening", "morning",
    // clang-format on
};

struct ScheduleNameIndex {
    std::string_view name;
    std::optional<int> index;  // its number
};

/// The same scenes in the order of the album: those of every day, then those of feast days.
inline constexpr auto ScheduleNameTable = [] {
    constexpr int order[]{0,  1,  2,  3,  4,  5,  6,  7,  8,  9,  10, 11, 12, 13, 14,
                          15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 40, 25, 27, 28, 29,
                          30, 31, 26, 32, 33, 34, 35, 36, 37, 38, 39, 41, 42};
    std::array<ScheduleNameIndex, std::size(order)> table;
    for (std::size_t i = 0; i < table.size(); ++i) table[i] = {scheduleNames[order[i]], order[i]};
    return table;
}();
static_assert(ScheduleNameTable.size() == scheduleNames.size(), "each scene of the lane stands in the album");

}  // namespace mirelane
