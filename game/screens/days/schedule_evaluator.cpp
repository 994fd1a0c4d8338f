/*
 * Works out which scenes are on offer by comparing the clock with the bookings in the system
 * variables. Evaluate takes the time once and gathers candidates in `dueEntries`: a special day
 * that isn't booked yet keeps the ordinary groups out, otherwise each group adds its first fitting
 * entry. ResolveSlots then reduces them to one for each slot. An entry carries the variable and
 * value that would book it, but nothing is written here.
 */
#include "game/screens/days/schedule_evaluator.h"

#include <algorithm>
#include <array>
#include <functional>
#include <optional>
#include <utility>

#include "game/platform/system_manager.h"
#include "game/screens/common/ui_window_id.h"

namespace mirelane {
namespace {

const Registered<ScheduleEvaluator> registeredScheduleEvaluator;

// The system variables of group 0; those of the others follow.
constexpr int firstRoutineVariable = static_cast<int>(UiWindowId::FirstRoutine);
constexpr int firstYearlyVariable = static_cast<int>(UiWindowId::FirstBirthday);
/// Two places so close to each other that the first one leaves no room for the second.
constexpr std::pair<int, int> crowdedSlots[]{{0, 2}, {1, 13}};

std::int64_t Booked(int variableIndex) {
    const VariableTable* variables = SystemManager::GetVariableTable();
    return variables ? variables->GetLong(variableIndex) : 0;
}

/// The time as the window counts it, if it is open: 1:30 is 25:30 of the day before in one that began then.
std::optional<DateTimeValue> TimeWithin(const ScheduleWindow& window, DateTimeValue time) {
    // Only a window that runs past midnight shifts the time, and only before its starting hour.
    // With 22 to 26, 1:30 becomes 25:30 and lies within; 3:00 becomes 27:00 and is out.
    if (window.end > 24 && time.hour < window.start) {
        time = time.AddDays(-1);
        time.hour += 24;
    }
    if (time.hour < window.start || time.hour >= window.end) return std::nullopt;
    return time;
}

std::int64_t StampOn(const DateTimeValue& date, int hour, int minute) {
    return ScheduleEvaluator::MakeStamp(date.year, date.month, date.day, hour, minute);
}

}  // namespace

std::int64_t ScheduleEvaluator::MakeStamp(int year, int month, int day, int hour, int minute) {
    // 14 March 2025, 9:05 gives 202503140905, too large for 32 bits. Stamps compare like times,
    // and an hour such as 26 still fits its two digits.
    return (((std::int64_t{year} * 100 + month) * 100 + day) * 100 + hour) * 100 + minute;
}

void ScheduleEvaluator::Evaluate() {
    now = DateTimeValue();
    dueEntries.clear();
    CheckSpecialDays(ScheduleSpecialDays());
    if (dueEntries.empty())
        for (const ScheduleGroup& group : ScheduleGroups())
            EvaluateGroup(group, StampOn(now, now.hour, now.minute));
    ResolveSlots();
}

void ScheduleEvaluator::CheckSpecialDays(const ScheduleGroup& group) {
    const auto feast = std::ranges::find_if(group.entries, [&](auto& entry) { return IsToday(entry.date); });
    if (feast == group.entries.end()) return;
    const int variableIndex = firstYearlyVariable + feast->groupId;
    // Special days book the plain year, without the variant digit that birthdays add.
    if (Booked(variableIndex) != now.year) AddDue(*feast, variableIndex, now.year);
}

bool ScheduleEvaluator::IsTooFarAhead(std::int64_t stamp) const {
    // On 14 March 2025 at 10:15 the limit is 202503151015; a later booking is ignored.
    return stamp > StampOn(now.AddDays(1), now.hour, now.minute);
}

void ScheduleEvaluator::EvaluateGroup(const ScheduleGroup& group, std::int64_t nowStamp) {
    const int id = group.entries.front().groupId;
    const int routineVariable = firstRoutineVariable + id, birthdayVariable = firstYearlyVariable + id;
    const std::int64_t routine = Booked(routineVariable);
    // The year of the last one, and as the last digit the variant that comes next.
    const std::int64_t birthday = Booked(birthdayVariable);

    const auto tryRoutine = [&](const ScheduleEntry& entry) {
        if (id == sequenceGroupId) return TrySequence(entry, routineVariable, routine);
        if (id == lateGroupId) return TryLate(entry, routineVariable, routine);
        return (routine < nowStamp || IsTooFarAhead(routine)) && TryRoutine(entry, routineVariable);
    };
    for (const ScheduleEntry& entry : group.entries) {
        // Variants take turns by year: with 20241 stored, variant 1 is due in 2025 and would book
        // 20250, so variant 0 follows in 2026. An empty variable begins with variant 0.
        if (IsToday(entry.date) && entry.date.variant == (birthday & 1) && birthday / 10 != now.year)
            return AddDue(entry, birthdayVariable, now.year * 10 + (entry.date.variant ^ 1));
        // Month 0 marks an entry without a date. The first entry that fits settles the group, so
        // the order in the table decides.
        if (entry.date.month == 0 && tryRoutine(entry)) return;
    }
}

/// It is booked until its window's end.
bool ScheduleEvaluator::TryRoutine(const ScheduleEntry& entry, int variableIndex) {
    const auto time = TimeWithin(entry.window, now);
    // In a window from 9 to 12 on 14 March 2025 this books 202503141200, which isn't below the
    // present stamp until the window is over.
    if (time) AddDue(entry, variableIndex, StampOn(*time, entry.window.end, 0));
    return time.has_value();
}

/// It is booked as YYYYMMDDhh00n, n being its place in the sequence. What has none keeps the last one's, and
/// like everything else it isn't offered again before its window ends.
bool ScheduleEvaluator::TrySequence(const ScheduleEntry& entry, int variableIndex, std::int64_t stored) {
    const auto time = TimeWithin(entry.window, now);
    if (!time) return false;
    // The parts are cut out of 13 digits: 2025031410001 is 2025, 03, 14, hour 10 and place 1. It
    // holds through that hour; at 11:00 the hour test fails and place 2 may come.
    const bool isDoneForNow = !IsTooFarAhead(stored / 10) && stored / 1'000'000'000 >= time->year &&
                              stored / 10'000'000 % 100 >= time->month &&
                              stored / 100'000 % 100 >= time->day && stored / 1'000 % 100 >= time->hour;
    const std::int64_t place = entry.date.variant, lastPlace = stored % 10;
    if (isDoneForNow || (place != 0 && place != lastPlace + 1)) return false;
    AddDue(entry, variableIndex,
           place != 0 ? StampOn(*time, time->hour, 0) * 10 + place
                      : StampOn(*time, entry.window.end - 1, 0) * 10 + lastPlace);
    return true;
}

bool ScheduleEvaluator::TryLate(const ScheduleEntry& entry, int variableIndex, std::int64_t stored) {
    // Settled without an entry: this group comes only if nothing has been found before it.
    if (!dueEntries.empty()) return true;
    const auto time = TimeWithin(entry.window, now);
    // Compares in the window's own count. At 1:30 the time is 25:30 of the day before, so a
    // booking until 26:00 still holds, while the plain stamp of the new day would already be past
    // it.
    return time && (stored < StampOn(*time, time->hour, time->minute) || IsTooFarAhead(stored)) &&
           TryRoutine(entry, variableIndex);
}

void ScheduleEvaluator::AddDue(ScheduleEntry entry, int variableIndex, std::int64_t value) {
    entry.variableIndex = variableIndex;
    entry.value = value;
    dueEntries.push_back(entry);
}

void ScheduleEvaluator::ResolveSlots() {
    std::array<std::vector<ScheduleEntry>, scheduleSlotCount> waiting;
    std::array<bool, scheduleGroupIdCount> isPlaced{};
    for (const ScheduleEntry& entry : dueEntries) {
        if (std::exchange(isPlaced.at(entry.groupId), true)) continue;
        auto& queue = waiting.at(entry.slot);
        // An anniversary goes to the front of its slot, and only the front is offered.
        queue.insert(IsAnniversary(entry.mode) ? queue.begin() : queue.end(), entry);
    }
    // If no anniversary leads slot 0, the highest group id wins: of 2 and 5, 5 is offered.
    if (auto& middle = waiting[0]; !middle.empty() && middle.front().mode == ScheduleMode::Routine)
        std::ranges::sort(middle, std::greater{}, &ScheduleEntry::groupId);
    // Comes before the slots are filled, so a crowded-out entry is simply not offered; it stays
    // unbooked.
    for (const auto& [first, second] : crowdedSlots)
        if (!waiting[first].empty()) waiting[second].clear();

    slots.clear();
    for (const auto& queue : waiting) {
        if (queue.empty()) continue;
        const ScheduleEntry& entry = queue.front();
        slots.push_back({entry.slot, entry.groupId, entry.mode, std::string(entry.name), entry.variableIndex,
                         entry.value});
    }
}

}  // namespace mirelane
