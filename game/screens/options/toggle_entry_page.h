#pragma once

#include <vector>

#include "game/screens/options/options_page.h"
#include "game/screens/options/widgets/toggle_entry_item.h"

namespace mirelane {

/// A grid of toggles, each for a setting of its own. Whoever leaves it for the tabs or the first item comes
/// back into the same column.
class ToggleEntryPage final : public OptionsPage {
public:
    int columns = 5;
    /// The toggles row by row; the index of each is its place.
    std::vector<Ref<ToggleEntryItem>> entries;
    /// A frame that moves to the selected toggle.
    Ref<GameObject> selectionFrame;

    void PressEntry(ToggleEntryItem& entry, UiEventKind code);
    void UpdateFirstItemLink();
    void UpdateTabLinks();

    void OnPress(const UiItemEventRecord& event) override;
    void PressFirstItem(UiEventKind code) override;
    void WireTabNavigation() override;
    void ResetToDefaults() override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    void HideMarkers() override { selectionFrame->SetActive(false); }
    void LinkGrid();
    int EntryCount() const { return static_cast<int>(entries.size()); }
    int SelectedColumn() const {
        return selectedIndex >= 0 && selectedIndex < EntryCount() ? selectedIndex % columns : 0;
    }
    /// The item of the toggle at that place; for a place beyond the last toggle, the last one's.
    Ref<UiMenuItem> ItemAt(int place) const;

    int selectedIndex = -1;
};

}  // namespace mirelane
