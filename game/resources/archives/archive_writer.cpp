/*
 * Sends each entry to the data stream as it comes and gathers records and names in memory, from
 * which Table builds the table file; `dataSize` is the next entry's offset, which counts from 0
 * and so needs a stream that starts empty and has no other writer.
 */
#include "game/resources/archives/archive_writer.h"

#include <ostream>

#include "engine/base/text.h"
#include "game/resources/codecs/archive_codecs.h"

namespace mirelane {

void ArchiveWriter::Add(std::string_view name, std::span<const std::uint8_t> content) {
    if (name.empty() || !taken.insert(Upper(name)).second)
        throw ArgumentError("an archive entry needs a name of its own, not \"" + std::string(name) + "\"");

    const Bytes packed = Compress(content);
    // On a tie the plain form wins, if it is allowed at all.
    const bool plain = content.size() <= packed.size() && CanStayPlain(content);
    const std::span<const std::uint8_t> stored = plain ? content : packed;
    entries.push_back({.dataOffset = dataSize, .storedSize = std::int32_t(stored.size())});
    names.append(name).push_back('\0');
    data.write(reinterpret_cast<const char*>(stored.data()), stored.size());
    dataSize += entries.back().storedSize;
}

Bytes ArchiveWriter::Table() const {
    PackedArchiveHeader header;
    header.entryCount = entries.size();
    // The names follow the last record: with two entries at 32 + 2 * 32 = 96.
    header.nameTableOffset = sizeof(header) + entries.size() * sizeof(PackedArchiveEntry);
    Bytes table;
    AppendLE(table, header);
    for (const PackedArchiveEntry& entry : entries) AppendLE(table, entry);
    table.insert(table.end(), names.begin(), names.end());
    return table;
}

}  // namespace mirelane
