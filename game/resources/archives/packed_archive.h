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

    const std::vector<PackedArchiveEntry>& Entries() const { return table.entries; }
    FlagSet& MarkSet() { return table.marks.marks; }
    FlagSet& SecondMarkSet() { return table.marks.marksB; }

    bool IsLoaded() const { return table.wasRead; }
    bool IsLoadingTable() const { return tableLoad.IsRunning(); }
    bool IsBusy() const { return IsLoadingTable() || entryLoad.IsRunning(); }

    Task<ArchiveTable> LoadTableAsync();
    /// An entry's content; none for a name that the table doesn't have, and without the data file.
    Task<std::optional<Bytes>> LoadEntryAsync(std::string_view entryName);
    /// The content of a codec's stream; any other bytes as they are.
    static Bytes Decompress(Bytes stored);

    static void Describe(auto& v) {
        v.Field("tableFileName", &PackedArchive::tableFileName);
        v.Field("dataFileName", &PackedArchive::dataFileName);
        v.Field("keepMarks", &PackedArchive::keepMarks);
    }

private:
    Task<ArchiveTable> tableLoad;
    Task<std::optional<Bytes>> entryLoad;  // the latest
};

}  // namespace mirelane
