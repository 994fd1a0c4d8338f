#pragma once

#include <optional>

#include "engine/tasks/task.h"
#include "game/resources/codecs/archive_codecs.h"
#include "game/script/tables/keyed_text_table.h"
#include "game/script/tables/string_table.h"

namespace mirelane {

/// The scripts of a scene, or the texts of a language, from a file in the content folder. A file that can't
/// be read is logged, and everything asked of it is empty. When the source goes, its loads end.
class TableRecordSource final : public Asset {
public:
    /// Where such a file lies; empty for an empty name.
    static std::string GetStreamingPath(std::string_view name);

    // An empty path changes nothing.
    Task<> LoadTableAsync(std::string path);
    Task<> LoadStringTableAsync(std::string path);
    Task<> LoadAllAsync(std::string tablePath, std::string stringsPath);
    bool IsBusy() const { return loads > 0; }
    void Clear();

    // A file that is one single script gives it for any index, number and name.
    std::optional<Bytes> GetRecordByIndex(int index) const {
        return script ? script : table.GetRecord(index);
    }
    std::optional<Bytes> GetRecordById(std::uint32_t id) const {
        return script ? script : table.GetRecordById(id);
    }
    std::optional<Bytes> GetRecordByName(std::string_view name) const {
        return script ? script : table.GetRecordByName(name);
    }
    // The name of a single script is its file's path.
    std::string GetRecordName(int index) const { return script ? tablePath : table.GetName(index); }
    std::string GetRecordNameById(std::uint32_t id) const {
        return script ? tablePath : table.GetNameById(id);
    }
    std::vector<std::string> GetRecordNames() const { return table.GetNames(); }
    /// The whole file.
    const Bytes& GetTableBytes() const { return script ? *script : table.Image(); }

    StringTable strings;
    std::string GetString(int index) const { return strings.Get(index); }

private:
    std::string tablePath;
    KeyedTextTable table{Decompress};
    std::optional<Bytes> script;  // in place of the table
    int loads = 0;
};

}  // namespace mirelane
