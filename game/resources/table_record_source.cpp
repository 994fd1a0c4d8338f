/*
 * Loads a table file and a string file and keeps what they hold for lookups. A table file that
 * TableData can parse is kept whole in script, which then answers for any record; other files are
 * split up by the keyed table. Both kinds of load raise the same count for as long as they run.
 */
#include "game/resources/table_record_source.h"

#include "engine/assets/files.h"
#include "engine/tasks/waits.h"
#include "game/foundation/utilities/path_util.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/file_requests.h"
#include "game/script/tables/table_data.h"

namespace mirelane {

std::string TableRecordSource::GetStreamingPath(std::string_view name) {
    return name.empty() ? std::string() : PathUtil::CombineAll({Files::ContentFolder(), "tables", name});
}

void TableRecordSource::Clear() {
    table = KeyedTextTable(Decompress);
    script.reset();
    strings = {};
}

Task<> TableRecordSource::LoadTableAsync(std::string path) {
    if (path.empty()) co_return;
    const ScopedCount loading(loads);
    // The old records go before the read, so a file that comes back empty leaves none of them
    // behind.
    table = KeyedTextTable(Decompress);
    script.reset();
    tablePath = path;
    Bytes file = co_await FileReadRequest::ReadAllAsync(path);
    if (file.empty()) co_return;
    if (TableData().Parse(file))
        script = std::move(file);
    else
        table.Parse(std::move(file));
}

Task<> TableRecordSource::LoadStringTableAsync(std::string path) {
    if (path.empty()) co_return;
    const ScopedCount loading(loads);
    strings = {};
    Bytes file = co_await FileReadRequest::ReadAllAsync(path);
    // Bytes that don't unpack are parsed as they were read.
    auto unpacked = ArchiveCodecC::Decompress(file);
    strings.Parse(unpacked ? std::move(*unpacked) : std::move(file));
}

Task<> TableRecordSource::LoadAllAsync(std::string tableFile, std::string stringsFile) {
    // The two loads fill different members, so either may end first.
    const Task<> tableLoad = LoadTableAsync(std::move(tableFile));
    co_await LoadStringTableAsync(std::move(stringsFile));
    co_await tableLoad;
}

}  // namespace mirelane
