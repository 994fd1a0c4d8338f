#pragma once

#include <optional>
#include <string>

#include "game/foundation/variables/flag_set.h"

namespace mirelane {

/// Flags under a name, as a table of variables holds them.
struct FlagBank {
    std::string name;
    std::int32_t bitCount = 32;
    std::optional<FlagSet> flagSet;

    static void Describe(auto& v) {
        v.Field("name", &FlagBank::name);
        v.Field("count", &FlagBank::bitCount);
    }

    /// All flags off; without a bit count there is no set.
    void Reset() {
        flagSet.reset();
        if (bitCount > 0) flagSet.emplace(bitCount);
    }

    /// A stored bank without a set leaves the present one.
    template <class Stream>
    void Serialise(Stream& s) {
        bool hasSet = flagSet.has_value();
        s.Value(name, bitCount, hasSet);
        if (!hasSet) return;
        if constexpr (Stream::reading) flagSet.emplace(0);  // grows to what is really stored
        s.Value(*flagSet);
        if constexpr (Stream::reading) bitCount = flagSet->Count();
    }
};

}  // namespace mirelane
