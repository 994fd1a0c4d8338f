#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/byte_stream.h"
#include "game/foundation/variables/named_flag_set.h"

namespace mirelane {

// A packed archive is two files: a table that names its entries, and a data file with their bytes. These two
// records stand in the table file as they are here; nobody uses their spare fields or the numbered ones.

struct PackedArchiveHeader {
    static constexpr std::array<char, 4> knownLetters{'K', 'R', 'W', 'Z'};
    static constexpr std::int32_t knownVersion = 0x00010100;

    std::array<char, 4> letters = knownLetters;
    std::int32_t version = knownVersion;
    std::int32_t entryCount = 0;
    std::int32_t value12 = 0;
    std::int32_t nameTableOffset = 0;
    std::array<std::uint32_t, 3> spare{};
};
static_assert(sizeof(PackedArchiveHeader) == 32);

/// Where an entry's bytes lie in the data file.
struct PackedArchiveEntry {
    std::int64_t dataOffset = 0;
    std::int32_t value8 = 0;
    std::int32_t storedSize = 0;
    std::int32_t value16 = 0;
    std::int32_t value20 = 0;
    std::int32_t value24 = 0;
    std::uint32_t spare = 0;
};
static_assert(sizeof(PackedArchiveEntry) == 32);

/// What a packed archive holds. An entry's index is also the number of its marks, which players' saves keep.
struct ArchiveTable {
    std::vector<PackedArchiveEntry> entries;
    NamedFlagSet marks;
    bool wasRead = false;  // out of a file

    ArchiveTable() = default;
    /// `name` is the file's, for the log. A foreign file gives an empty table.
    ArchiveTable(std::span<const std::uint8_t> file, std::string_view name, bool keepMarks);

    /// Null for a name that is not there. Case does not count.
    const PackedArchiveEntry* Find(std::string_view name) const;
};

/// An entry's content, unpacked. Takes its time: call it on a worker.
Bytes LoadArchiveEntry(const std::string& dataFile, const PackedArchiveEntry& entry);

}  // namespace mirelane
