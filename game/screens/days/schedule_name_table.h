#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "game/screens/common/ui_window_id.h"

namespace mirelane {

/// The scenes of the lane by their numbers.
inline constexpr auto scheduleNames = std::to_array<std::string_view>({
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
});

/// The system variable that is 1 once a scene has been seen. Those of the later scenes lie behind all others,
/// as the screens keep theirs between.
constexpr int SeenVariable(int scene) {
    constexpr int screens = static_cast<int>(UiWindowId::FirstRoutine);
    return scene < screens ? scene : UiWindowIdText::Limit() + scene - screens;
}

struct ScheduleNameIndex {
    std::string_view name;
    std::optional<int> index;  // of the variable that says whether it was seen
};

/// The same scenes in the order of the album: those of every day, those of feast days, then the later ones.
inline constexpr auto ScheduleNameTable = [] {
    constexpr int order[]{0,  1,  2,  3,  4,  5,  6,  7,  8,  9,  10, 11, 12, 13, 14,
                          15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 40, 25, 27, 28, 29,
                          30, 31, 26, 32, 33, 34, 35, 36, 37, 38, 39, 41, 42};
    std::array<ScheduleNameIndex, scheduleNames.size()> table;
    for (std::size_t i = 0; i < table.size(); ++i) {
        const int scene = i < std::size(order) ? order[i] : static_cast<int>(i);
        table[i] = {scheduleNames[scene], SeenVariable(scene)};
    }
    return table;
}();

}  // namespace mirelane
