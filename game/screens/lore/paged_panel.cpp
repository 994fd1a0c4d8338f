/*
 * Runs one list panel of the dial screen as a stage machine stepped by Tick. Opening waits for an
 * asset, fills the rows in batches and then waits for scene and bundles; Browsing moves the
 * selection and its preview; Detail shows the opened card until it is cancelled or closed. OnPress
 * handles the events of rows and buttons, and changes stage through the same OpenSelected and
 * CloseDetail. The selection is kept in the list's selectedIndex, which has to be set before
 * SelectRow, since the preview is made from it.
 */
#include "game/screens/lore/paged_panel.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "game/core/system_api.h"
#include "game/input/input_manager.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/screens/lore/pointer_screen_controller.h"

namespace mirelane {

static const Registered<PagedPanel> registeredPagedPanel;

void PagedPanel::Describe(Description& d) {
    PagedPanelBase::Describe(d);
    d.Field("list", &PagedPanel::list);
    d.Field("buttonRoots", &PagedPanel::buttonRoots);
    d.Field("backItem", &PagedPanel::backItem);
}

void PagedPanel::Awake() {
    constexpr int assetKind = 2;
    PagedPanelBase::Awake();
    Require(buttonRoots, *this, "buttonRoots");
    Require(list.listPanel, *this, "listPanel");
    assetHandle = ResourceManager::LoadAssetMarked("effects", "water", assetKind);
    if (!assetHandle) throw NullReference("the lore's panel can't have its sound");
}

// The handle is null afterwards, and with a null handle OpenStep fills no rows.
void PagedPanel::ReleaseAsset() { ResourceManager::Release(std::exchange(assetHandle, nullptr)); }

void PagedPanel::Start() {
    PagedPanelBase::Start();
    for (const auto& root : buttonRoots)
        std::ranges::copy(root->FindAllBelow<UiButtonItem>(), std::back_inserter(allButtons));
    list.detailToggle->SetEnabled(false);
    const auto& groups = CollectionCatalogue::Groups();
    const int page = RequireComponent<UiThemedButton>(*this)->index;
    // With no group the rows stay empty, and OpenStep goes straight on to Browsing.
    if (page > 0 && page < std::ssize(groups)) list.Build(At(groups, page), *this);
}

void PagedPanel::Tick(float deltaTime) {
    switch (Current<Stage>()) {
        case Stage::Opening: OpenStep(); break;
        case Stage::Browsing:
            HandleBack();
            FollowSelection();
            // The preview reads the entry at selectedIndex, which an empty list doesn't have.
            if (!list.rows.empty()) list.KeepPreviewCurrent();
            break;
        case Stage::Detail:
            if (InputManager::IsPressed(0, "Cancel")) CloseDetail();
            break;
        case Stage::BackOnly: HandleBack(); break;
        case Stage::Finish: RestIn(Stage::Finished); break;
        case Stage::Finished: break;
    }
    if (!IsRunning()) return;
    FadePage::Tick(deltaTime);
    if (!IsFading() && list.listPanel->gameObject->IsActive()) list.listPanel->UpdateAnimated(deltaTime);
    if (!list.detailPopup) return;
    list.detailPopup->UpdateScroll();
    if (IsIn(Stage::Browsing) && InputManager::IsPressed(0, "LeftThumb")) OnCloseRequest();
}

// Coming and going.

void PagedPanel::StartFadeIn(float seconds) {
    Begin(UiFadeHelper::StartFadeIn(seconds));
    HideSlidePanel();
    GoTo(Stage::Opening);
}

void PagedPanel::StartFadeOut(float seconds) {
    FadePage::StartFadeOut(seconds);
    ShowSlidePanel();
}

void PagedPanel::HideSlidePanel() const {
    if (!backItem->gameObject->IsActiveSelf()) return;
    slidePanel->gameObject->SetActive(false);
    backItem->view->SetAlphaFactor(1);
    backItem->menuItem->SetCurrentState(true);  // the button comes to rest
}

void PagedPanel::ShowSlidePanel() const {
    if (!backItem->gameObject->IsActiveSelf()) return;
    slidePanel->gameObject->SetActive(true);
    backItem->view->SetAlphaFactor(0);
}

void PagedPanel::OpenStep() {
    // Menu input is switched off while the rows are made; HandleBack switches it on in the first
    // frame of Browsing.
    if (Entering()) UiPageManager::SetMenuInputEnabled(false);
    if (list.rows.empty()) return GoTo(Stage::Browsing);
    if (!listBuilt) {
        if (assetHandle && !assetHandle->IsBusy()) FillRows();
        return;
    }
    if (SystemApi::IsScenePending() || !AssetBundleManager::IsReady()) return;
    if (const auto font = AssetBundleManager::GetCurrentFontAsset()) SetPopupFont(font);
    OnCloseRequest();
    GoTo(Stage::Browsing);
}

// Works across frames through filledRows. For 45 rows the calls fill 20, 20 and 5, and a fourth
// finds the count reached, links the rows and sets listBuilt; its loop then has nothing to do.
// There is at least one row, as OpenStep returns earlier for an empty list.
void PagedPanel::FillRows() {
    constexpr int batch = 20;
    if (filledRows == 0) list.ApplyCurrentFont();
    if (filledRows == list.Count()) {
        list.BuildNavigation(*menuGroup);
        menuGroup->SetCurrent(list.rowItems.front()->menuItem);
        listBuilt = true;
    }
    for (const int end = std::min(filledRows + batch, list.Count()); filledRows < end; ++filledRows) {
        // A row without a label key stays blank, but keeps its position and its links.
        if (list.EntryAt(filledRows).listKey.empty()) continue;
        list.Fill(filledRows, menuGroup);
        list.RefreshUnreadMarker(filledRows, false);
    }
}

// The list returns to its top even when it is empty; the selection is reset only if there is a row
// to select.
void PagedPanel::OnCloseRequest() {
    RefreshListLayout();
    list.listPanel->ApplyScrollPosition();  // it isn't stepped while the panel fades
    if (list.rows.empty()) return;
    list.selectedIndex = 0;
    FocusFirstRow();
    SelectRow(list.SelectedItem());
}

void PagedPanel::HandleBack() {
    if (running) return;
    // The first frame of the stage doesn't look at Cancel, so the press that folded the card
    // doesn't close the panel with it.
    if (Entering()) {
        HideSlidePanel();
        UiPageManager::SetMenuInputEnabled(true);
    } else if (InputManager::IsPressed(0, "Cancel") && !pointerScreen->IsEditMode()) {
        ClosePanel();
    }
}

void PagedPanel::ClosePanel() {
    backItem->ClearState(false);
    if (const auto neutral = pointerScreen->GetEntry(PointerScreenController::neutralPage))
        pointerScreen->ConfirmPage(*neutral);
}

// The list.

void PagedPanel::FollowSelection() {
    constexpr float seconds = 0.2f;
    list.listPanel->keyScrollRepeatEnabled = false;  // up and down move the selection
    if (!scrollRequest) return;
    UiScrollView& scrollView = *list.listPanel->scrollView;
    const Margins padding = list.Padding();
    const Vector2 cell = list.CellSize(), scrolled = scrollView.Position();
    const float rowTop = static_cast<float>(list.selectedIndex) * cell.y;
    const float viewHeight = RectangleOf(list.listPanel->viewport->GetTransform()).Size().y;
    // With cells of 50, padding of 10 and a view of 300, unscrolled, row 7 has a rowTop of 350,
    // and 360 is beyond 0 + 300 - 50, so the list moves down one cell to 50. A row in sight keeps
    // the request pending, as it is cleared only once a scroll starts.
    const bool isAbove = padding.top + rowTop < scrolled.y;
    const bool isBelow = padding.bottom + rowTop > scrolled.y + viewHeight - cell.y;
    if (!isAbove && !isBelow) return;
    scrollView.ScrollTo(isBelow ? scrolled + cell : scrolled - cell, seconds);
    scrollRequest = false;
}

void PagedPanel::FocusFirstRow() {
    if (!list.rowItems.empty()) SetCurrentItem(list.rowItems.front()->menuItem);
}

void PagedPanel::SelectRow(const UiThemedButton& item) {
    if (itemGroup) UiPageManager::SetPageFocus(itemGroup, item.menuItem);
    list.PreviewSelected();
    scrollRequest = true;
}

void PagedPanel::OpenSelected() {
    // The stage changes only if the card accepted; a sliding card refuses, and the panel stays
    // where it is.
    if (list.OpenSelected()) GoTo(Stage::Detail);
}

void PagedPanel::CloseDetail() {
    if (list.CloseDetail()) GoTo(Stage::Browsing);
}

// Presses.

void PagedPanel::OnPress(const UiItemEventRecord& event) {
    list.Scroll(event);
    if (const auto item = FindByObject(list.rowItems, event.sender)) OnRowPress(*item, event);
    // Both buttons act on release, and not on one that was taken back.
    if (event.kind != UiEventKind::PointerUp || event.IsTakenBack()) return;
    if (IsIn(Stage::Browsing) && IsFrom(event, backItem)) ClosePanel();
    if (IsIn(Stage::Detail) && IsFrom(event, list.detailPopup->closeButton)) CloseDetail();
}

void PagedPanel::OnRowPress(UiThemedButton& item, const UiItemEventRecord& event) {
    if (!IsIn(Stage::Browsing)) return;
    if (IsTurnedTo(event)) {
        pointerScreen->SetPageButtonsLocked(false, false);
        item.menuItem->Select();
        list.selectedIndex = item.index;
        SelectRow(item);
    } else if (event.kind == UiEventKind::Submit || event.kind == UiEventKind::PointerDown) {
        // If the card is still sliding, the press opens nothing, but selectedIndex has moved, and
        // KeepPreviewCurrent turns the card to it later.
        list.selectedIndex = item.index;
        OpenSelected();
    }
}

void PagedPanel::OnItemPress(UiThemedButton& item, UiEventKind code) {
    if (TakePlainPress(item, code)) SelectRow(item);
    if (IsApproach(code)) pointerScreen->SetPageButtonsLocked(false, false);
}

}  // namespace mirelane
