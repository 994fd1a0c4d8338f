#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/byte_stream.h"

namespace mirelane {

/// The texts of the game in one language, by number.
///
/// 32 bytes of header ("WOBL", version, number of texts, where the texts begin, 16 spare bytes), then an
/// int32 for each text that tells where it lies among them, then the texts.
class StringTable {
public:
    static constexpr std::string_view magic = "WOBL";
    static constexpr std::uint32_t version = 0x00010000;
    static constexpr std::uint32_t headerSize = 32;

    /// False for other bytes. A table that is cut off raises an error.
    bool Parse(Bytes bytes);

    int Count() const { return static_cast<int>(offsets.size()); }
    /// Empty for a number that the table does not hold.
    std::string Get(int index) const;

private:
    Bytes image;
    std::int64_t textStart = 0;
    std::vector<std::int32_t> offsets;
};

}  // namespace mirelane
