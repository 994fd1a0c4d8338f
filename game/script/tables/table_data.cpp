/*
 * Reads the header, the label places and the label names in one pass, and files each place under
 * its name.
 */
#include "game/script/tables/table_data.h"

namespace mirelane {

bool TableData::Parse(std::span<const std::uint8_t> bytes) {
    ByteReader reader(bytes, "script table");
    // Other bytes are refused before the reset, so an earlier table stays as it was.
    if (!ReadMagic(reader, magic, version)) return false;
    *this = {};
    codeStart = reader.Read<std::uint32_t>();
    values.resize(reader.ReadCount(sizeof(std::int32_t)));
    wordsA = reader.Read<Words>();
    wordsB = reader.Read<Words>();
    reader.Seek(headerSize);
    for (std::int32_t& value : values) value = reader.Read<std::int32_t>();
    // The names follow the last value directly and in the same order, so this loop must come
    // second.
    for (std::int32_t value : values) names.Add(ReadTerminated(reader), value);
    return true;
}

std::int32_t TableData::GetValue(int index) const {
    return index >= 0 && static_cast<std::size_t>(index) < values.size()
               ? values[static_cast<std::size_t>(index)]
               : 0;
}

}  // namespace mirelane
