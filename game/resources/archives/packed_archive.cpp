/*
 * Loads an archive's table, and later its entries, in coroutines that take their arguments by
 * value, since they may outlive the archive. LoadTableAsync only hands the table out: the caller
 * has to store it in `table` before LoadEntryAsync can find a name. Both keep their latest task,
 * which IsBusy asks.
 */
#include "game/resources/archives/packed_archive.h"

#include "engine/assets/files.h"
#include "engine/base/log.h"
#include "engine/tasks/waits.h"
#include "game/foundation/utilities/path_util.h"
#include "game/platform/file_requests.h"
#include "game/resources/codecs/archive_codecs.h"

namespace mirelane {

namespace {

Task<ArchiveTable> ReadArchiveTable(std::string name, bool keepMarks) {
    const Bytes file =
        co_await FileReadRequest::ReadAllAsync(PathUtil::Combine(Files::ContentFolder(), name));
    co_return ArchiveTable(file, name, keepMarks);
}

Task<std::optional<Bytes>> ReadArchiveEntry(std::string dataFile, std::optional<PackedArchiveEntry> entry) {
    if (!entry) co_return std::nullopt;
    if (!Files::Exists(dataFile)) {
        Log::Error("an archive's data file is missing: " + dataFile);
        co_return std::nullopt;
    }
    const LoadingScope loading(dataFile);
    // Capturing by reference works because this coroutine's frame holds both values while it waits
    // for the worker.
    co_return co_await OnWorker([&] { return LoadArchiveEntry(dataFile, *entry); });
}

}  // namespace

Task<ArchiveTable> PackedArchive::LoadTableAsync() {
    return tableLoad = ReadArchiveTable(tableFileName, keepMarks);
}

Task<std::optional<Bytes>> PackedArchive::LoadEntryAsync(std::string_view entryName) {
    // The record is copied before the task starts, as `found` points into a table that may be
    // replaced meanwhile.
    const PackedArchiveEntry* found = table.Find(entryName);
    return entryLoad = ReadArchiveEntry(PathUtil::Combine(Files::ContentFolder(), dataFileName),
                                        found ? std::optional(*found) : std::nullopt);
}

Bytes PackedArchive::Decompress(Bytes stored) {
    // Unqualified, the name would mean this method itself.
    auto content = mirelane::Decompress(stored);
    return content ? std::move(*content) : std::move(stored);
}

}  // namespace mirelane
