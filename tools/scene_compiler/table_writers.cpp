/*
 * Builds three kinds of table in memory, each as a header, then fixed-size entries, then the data
 * of varying length. Places in the data are worked out from sizes before anything there is
 * written, so the sums and the order of the writing loops have to change together.
 */
#include "tools/scene_compiler/table_writers.h"

#include <limits>

#include "game/script/tables/keyed_text_table.h"
#include "game/script/tables/string_table.h"
#include "game/script/tables/table_data.h"

namespace mirelane {
namespace {

/// A stream that begins with a table's magic letters and version.
template <class Table>
ByteStreamWriter Begin() {
    const auto letters = reinterpret_cast<const std::uint8_t*>(Table::magic.data());
    ByteStreamWriter out(std::numeric_limits<std::int32_t>::max(), LoadLE<std::int32_t>(letters));
    out.WriteUInt32(Table::version);
    return out;
}

Bytes Finish(const ByteStreamWriter& out) { return {out.Written().begin(), out.Written().end()}; }

std::uint32_t Size(const auto& list) { return static_cast<std::uint32_t>(std::size(list)); }

}  // namespace

Bytes WriteScriptImage(std::span<const std::uint8_t> code,
                       std::span<const std::pair<std::string, int>> labels, std::uint32_t firstReadMark) {
    // Each label takes four bytes for its position, and its name with one byte more. Labels `a`
    // and `end` put the code 6 + 8 = 14 bytes behind the header.
    std::uint32_t codeStart = TableData::headerSize;
    for (const auto& [name, position] : labels) codeStart += 4 + Size(name) + 1;
    auto out = Begin<TableData>();
    out.Value(codeStart, Size(labels));
    out.Value(TableData::Words{}, TableData::Words{firstReadMark}, TableData::Words{});
    for (const auto& [name, position] : labels) out.WriteInt32(position);
    for (const auto& [name, position] : labels) out.WriteString(name);
    out.AppendBytes(code);
    return Finish(out);
}

Bytes WriteKeyedTextTable(std::span<const std::pair<std::string, Bytes>> records) {
    // `end` is where the next record's bytes begin, and `names` lies behind all of them. If the
    // first begins at E, records of 10 and 6 bytes get E and E + 10, and the names E + 16.
    std::uint32_t end = KeyedTextTable::headerSize + KeyedTextTable::entrySize * Size(records);
    std::uint32_t names = end;
    for (const auto& [name, bytes] : records) names += Size(bytes);
    auto out = Begin<KeyedTextTable>();
    out.Value(Size(records), std::array<std::uint32_t, 5>{}, names, std::array<std::uint32_t, 3>{});
    for (const auto& [name, bytes] : records) {
        out.Value(NameKey(name), end, Size(bytes), 0);
        end += Size(bytes);
    }
    for (const auto& [name, bytes] : records) out.AppendBytes(bytes);
    for (const auto& [name, bytes] : records) out.WriteString(name);
    return Finish(out);
}

Bytes WriteStringTable(std::span<const std::string> texts) {
    auto out = Begin<StringTable>();
    out.Value(Size(texts), StringTable::headerSize + 4 * Size(texts), std::array<std::uint32_t, 4>{});
    // Offsets count from the first text, whose place the header holds. The texts `ab` and `c` get
    // 0 and 3, as each takes one byte more than its length.
    std::uint32_t offset = 0;
    for (const std::string& text : texts) {
        out.WriteUInt32(offset);
        offset += Size(text) + 1;
    }
    for (const std::string& text : texts) out.WriteString(text);
    return Finish(out);
}

}  // namespace mirelane
