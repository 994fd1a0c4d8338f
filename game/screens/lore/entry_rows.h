#pragma once

#include <vector>

#include "game/screens/common/menu_screen.h"
#include "game/screens/common/text_by_key.h"
#include "game/screens/lore/entry_detail_popup.h"
#include "game/screens/lore/select_list.h"
#include "game/ui/items/list_scroller.h"

namespace mirelane {

/// What both panels of the lore consist of: a row for each entry of a group, and the card of the selected
/// one.
class EntryRows {
public:
    // Set by the prefab.
    Ref<ListScroller> listPanel;
    /// The parent of the rows, with a layout group.
    Ref<GameObject> content;
    Ref<GameObject> rowPrefab;
    Ref<EntryDetailPopup> detailPopup;
    /// Switched on while an entry is open: it keeps the pointer from the rows.
    Ref<Graphic> detailToggle;
    /// What the keys do.
    Ref<TextByKey> hints;

    std::vector<Ref<SelectList>> rows;
    std::vector<Ref<UiThemedButton>> rowItems;
    int selectedIndex = 0;

    int Count() const { return static_cast<int>(rows.size()); }
    const CatalogueEntry& EntryAt(int position) const { return At(*entries, position); }
    UiThemedButton& SelectedItem() const { return *At(rowItems, selectedIndex); }

    /// Makes the rows, still blank, whose events `panel` hears.
    void Build(const CollectionCatalogue::Group& group, MenuScreen& panel);
    void ApplyCurrentFont() const;
    /// Gives a row its label and its number.
    void Fill(int position, const Ref<UiMenuItemGroup>& menuGroup) const;
    /// The row of an entry that was read loses its mark.
    void RefreshUnreadMarker(int position, bool instant) const;
    /// Once all are filled: up and down lead from row to row, but not round the ends.
    void BuildNavigation(UiMenuItemGroup& menuGroup) const;
    /// Unlinked, the row keeps the keys to itself.
    void LinkNeighbours(int position, bool linked = true) const;

    Margins Padding() const;
    /// The content without its padding, divided among the rows.
    Vector2 CellSize() const;
    /// The list hears of it if it happened to a row, to the ground behind them or to the bar.
    void Scroll(const UiItemEventRecord& event) const;

    void PreviewSelected() const { detailPopup->Open(selectedIndex, EntryAt(selectedIndex), true); }
    /// Each frame: the selection may have moved on while the card slid, and couldn't turn to it.
    void KeepPreviewCurrent() const {
        if (!detailPopup->busy && detailPopup->entryIndex != selectedIndex) PreviewSelected();
    }
    // These do nothing, and answer false, while the card slides.
    /// The entry counts as read from then on.
    bool OpenSelected() const;
    bool CloseDetail() const;
    void MarkSelectedRead() const;

    static void Describe(auto& v) {
        v.Field("listPanel", &EntryRows::listPanel);
        v.Field("content", &EntryRows::content);
        v.Field("rowPrefab", &EntryRows::rowPrefab);
        v.Field("detailPopup", &EntryRows::detailPopup);
        v.Field("detailToggle", &EntryRows::detailToggle);
        v.Field("hints", &EntryRows::hints);
    }

private:
    bool SetDetailOpen(bool open) const;

    const CollectionCatalogue::Group* entries = nullptr;
};

/// The player turns to an item, and doesn't press it yet.
inline bool IsTurnedTo(const UiItemEventRecord& event) {
    return event.kind == UiEventKind::PointerEnter || event.kind == UiEventKind::Select;
}

/// A row as a plain menu treats it: it is selected when the player turns to it, and sends its code, which
/// answers true, when it is clicked or confirmed with South.
bool TakePlainPress(UiThemedButton& item, UiEventKind code);

/// Of some buttons only this one is lit, and has the keys of its screen.
void SelectOnly(const std::vector<Ref<UiThemedButton>>& buttons, UiThemedButton& selected);

}  // namespace mirelane
