/*
 * Maps upper-cased names to their places in the list, which number the marks.
 */
#include "game/foundation/variables/named_flag_set.h"

#include "engine/base/text.h"

namespace mirelane {

void NamedFlagSet::SetNames(std::span<const std::string> names, bool trackMarks) {
    indices.Clear();
    int index = 0;
    // The index also advances for a duplicate: in "a", "A", "b", the last gets 2.
    for (const std::string& name : names) indices.TryAdd(Upper(name), index++);
    marks.Allocate(trackMarks ? index : 0);
    marksB.Allocate(trackMarks ? index : 0);
}

int NamedFlagSet::GetIndex(std::string_view name) const {
    const int* index = name.empty() ? nullptr : indices.Find(Upper(name));
    return index ? *index : -1;
}

}  // namespace mirelane
