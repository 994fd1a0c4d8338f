/*
 * Keeps an entry for each slot that has a file and fills the entries one read at a time. Step
 * drives it: it collects what the save manager has finished, then asks for the next unread slot.
 * An entry's `requested` flag links the two halves, so results must be collected before anybody
 * else uses the manager.
 */
#include "game/screens/saves/thumbnail_cache.h"

#include <algorithm>
#include <utility>

#include "engine/app/window.h"
#include "engine/pictures/decode.h"
#include "game/platform/system_manager.h"

namespace mirelane {
namespace {

/// Of a side. The game's own are smaller; a file may claim anything.
constexpr int largestThumbnail = 1024;

void TakeWhatWasRead(ThumbnailCacheEntry& entry) {
    // Set for a failed read too, or Step would ask for the same bad file forever.
    entry.loaded = true;
    entry.status = SaveApi::GetStatus();
    SaveApi::ForgetLoadedBody();
    if (!entry.IsGood()) return;

    entry.dateTime = *SaveApi::GetLoadedDateTime();
    const SaveTexts texts = SaveApi::GetLoadedTexts();
    entry.labelText = texts.label;
    entry.nameText = texts.name;
    entry.lineText = texts.text;
    // A picture that can't be decoded leaves the texture null, while the save still counts as
    // good.
    if (auto picture = DecodePicture(SaveApi::GetLoadedThumbnailBytes(), largestThumbnail))
        entry.texture = MakeOwned<Texture>(std::move(*picture));
}

}  // namespace

void ThumbnailCache::Build(const std::vector<DirectoryEntry>& files) {
    Clear();
    AddMissing(files);
}

void ThumbnailCache::Refresh(const std::vector<DirectoryEntry>& files, std::int32_t slot) {
    // Erasing the slot first makes AddMissing put in an unread entry, which Step will read. The
    // other slots keep what they have.
    table.erase(slot);
    AddMissing(files);
}

void ThumbnailCache::AddMissing(const std::vector<DirectoryEntry>& files) {
    for (const DirectoryEntry& file : files) {
        if (file.slotNumber < 0 || file.slotNumber >= slotCount || table.contains(file.slotNumber)) continue;
        auto entry = std::make_shared<ThumbnailCacheEntry>();
        entry->listing = file;
        table.emplace(file.slotNumber, std::move(entry));
    }
    MarkLatest();
}

void ThumbnailCache::MarkLatest() {
    for (const auto& [slot, entry] : table) entry->isLatest = slot == SystemManager::GetMarkedEntry();
}

ThumbnailCache::EntryPtr ThumbnailCache::Get(std::int32_t slot) const {
    const auto found = table.find(slot);
    return found == table.end() ? nullptr : found->second;
}

void ThumbnailCache::Step(std::int32_t firstSlot) {
    if (SaveApi::IsBusy()) return;
    Collect();
    if (!Window::CanAsk()) return;  // the game waits for rest, to save and to end

    const auto isUnread = [](const auto& slot) { return !slot.second->loaded; };
    // Looks from the shown page to the end, then from the beginning. From slot 30, an unread 40
    // comes before an unread 5.
    auto next = std::find_if(table.lower_bound(firstSlot), table.end(), isUnread);
    if (next == table.end()) next = std::ranges::find_if(table, isUnread);
    if (next == table.end()) return;
    next->second->requested = true;
    SaveApi::LoadSlot(next->first);
}

void ThumbnailCache::Collect() {
    // The exchange clears the flag, so each result is taken once.
    for (const auto& [slot, entry] : table)
        if (std::exchange(entry->requested, false)) TakeWhatWasRead(*entry);
}

}  // namespace mirelane
