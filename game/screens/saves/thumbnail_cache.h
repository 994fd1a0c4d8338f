#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/pictures/texture.h"
#include "game/foundation/date_time_value.h"
#include "game/platform/saves/save_manager.h"

namespace mirelane {

/// What the file of a slot shows.
struct ThumbnailCacheEntry {
    static constexpr std::int32_t notRead = -1, otherVersion = 99;

    DirectoryEntry listing;
    /// The save manager is reading it; and it has done so, well or not.
    bool requested = false, loaded = false;
    /// The save manager's status for the file, once that is loaded.
    std::int32_t status = notRead;
    /// Its slot was used last.
    bool isLatest = false;

    Owned<Texture> texture;  // null when it holds no picture
    DateTimeValue dateTime;
    std::string labelText, nameText, lineText;

    bool IsGood() const { return status == 0; }
};

/// Reads the files of the slots one after the other, so that the screen which shows them never waits.
class ThumbnailCache {
public:
    /// Whoever shows one may keep it while its slot is saved to.
    using EntryPtr = std::shared_ptr<const ThumbnailCacheEntry>;
    static constexpr std::int32_t slotCount = 150;

    /// Begins with these files.
    void Build(const std::vector<DirectoryEntry>& files);
    /// A slot was saved to, so that it must be read again.
    void Refresh(const std::vector<DirectoryEntry>& files, std::int32_t slot);
    void MarkLatest();
    void Clear() { table.clear(); }
    /// Null for a slot without a file.
    EntryPtr Get(std::int32_t slot) const;

    /// Takes what the save manager has read, and has it read the next file, first those from that slot on.
    void Step(std::int32_t firstSlot);
    /// Before somebody else reads a save. The manager must be idle.
    void Collect();

private:
    void AddMissing(const std::vector<DirectoryEntry>& files);

    std::map<std::int32_t, std::shared_ptr<ThumbnailCacheEntry>> table;
};

}  // namespace mirelane
