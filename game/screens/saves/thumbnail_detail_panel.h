#pragma once

#include "game/message/text/text_label_view.h"
#include "game/screens/saves/thumbnail_cache.h"

namespace mirelane {

/// Tells of one save: its number and chapter, its date, and the line that the story was at.
class ThumbnailDetailPanel final : public Component {
public:
    std::array<Ref<TextLabelView>, 3> labels;  // set by the prefab, in that order

    /// A save that isn't read yet leaves the panel as it is, until a `Flush` finds it read. Null: the slot is
    /// empty.
    void Show(std::int32_t slot, ThumbnailCache::EntryPtr entry);
    /// Once a frame.
    void Flush();
    /// Shows the save at once. A slot below 0 leaves the panel blank.
    void Render(std::int32_t slot, const ThumbnailCacheEntry* entry);
    /// Writes a date in the order of the player's language.
    static std::string DateText(const DateTimeValue& date);

    void Awake() override;
    void Start() override;
    static void Describe(auto& v) { v.Field("labels", &ThumbnailDetailPanel::labels); }

private:
    ThumbnailCache::EntryPtr pending;
};

}  // namespace mirelane
