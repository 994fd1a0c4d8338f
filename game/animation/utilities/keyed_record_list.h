/*
 * Holds keyed records in a public list and gives its length as a signed number, to compare with
 * the index.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "game/foundation/prelude.h"

namespace mirelane {

struct KeyedRecord {
    std::int32_t key = 0;
    std::string name;
    std::int32_t value = 0;
};

/// Records, one of which may be chosen.
class KeyedRecordList final : public Component {
public:
    // Starts at -1, which is no position in the list.
    std::int32_t selectedIndex = -1;
    std::vector<KeyedRecord> records;
    bool flag = true;

    std::int32_t GetCount() const { return static_cast<std::int32_t>(records.size()); }
};

}  // namespace mirelane
