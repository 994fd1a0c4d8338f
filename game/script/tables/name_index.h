#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/byte_reader.h"
#include "game/foundation/keyed_table.h"

namespace mirelane {

/// The number that stands for the name of a script or a label: the checksum of the name in capitals.
std::uint32_t NameKey(std::string_view name);

/// Finds what a table file holds by name, whatever the case, or by the name's number. Scenes are asked for by
/// the checksum of their name in small letters; that number finds them, too.
class NameIndex {
public:
    /// Replaces what had the same name.
    void Add(std::string_view name, std::int32_t value);

    std::optional<std::int32_t> Find(std::string_view name) const;
    std::optional<std::int32_t> FindKey(std::uint32_t key) const;
    /// In capitals, in the order they came.
    std::vector<std::string> Names() const { return byName.KeysToArray(); }

private:
    KeyedTable<std::string, std::int32_t> byName;
    KeyedTable<std::uint32_t, std::int32_t> byCapitals, bySmallLetters;
};

/// Whether a table file begins with these four letters and this version; the reader then stands behind them.
bool ReadMagic(ByteReader& reader, std::string_view magic, std::uint32_t version);
/// The next text of a table file. One that runs into the file's end raises an error.
std::string_view ReadTerminated(ByteReader& reader);

}  // namespace mirelane
