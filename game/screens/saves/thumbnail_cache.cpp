#include "game/screens/saves/thumbnail_cache.h"

#include "engine/pictures/decode.h"
#include "game/platform/saves/save_manager.h"

namespace mirelane {

/// Of a side. The game's own are smaller; a file may claim anything.
constexpr int largestThumbnail = 1024;

void ThumbnailCache::Build(const std::vector<DirectoryEntry>& files) {
    entries.clear();
    AddMissing(files);
}

void ThumbnailCache::Refresh(const std::vector<DirectoryEntry>& files, std::int32_t slot) {
    entries.erase(slot);
    AddMissing(files);
}

void ThumbnailCache::AddMissing(const std::vector<DirectoryEntry>& files) {
    for (const DirectoryEntry& file : files)
        if (file.slotNumber >= 0 && file.slotNumber < slotCount) entries.try_emplace(file.slotNumber);
}

const ThumbnailCacheEntry* ThumbnailCache::Get(std::int32_t slot) const {
    const auto found = entries.find(slot);
    return found == entries.end() ? nullptr : &found->second;
}

void ThumbnailCache::Step(std::int32_t firstSlot) {
    if (SaveApi::IsBusy()) return;
    Collect();
    const auto isUnread = [](const auto& slot) { return !slot.second.IsRead(); };
    auto next = std::find_if(entries.lower_bound(firstSlot), entries.end(), isUnread);
    if (next == entries.end()) next = std::ranges::find_if(entries, isUnread);
    if (next == entries.end()) return;
    reading = next->first;
    SaveApi::LoadSlot(reading);
}

void ThumbnailCache::Collect() {
    const auto read = entries.find(std::exchange(reading, -1));
    if (read == entries.end()) return;
    ThumbnailCacheEntry& entry = read->second;
    entry.status = SaveApi::GetStatus();
    SaveApi::ForgetLoadedBody();
    if (!entry.IsGood()) return;
    entry.date = *SaveApi::GetLoadedDateTime();
    entry.line = SaveApi::GetLoadedTexts();
    if (auto picture = DecodePicture(SaveApi::GetLoadedThumbnailBytes(), largestThumbnail))
        entry.picture = MakeOwned<Texture>(std::move(*picture));
}

}  // namespace mirelane
