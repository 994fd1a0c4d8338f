/*
 * Builds, converts and clears a table of numbered, typed values. EnsureInitialized first appends
 * the slots that are missing and only then clears, so old and new ones end up alike; Serialise
 * takes the same appending step after reading. The getters ask GetType first, which checks the
 * index, and so touch a slot's variant only when it holds what they expect.
 */
#include "game/foundation/variables/variable_table.h"

namespace mirelane {

void VariableSlot::Become(VariableType type) {
    // Each case must assign the alternative that Type() reads back as the same type, its index
    // less one: index 0 is None (-1), index 3 is Float (2).
    switch (type) {
        case VariableType::Int: value = std::int32_t{}; break;
        case VariableType::Long: value = std::int64_t{}; break;
        case VariableType::Float: value = float{}; break;
        case VariableType::String: value = std::string(); break;
        default: value = std::monostate(); break;
    }
}

void VariableTable::AddConfiguredSlots() {
    // Starts behind the slots that exist, so those keep type and value. With three types and a
    // count of 5, slots 3 and 4 get no type.
    for (std::size_t i = slots.size(); i < types.size(); ++i) slots.emplace_back().Become(types[i]);
    if (Count() < configuredCount) slots.resize(static_cast<std::size_t>(configuredCount));
}

void VariableTable::EnsureInitialized() {
    AddConfiguredSlots();
    if (slots.empty()) slots.resize(10);
    ResetAll();
}

VariableType VariableTable::GetType(int index) const {
    return index >= 0 && index < Count() ? At(slots, index).Type() : VariableType::None;
}

template <class T>
T VariableTable::Number(int index) const {
    switch (GetType(index)) {
        case VariableType::Int: return static_cast<T>(std::get<std::int32_t>(At(slots, index).value));
        case VariableType::Long: return static_cast<T>(std::get<std::int64_t>(At(slots, index).value));
        case VariableType::Float: break;
        default: return 0;
    }
    const float value = std::get<float>(At(slots, index).value);
    if constexpr (std::is_same_v<T, float>) return value;
    // For 32 bits this is 2147483648, which a float holds exactly, unlike the largest int,
    // 2147483647. 3e9, -3e9 and NaN all fail the comparison below and give the lowest number.
    constexpr float limit = -static_cast<float>(std::numeric_limits<T>::min());
    return std::abs(value) < limit ? static_cast<T>(value) : std::numeric_limits<T>::min();
}

std::int32_t VariableTable::GetInt(int index) const { return Number<std::int32_t>(index); }
std::int64_t VariableTable::GetLong(int index) const { return Number<std::int64_t>(index); }
float VariableTable::GetFloat(int index) const { return Number<float>(index); }

std::string VariableTable::GetString(int index) const {
    return GetType(index) == VariableType::String ? std::get<std::string>(At(slots, index).value)
                                                  : std::string();
}

void VariableTable::SetFlag(int index, bool on) {
    if (flagBank.flagSet) flagBank.flagSet->Set(index, on);
}

void VariableTable::ResetValues() {
    for (VariableSlot& slot : slots) slot.Clear();
}

}  // namespace mirelane
