#include "game/resources/archives/packed_archive.h"

#include "engine/assets/files.h"
#include "engine/tasks/waits.h"
#include "game/foundation/utilities/path_util.h"
#include "game/platform/file_requests.h"

namespace mirelane {

Task<ArchiveTable> PackedArchive::LoadTableAsync() const {
    const std::string name = tableFileName;
    const bool marks = keepMarks;
    const Bytes file =
        co_await FileReadRequest::ReadAllAsync(PathUtil::Combine(Files::ContentFolder(), name));
    co_return ArchiveTable(file, name, marks);
}

Task<std::optional<Bytes>> PackedArchive::LoadEntryAsync(std::string entryName) const {
    const PackedArchiveEntry* found = table.Find(entryName);
    if (!found) co_return std::nullopt;
    const std::string dataFile = PathUtil::Combine(Files::ContentFolder(), dataFileName);
    const LoadingScope loading(dataFile);
    co_return co_await OnWorker([&, entry = *found] { return LoadArchiveEntry(dataFile, entry); });
}

}  // namespace mirelane
