#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "game/foundation/date_time_value.h"
#include "game/foundation/prelude.h"
#include "game/screens/days/schedule_table.h"

namespace mirelane {

/// What is offered at one place of the lane.
struct ScheduleSlot {
    int slot, groupId;
    ScheduleMode mode;
    std::string name;
    int variableIndex;
    std::int64_t value;
};

/// Finds who is about, by the player's clock and by what the system variables say has been seen: one entry of
/// each group at most, and one for each slot. It books nothing: the scene that is chosen does that.
class ScheduleEvaluator final : public Component {
public:
    void Start() override { Evaluate(); }
    void Evaluate();
    /// What is offered now, in the order of the slots.
    const std::vector<ScheduleSlot>& GetSlots() const { return slots; }

    /// The digits YYYYMMDDhhmm.
    static std::int64_t MakeStamp(int year, int month, int day, int hour, int minute);

private:
    void CheckSpecialDays(const ScheduleGroup& group);
    void EvaluateGroup(const ScheduleGroup& group, std::int64_t nowStamp);
    // True when the group is settled. `stored` is what the variable holds.
    bool TryRoutine(const ScheduleEntry& entry, int variableIndex);
    bool TrySequence(const ScheduleEntry& entry, int variableIndex, std::int64_t stored);
    bool TryLate(const ScheduleEntry& entry, int variableIndex, std::int64_t stored);
    void ResolveSlots();

    /// No window's booking reaches further than a day. One that does was made while the clock was wrong, and
    /// keeps nobody away.
    bool IsTooFarAhead(std::int64_t stamp) const;
    bool IsToday(const ScheduleDate& date) const { return date.month == now.month && date.day == now.day; }
    void AddDue(ScheduleEntry entry, int variableIndex, std::int64_t value);

    DateTimeValue now;
    std::vector<ScheduleEntry> dueEntries;
    std::vector<ScheduleSlot> slots;
};

}  // namespace mirelane
