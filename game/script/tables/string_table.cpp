/*
 * Parse reads all offsets at once and keeps the file, from which Get copies one text at a time.
 */
#include "game/script/tables/string_table.h"

#include "game/script/tables/name_index.h"

namespace mirelane {

bool StringTable::Parse(Bytes bytes) {
    ByteReader reader(bytes, "text table");
    if (!ReadMagic(reader, magic, version)) return false;
    offsets.assign(reader.ReadCount(sizeof(std::int32_t)), 0);
    textStart = reader.Read<std::int32_t>();
    // A table without texts may end before its spare header bytes, so they are not skipped then.
    if (!offsets.empty()) reader.Seek(headerSize);
    for (std::int32_t& offset : offsets) offset = reader.Read<std::int32_t>();
    image = std::move(bytes);
    return true;
}

std::string StringTable::Get(int index) const {
    if (index < 0 || index >= Count()) return {};
    ByteReader reader(image, "text table");
    // textStart has 64 bits, so the sum can't overflow.
    reader.Seek(textStart + offsets[static_cast<std::size_t>(index)]);
    return std::string(ReadTerminated(reader));
}

}  // namespace mirelane
