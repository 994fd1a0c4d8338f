#pragma once

#include <optional>
#include <string_view>
#include <utility>
#include <vector>

// The compiler spells out the members of an enum, so their names stand nowhere else.
namespace engine {

struct EnumMember {
    std::string_view name;
    int number;
};

namespace enum_names {

inline constexpr int first = -1, count = 128;

template <class E, E... members>
std::string_view Spell() {
    return __PRETTY_FUNCTION__;
}
template <class E, int... n>
std::string_view Spell(std::integer_sequence<int, n...>) {
    return Spell<E, static_cast<E>(n + first)...>();
}
std::vector<EnumMember> Read(std::string_view spelled);

}  // namespace enum_names

/// In the order of their numbers, from -1 to 126.
template <class E>
const std::vector<EnumMember>& MembersOf() {
    static const auto members =
        enum_names::Read(enum_names::Spell<E>(std::make_integer_sequence<int, enum_names::count>()));
    return members;
}

template <class E>
std::string_view NameOf(E member) {
    for (const EnumMember& known : MembersOf<E>())
        if (known.number == static_cast<int>(member)) return known.name;
    return {};
}

template <class E>
std::optional<E> FindMember(std::string_view name) {
    for (const EnumMember& known : MembersOf<E>())
        if (known.name == name) return static_cast<E>(known.number);
    return std::nullopt;
}

}  // namespace engine
