#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "game/foundation/prelude.h"
#include "game/foundation/variables/flag_bank.h"

namespace mirelane {

enum class VariableType : std::int32_t { None = -1, Int, Long, Float, String };

/// One value of any of the types.
struct VariableSlot {
    std::variant<std::monostate, std::int32_t, std::int64_t, float, std::string> value;

    VariableType Type() const { return static_cast<VariableType>(static_cast<int>(value.index()) - 1); }
    /// An empty value of that type; none for a number that is no type.
    void Become(VariableType type);
    /// The type stays.
    void Clear() { Become(Type()); }

    template <class Stream>
    void Serialise(Stream& s) {
        VariableType type = Type();
        s.Value(type);
        if constexpr (Stream::reading) Become(type);
        std::visit(
            [&]<class T>(T& held) {
                if constexpr (!std::is_same_v<T, std::monostate>) s.Value(held);
            },
            value);
    }
};

/// Numbered values, each of a type of its own, and a bank of flags. The system's settings keep one, each game
/// another.
class VariableTable {
public:
    /// Makes what the scene did not configure, and clears all values and flags.
    void EnsureInitialized();
    int Count() const { return static_cast<int>(slots.size()); }
    /// None also for a slot that isn't there.
    VariableType GetType(int index) const;

    // Numbers are converted; anything else reads as 0 or empty, and so does a slot that isn't there.
    std::int32_t GetInt(int index) const;
    std::int64_t GetLong(int index) const;
    float GetFloat(int index) const;
    std::string GetString(int index) const;
    // These change the slot's type. A slot that isn't there raises an IndexError.
    void SetInt(int index, std::int32_t value) { Set(index, value); }
    void SetLong(int index, std::int64_t value) { Set(index, value); }
    void SetFloat(int index, float value) { Set(index, value); }
    void SetString(int index, std::string value) { Set(index, std::move(value)); }

    // A flag outside of the bank reads false and can't be set.
    void SetFlag(int index, bool on);
    bool GetFlag(int index) const { return flagBank.flagSet && flagBank.flagSet->Get(index); }

    void ResetValues();  // the types stay
    void ResetFlags() { flagBank.Reset(); }
    void ResetAll() {
        ResetFlags();
        ResetValues();
    }

    /// What is read replaces everything; slots that were configured since it was written are there, and
    /// empty.
    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(slots);
        if constexpr (Stream::reading) AddConfiguredSlots();
        bool hasBank = true;
        s.Value(hasBank);
        if constexpr (Stream::reading) flagBank = {};
        if (hasBank) s.Value(flagBank);
    }

    static void Describe(auto& v) {
        v.Field("types", &VariableTable::types);
        v.Field("count", &VariableTable::configuredCount);
        v.Field("flags", &VariableTable::flagBank);
    }

private:
    void AddConfiguredSlots();
    template <class T>
    void Set(int index, T value) {
        At(slots, index).value = std::move(value);
    }
    template <class T>
    T Number(int index) const;

    std::vector<VariableType> types;  // as the scene configures them; ten without a type when it doesn't
    int configuredCount = 0;          // slots beyond those types have none
    std::vector<VariableSlot> slots;
    FlagBank flagBank;
};

}  // namespace mirelane
