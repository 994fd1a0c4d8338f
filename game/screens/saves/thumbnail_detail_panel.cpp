/*
 * Writes the number, date and story line of a save into three labels. Show takes the entry at once
 * but holds it until it is loaded, and Flush, called each frame, draws it then and lets it go.
 */
#include "game/screens/saves/thumbnail_detail_panel.h"

#include <utility>

#include "engine/base/text.h"
#include "game/core/system_api.h"
#include "game/message/text/player_style.h"
#include "game/message/text/text_markup.h"
#include "game/platform/system_manager.h"

namespace mirelane {

static const Registered<ThumbnailDetailPanel> registeredThumbnailDetailPanel;

// Day 7 of month 3 reads 07/03 before the year, or 03/07 after it. The comparison takes in every
// language from ChineseSimplified on.
std::string ThumbnailDetailPanel::DateText(const DateTimeValue& date) {
    const auto language = static_cast<GameLanguage>(SystemManager::GetLanguageIndex());
    const bool yearFirst = language == GameLanguage::Japanese || language >= GameLanguage::ChineseSimplified;
    return Format(
        yearFirst ? "{0}/{1:00}/{2:00}  {3:00}:{4:00}:{5:00}" : "{2:00}/{1:00}/{0}  {3:00}:{4:00}:{5:00}",
        date.year, date.month, date.day, date.hour, date.minute, date.second);
}

void ThumbnailDetailPanel::Awake() {
    for (const auto& label : labels) Require(label, *this, "labels");
}

void ThumbnailDetailPanel::Start() {
    for (const auto& label : labels) ApplyPlayerStyle(*label->label);
}

void ThumbnailDetailPanel::Show(std::int32_t slot, ThumbnailCache::EntryPtr entry) {
    // Replaces an entry that was still awaited, so a slot the cursor has left can't be drawn late.
    pending = std::move(entry);
    if (pending)
        Flush();
    else
        Render(slot, nullptr);
}

void ThumbnailDetailPanel::Flush() {
    if (!pending || !pending->loaded) return;
    Render(pending->listing.slotNumber, pending.get());
    pending.reset();
}

void ThumbnailDetailPanel::Render(std::int32_t slot, const ThumbnailCacheEntry* entry) {
    std::string title, date, line;
    // Slots count from 0 and the player's numbers from 1, so slot 0 is shown as 1.
    if (slot >= 0) title = Format(SystemApi::GetTextByKey("saves.number"), slot + 1);
    if (slot >= 0 && entry && entry->IsGood()) {
        if (!entry->labelText.empty()) title += "   " + entry->labelText;
        date = DateText(entry->dateTime);
        if (!entry->nameText.empty()) line = entry->nameText + ": ";
        line += TextMarkup::ConvertTags(entry->lineText, true);
    } else if (slot >= 0) {
        line = SystemApi::GetTextByKey("saves.nothing");
    }
    labels[0]->SetText(title);
    labels[1]->SetText(date);
    labels[2]->SetText(line);
}

}  // namespace mirelane
