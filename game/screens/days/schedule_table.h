#pragma once

#include <cstdint>
#include <span>
#include <string_view>

// Who is about on the lane, and when.
namespace mirelane {

enum class ScheduleMode { Routine, Anniversary, SecondAnniversary, SpecialDay };
constexpr bool IsAnniversary(ScheduleMode mode) {
    return mode == ScheduleMode::Anniversary || mode == ScheduleMode::SecondAnniversary;
}

struct ScheduleDate {
    int month = 0, day = 0;  // no month: any day
    /// Which of two birthdays that take turns, 0 or 1; or the place in a sequence, from 1.
    int variant = 0;
};

/// In hours, the end not included. One beyond 24 lies in the next morning.
struct ScheduleWindow {
    int start = 0, end = 24;
};

struct ScheduleEntry {
    int groupId;
    ScheduleDate date;
    ScheduleWindow window;
    int slot;  // the place on the lane
    ScheduleMode mode;
    std::string_view name;  // of its scene
    /// Once it is due: the system variable that books it, and what that is to hold.
    int variableIndex = -1;
    std::int64_t value = 0;
};

/// The first entry that is due stands for its group.
struct ScheduleGroup {
    std::span<const ScheduleEntry> entries;
};

inline constexpr int scheduleSlotCount = 14, scheduleGroupIdCount = 10;
/// Mira reads her letters one after the other. The heron comes when nobody else does.
inline constexpr int sequenceGroupId = 0, lateGroupId = 6;

/// The six villagers and the heron.
std::span<const ScheduleGroup> ScheduleGroups();
/// The feasts of the whole village, each with a group id of its own.
ScheduleGroup ScheduleSpecialDays();

}  // namespace mirelane
