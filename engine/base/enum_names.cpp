#include "engine/base/enum_names.h"

#include <algorithm>

namespace engine {

std::vector<EnumMember> enum_names::Read(std::string_view spelled) {
    // "... = {(Kind)-1, game::Kind::Plain, game::Kind::Rect, (Kind)2, ...}": numbers without a name are spelt
    // as casts.
    spelled.remove_prefix(spelled.rfind('{') + 1);
    std::vector<EnumMember> members;
    for (int number = first; number < first + count; ++number) {
        const std::size_t end = spelled.find_first_of(",}");
        const std::string_view member = spelled.substr(0, end);
        if (member.find('(') == member.npos)
            members.push_back({member.substr(member.rfind(':') + 1), number});
        spelled.remove_prefix(std::min(end + 2, spelled.size()));
    }
    return members;
}

}  // namespace engine
