#include "game/screens/saves/thumbnail_detail_panel.h"

#include "engine/base/text.h"
#include "game/core/system_api.h"
#include "game/message/text/player_style.h"
#include "game/message/text/text_markup.h"
#include "game/platform/system_manager.h"

namespace mirelane {

static const Registered<ThumbnailDetailPanel> registeredThumbnailDetailPanel;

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

void ThumbnailDetailPanel::Clear() {
    for (const auto& label : labels) label->SetText("");
}

void ThumbnailDetailPanel::Show(std::int32_t slot, const ThumbnailCacheEntry* entry) {
    if (entry && !entry->IsRead()) return;
    std::string title = Format(SystemApi::GetTextByKey("saves.number"), slot + 1), date, line;
    if (!entry || !entry->IsGood()) {
        line = SystemApi::GetTextByKey(entry ? "error.load" : "saves.nothing");
    } else {
        const SaveTexts& saved = entry->line;
        if (!saved.label.empty()) title += "   " + saved.label;
        date = DateText(entry->date);
        line = (saved.name.empty() ? "" : saved.name + ": ") + TextMarkup::ConvertTags(saved.text, true);
    }
    labels[0]->SetText(title);
    labels[1]->SetText(date);
    labels[2]->SetText(line);
}

}  // namespace mirelane
