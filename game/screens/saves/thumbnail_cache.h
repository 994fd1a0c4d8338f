#pragma once

#include <map>

#include "engine/pictures/texture.h"
#include "game/foundation/date_time_value.h"
#include "game/platform/saves/save_manager.h"

namespace mirelane {

/// What the file of a slot shows.
struct ThumbnailCacheEntry {
    static constexpr std::int32_t notRead = -1, otherVersion = 99;

    /// That of the save manager, once the file was read.
    std::int32_t status = notRead;
    Owned<Texture> picture;  // null when it holds none
    DateTimeValue date;
    SaveTexts line;

    bool IsRead() const { return status != notRead; }
    bool IsGood() const { return status == 0; }
};

/// Reads the files of the slots one after the other, so that the screen which shows them never waits.
class ThumbnailCache {
public:
    static constexpr std::int32_t slotCount = 150;

    /// Begins with these files.
    void Build(const std::vector<DirectoryEntry>& files);
    /// A slot was saved to, so that it must be read again.
    void Refresh(const std::vector<DirectoryEntry>& files, std::int32_t slot);
    /// Null for a slot without a file.
    const ThumbnailCacheEntry* Get(std::int32_t slot) const;

    /// Takes what the save manager has read, and has it read the next file, first those from that slot on.
    void Step(std::int32_t firstSlot);
    /// Before somebody else reads a save. The manager must be idle.
    void Collect();

private:
    void AddMissing(const std::vector<DirectoryEntry>& files);

    std::map<std::int32_t, ThumbnailCacheEntry> entries;
    std::int32_t reading = -1;  // the slot that the manager reads just now
};

}  // namespace mirelane
