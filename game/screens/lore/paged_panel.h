#pragma once

#include <vector>

#include "game/resources/resource_handle.h"
#include "game/screens/lore/entry_rows.h"
#include "game/screens/lore/paged_panel_base.h"

namespace mirelane {

/// One group of the catalogue as a panel of the dial screen: a list, and the card of the selected entry.
///
/// The index of the button on its object is its page, and also its group's place in the catalogue. Page 0,
/// and one that has no group, list nothing.
class PagedPanel final : public PagedPanelBase {
public:
    enum class Stage { Opening, Browsing, Detail, BackOnly, Finish, Finished };

    // Set by the prefab.
    EntryRows list;
    std::vector<Ref<UiButtonItem>> buttonRoots;
    /// Closes the panel.
    Ref<UiThemedButton> backItem;

    /// The buttons on the roots, and all below them.
    std::vector<Ref<UiButtonItem>> allButtons;
    /// The selection has moved: the list goes one row after it, if it is out of sight.
    bool scrollRequest = false;

    void OnRowPress(UiThemedButton& item, const UiItemEventRecord& event);
    /// For rows that are handled as a plain menu's.
    void OnItemPress(UiThemedButton& item, UiEventKind code);
    /// Gives the row the keys, and previews the entry at `selectedIndex`.
    void SelectRow(const UiThemedButton& item);
    void FocusFirstRow();
    void OpenSelected();
    void CloseDetail();
    /// The dial screen leaves the page.
    void ClosePanel();
    void HandleBack();

    void SetPopupFont(const Ref<Font>& font) const { list.detailPopup->SetFont(font); }
    /// The list begins at its top.
    void RefreshListLayout() const { list.listPanel->Refresh(); }
    // The panel's own back button takes the place of the screen's, and gives it back.
    void HideSlidePanel() const;
    void ShowSlidePanel() const;
    void ReleaseAsset();

    bool IsOpening() const override { return IsIn(Stage::Opening); }
    void StartFadeOut(float seconds) override;
    /// The panel opens anew.
    void StartFadeIn(float seconds) override;
    /// It stays open, whatever the name says: the list goes back to its first row.
    void OnCloseRequest() override;

    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    void OnDestroy() override { ReleaseAsset(); }
    static void Describe(Description& d);

private:
    void OpenStep();
    /// Makes twenty rows in each frame.
    void FillRows();
    void FollowSelection();

    ResourceHandlePtr assetHandle;  // the rows wait for it
    int filledRows = 0;
};

}  // namespace mirelane
