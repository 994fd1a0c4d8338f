#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/tasks/task.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// One file that a listing found.
struct DirectoryEntry {
    std::string name;              // its path: the listed folder, a separator, the file's name
    std::int32_t slotNumber = -1;  // set by the save manager
    // The last change, in local time, and in seconds since the start of 1601 UTC.
    std::int32_t year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
    std::int64_t writeTime = 0;
};

/// Lists folders, on a worker.
class NativeFileSystem final : public SingletonBehaviour<NativeFileSystem> {
public:
    /// The files with that extension: "sav", ".sav" or "*.sav". The latest listing also stays in `Entries`.
    static Task<std::vector<DirectoryEntry>> ListDirectoryAsync(std::string path, std::string extension);
    /// For those who rather ask `IsListing` in each frame.
    static void ListDirectory(std::string path, std::string extension) {
        ListDirectoryAsync(std::move(path), std::move(extension));
    }
    static bool IsListing();
    static const std::vector<DirectoryEntry>* Entries();

    void Awake() override;

private:
    Task<std::vector<DirectoryEntry>> List(std::string path, std::string extension);

    int listings = 0;
    std::vector<DirectoryEntry> entries;
};

}  // namespace mirelane
