/*
 * Reads the table of a packed archive and fetches single entries out of its data file. The
 * constructor fills `entries` and `marks` in the same order, so the index that a name gives is
 * also the place of its record, on which Find relies. LoadArchiveEntry needs no table, just a
 * record and the data file's path.
 */
#include "game/resources/archives/archive_table.h"

#include "engine/assets/files.h"
#include "engine/base/byte_reader.h"
#include "engine/base/log.h"
#include "game/resources/archives/packed_archive.h"

namespace mirelane {

ArchiveTable::ArchiveTable(std::span<const std::uint8_t> file, std::string_view name, bool keepMarks)
    : wasRead(true) {
    ByteReader reader(file, name);
    const auto header = reader.Read<PackedArchiveHeader>();
    if (header.letters != PackedArchiveHeader::knownLetters ||
        header.version != PackedArchiveHeader::knownVersion) {
        Log::Error(std::string(name) + " is no packed archive that this game knows");
        return;
    }
    const std::int64_t recordBytes =
        std::int64_t{header.entryCount} * std::int64_t{sizeof(PackedArchiveEntry)};
    // Records and names lie apart, so two readers advance together, one name for each record.
    // Three entries take the 96 bytes after the header.
    ByteReader records = reader.Part(sizeof(header), recordBytes);
    reader.Seek(header.nameTableOffset);
    std::vector<std::string> names;
    while (records.Remaining() > 0) {
        entries.push_back(records.Read<PackedArchiveEntry>());
        names.emplace_back(reader.ReadText());
    }
    marks.SetNames(names, keepMarks);
}

// The pointer reaches into `entries` and is good only until the table changes or goes.
const PackedArchiveEntry* ArchiveTable::Find(std::string_view name) const {
    const int index = marks.GetIndex(name);
    return index < 0 ? nullptr : &entries[index];
}

Bytes LoadArchiveEntry(const std::string& dataFile, const PackedArchiveEntry& entry) {
    const std::int64_t length = Files::Length(dataFile);
    // Subtracting keeps a huge offset from overflowing a sum. In a file of 100 bytes, an entry of
    // 10 fits at 90 but not at 91.
    if (entry.dataOffset < 0 || entry.storedSize < 0 || entry.dataOffset > length - entry.storedSize)
        throw FormatError(dataFile + " ends before its entry of " + std::to_string(entry.storedSize) +
                          " bytes at " + std::to_string(entry.dataOffset));
    return PackedArchive::Decompress(
        Files::Read(dataFile, entry.dataOffset, static_cast<std::size_t>(entry.storedSize)));
}

}  // namespace mirelane
