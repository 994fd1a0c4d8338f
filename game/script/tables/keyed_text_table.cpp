/*
 * Parse keeps the whole file and notes where each record lies. GetRecord later cuts one out of it
 * or has it unpacked. Lookups by name or key go through the name index to a position among the
 * records, and a miss becomes -1, which GetRecord and GetName answer with nothing.
 */
#include "game/script/tables/keyed_text_table.h"

#include "engine/base/text.h"
#include "game/script/tables/table_data.h"

namespace mirelane {

bool KeyedTextTable::Parse(Bytes bytes) {
    ByteReader reader(bytes, "record table");
    if (!ReadMagic(reader, magic, version)) return false;
    records.assign(reader.ReadCount(entrySize), {});
    names = {};
    reader.Seek(32);
    // Entries and names lie in separate places but in the same order, so two readers advance side
    // by side.
    ByteReader nameReader = reader;
    nameReader.Seek(reader.Read<std::uint32_t>());
    reader.Seek(headerSize);
    for (std::size_t i = 0; i < records.size(); ++i) {
        const auto [key, offset, size, spare] = reader.Read<std::array<std::int32_t, 4>>();
        const std::string_view name = ReadTerminated(nameReader);
        records[i] = {Upper(name), offset, size};
        names.Add(name, static_cast<std::int32_t>(i));
    }
    image = std::move(bytes);
    return true;
}

std::optional<Bytes> KeyedTextTable::GetRecord(int index) const {
    if (index < 0 || static_cast<std::size_t>(index) >= records.size()) return {};
    const TableRecordA& record = records[static_cast<std::size_t>(index)];
    ByteReader reader(image, record.name);
    reader.Seek(record.offset);
    const auto fromHere = reader.ReadBytes(reader.Remaining());
    // The size counts only for a plain script; the codec gets all bytes up to the file's end.
    if (TableData().Parse(fromHere)) {
        reader.Seek(record.offset);
        // In the cast below, -1 would turn into a huge unsigned size.
        if (record.size < 0) reader.Fail("a size below 0");
        const auto script = reader.ReadBytes(static_cast<std::uint64_t>(record.size));
        return Bytes(script.begin(), script.end());
    }
    return decompress ? decompress(fromHere) : std::nullopt;
}

std::string KeyedTextTable::GetName(int index) const {
    return index >= 0 && static_cast<std::size_t>(index) < records.size()
               ? records[static_cast<std::size_t>(index)].name
               : std::string();
}

}  // namespace mirelane
