/*
 * Keeps three tables for one set of names: by the name in capitals, and by the checksums of its
 * capitals and of its small letters. Add fills all three, Find asks the first and FindKey the
 * other two. The free functions at the end read what the table files share, their head and their
 * terminated texts.
 */
#include "game/script/tables/name_index.h"

#include <algorithm>

#include "engine/base/text.h"
#include "game/foundation/crc32.h"

namespace mirelane {

std::uint32_t NameKey(std::string_view name) { return Crc32::OfString(Upper(name)); }

void NameIndex::Add(std::string_view name, std::int32_t value) {
    byName.Set(Upper(name), value);
    byCapitals.Set(NameKey(name), value);
    bySmallLetters.Set(Crc32::OfString(Lower(name)), value);
}

std::optional<std::int32_t> NameIndex::Find(std::string_view name) const {
    const std::int32_t* value = byName.Find(Upper(name));
    return value ? std::optional(*value) : std::nullopt;
}

std::optional<std::int32_t> NameIndex::FindKey(std::uint32_t key) const {
    const std::int32_t* value = byCapitals.Find(key);
    // Where a number stands in both tables, the capitals win.
    if (!value) value = bySmallLetters.Find(key);
    return value ? std::optional(*value) : std::nullopt;
}

bool ReadMagic(ByteReader& reader, std::string_view magic, std::uint32_t version) {
    return std::ranges::equal(reader.ReadBytes(magic.size()), magic) &&
           reader.Read<std::uint32_t>() == version;
}

std::string_view ReadTerminated(ByteReader& reader) {
    const std::size_t start = reader.Position();
    const std::string_view text = reader.ReadText();
    // A proper end takes the reader further than the text's size; here it stopped right behind the
    // last letter.
    if (reader.Position() == start + text.size()) reader.Fail("a text without an end");
    return text;
}

}  // namespace mirelane
