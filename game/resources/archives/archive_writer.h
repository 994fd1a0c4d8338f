#pragma once

#include <iosfwd>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "game/resources/archives/archive_table.h"

namespace mirelane {

/// Makes a packed archive: each entry goes out to the data file at once, and the table is ready after the
/// last.
class ArchiveWriter {
public:
    explicit ArchiveWriter(std::ostream& data) : data(data) {}

    /// Stores the content in whatever form takes the fewest bytes. A name that is there already, in any case,
    /// raises an ArgumentError: its entry could never be found.
    void Add(std::string_view name, std::span<const std::uint8_t> content);
    /// The table file's bytes.
    Bytes Table() const;

private:
    std::ostream& data;
    std::int64_t dataSize = 0;
    std::vector<PackedArchiveEntry> entries;
    std::string names;
    std::set<std::string> taken;
};

}  // namespace mirelane
