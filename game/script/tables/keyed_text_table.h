#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/foundation/byte_stream.h"
#include "game/script/tables/name_index.h"

namespace mirelane {

/// A record's entry in its table.
struct TableRecordA {
    std::string name;  // in capitals
    std::int32_t offset = 0;
    std::int32_t size = 0;
};

/// An archive of named records: the compiled scripts of a scene file.
///
/// 48 bytes of header ("QIRK", version, number of records, 20 spare bytes, where the names begin, 12 spare
/// bytes), then 16 bytes for each record (name key, offset, size, 4 spare bytes), the records and the names.
/// A record is a script as it stands, or anything compressed.
class KeyedTextTable {
public:
    static constexpr std::string_view magic = "QIRK";
    static constexpr std::uint32_t version = 0x00010000;
    static constexpr std::uint32_t headerSize = 48;
    static constexpr std::uint32_t entrySize = 16;

    /// Unpacks a compressed record; gives none for bytes that no codec knows.
    using Decompress = std::function<std::optional<Bytes>(std::span<const std::uint8_t>)>;

    explicit KeyedTextTable(Decompress decompress = {}) : decompress(std::move(decompress)) {}

    /// False for other bytes. A table that is cut off raises an error.
    bool Parse(Bytes bytes);

    // None for a missing record, and for one that is neither a script nor compressed.
    std::optional<Bytes> GetRecord(int index) const;
    std::optional<Bytes> GetRecordById(std::uint32_t key) const {
        return GetRecord(names.FindKey(key).value_or(-1));
    }
    std::optional<Bytes> GetRecordByName(std::string_view name) const {
        return GetRecord(names.Find(name).value_or(-1));
    }

    // In capitals; empty for a missing record.
    std::string GetName(int index) const;
    std::string GetNameById(std::uint32_t key) const { return GetName(names.FindKey(key).value_or(-1)); }
    std::vector<std::string> GetNames() const { return names.Names(); }

    /// The whole file.
    const Bytes& Image() const { return image; }

private:
    Decompress decompress;
    Bytes image;
    std::vector<TableRecordA> records;
    NameIndex names;
};

}  // namespace mirelane
