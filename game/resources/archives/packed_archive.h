#pragma once

#include <optional>

#include "engine/tasks/task.h"
#include "game/resources/archives/archive_table.h"

namespace mirelane {

/// A packed archive in the content folder, as the scene lists it. Its tasks copy what they need before they
/// wait, so that they may outlive it.
struct PackedArchive {
    std::string tableFileName, dataFileName;
    bool keepMarks = false;

    /// Empty until it was read, and for good when that fails.
    ArchiveTable table;
    bool isLoading = false;

    Task<ArchiveTable> LoadTableAsync() const;
    /// An entry's content; none for a name that the table doesn't have.
    Task<std::optional<Bytes>> LoadEntryAsync(std::string entryName) const;

    static void Describe(auto& v) {
        v.Field("tableFileName", &PackedArchive::tableFileName);
        v.Field("dataFileName", &PackedArchive::dataFileName);
        v.Field("keepMarks", &PackedArchive::keepMarks);
    }
};

}  // namespace mirelane
