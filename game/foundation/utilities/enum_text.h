#pragma once

#include <string>
#include <string_view>

#include "engine/base/enum_names.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Between the members of an enum and their names. `limit` lies behind all that they number.
template <class Enum, int limit>
struct EnumText {
    static constexpr int Limit() { return limit; }

    /// Case counts; a name that no member has raises an ArgumentError.
    static Enum Parse(std::string_view name) {
        if (const auto member = FindMember<Enum>(name)) return *member;
        throw ArgumentError("there is no member named " + std::string(name));
    }
    /// Empty for a value that no member has.
    static std::string_view Name(Enum member) { return NameOf(member); }
};

}  // namespace mirelane
