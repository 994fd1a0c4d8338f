/*
 * Runs a panel that lists the entries of one chapter, with its own window fades and an exit
 * prompt. Tick steps the stages: rows are filled, the panel is revealed, and then List and Detail
 * alternate until Close leads through a fade to the end. Selection and scrolling drive each other:
 * a selection made by key or pointer can set scrollRequest, and the list follows it, while a list
 * that is dragged passes the selection on and drops the request. Both ways work with cell and
 * padding, which are measured once, after the last row is filled.
 */
#include "game/screens/lore/paged_panel_b.h"

#include <algorithm>
#include <utility>

#include "game/audio/audio_system.h"
#include "game/core/system_api.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/screens/common/fade_view.h"
#include "game/screens/lore/pointer_screen_controller.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {
namespace {

const Registered<PagedPanelB> registeredPagedPanelB;
const Registered<PagedPanelBInput> registeredPagedPanelBInput;

constexpr float windowFadeSeconds = 0.5f, listFadeSeconds = 0.2f, followSeconds = 0.1f;
/// The selected row is at most so many below the top one.
constexpr int bandRows = 4;
constexpr int labelsAtFirst = 7, labelsShown = 6;

}  // namespace

void PagedPanelB::Describe(Description& d) {
    d.Field("list", &PagedPanelB::list);
    d.Field("slidePanel", &PagedPanelB::slidePanel);
    d.Field("noticeObject", &PagedPanelB::noticeObject);
    d.Field("listArea", &PagedPanelB::listArea);
    d.Field("buttonRoots", &PagedPanelB::buttonRoots);
    d.Field("titleImage", &PagedPanelB::titleImage);
    d.Field("titleSprites", &PagedPanelB::titleSprites);
    d.Field("titleText", &PagedPanelB::titleText);
}

void PagedPanelB::Awake() {
    MenuScreen::Awake();
    Require(slidePanel, *this, "slidePanel");
    Require(noticeObject, *this, "noticeObject");
    Require(buttonRoots, *this, "buttonRoots");
    Require(list.listPanel, *this, "listPanel");
    menuGroup = Require(FindBelow<UiMenuItemGroup>(), *this, "menuGroup");
    view = RequireComponent<ViewComponent>(*this);
    SetAlpha(0);
}

void PagedPanelB::Start() {
    exitPrompt.Bind(noticeObject);
    list.detailToggle->SetEnabled(false);
    titleImage->sprite = At(titleSprites, pageIndex);
    // Pages count from zero and the keys from one: page 2 takes lore.chapter-3.
    titleText->SetKey("lore.chapter-" + std::to_string(pageIndex + 1));
    list.Build(At(CollectionCatalogue::Groups(), pageIndex), *this);
}

void PagedPanelB::Tick(float deltaTime) {
    switch (Current<Stage>()) {
        case Stage::Opening: OpenStep(); break;
        case Stage::Opened:
            SelectEntry(*At(list.rowItems, 0));
            GoTo(Stage::List);
            break;
        case Stage::List: UpdateList(); break;
        case Stage::Closing:
            if (!UiPageManager::IsBusy() && !fade.IsPlaying()) GoTo(Stage::Finish);
            break;
        case Stage::Finish: EndIn(Stage::Finished); break;
        case Stage::Detail:
        case Stage::Finished: break;
    }
    if (!IsRunning()) return;
    if (list.listPanel->gameObject->IsActive()) list.listPanel->UpdateAnimated(deltaTime);
    list.detailPopup->UpdateScroll();
}

// Opening.

void PagedPanelB::OpenStep() {
    if (list.rows.empty()) return GoTo(Stage::Finish);  // it failed to start, and the log says why
    if (Entering()) {
        UiPageManager::SetMenuInputEnabled(false);
        slidePanel->Play(false);
        list.ApplyCurrentFont();
    } else if (!rowsReady) {
        BuildEntries();
    } else if (!SystemApi::IsScenePending() && AssetBundleManager::IsReady()) {
        Reveal();
    }
}

void PagedPanelB::BuildEntries() {
    constexpr int rowsPerFrame = 2;
    // Two rows are filled in each frame, so five rows take three calls. The fourth finds
    // filledRows at the count, links and measures the rows, and sets rowsReady.
    if (filledRows == list.Count()) {
        list.BuildNavigation(*menuGroup);
        RebuildItemMaps();
        ComputeCellSize();
        rowsReady = true;
    }
    for (const int end = std::min(filledRows + rowsPerFrame, list.Count()); filledRows < end; ++filledRows) {
        list.Fill(filledRows, menuGroup);
        list.RefreshUnreadMarker(filledRows, true);
    }
}

void PagedPanelB::ComputeCellSize() {
    const Margins margins = list.Padding();
    // The margins of both sides are added up, so the scroll code halves the sum to get the top
    // one; this fits when top and bottom are equal.
    padding = {margins.left + margins.right, margins.top + margins.bottom};
    cell = list.CellSize();
}

void PagedPanelB::Reveal() {
    if (const auto font = AssetBundleManager::GetCurrentFontAsset()) list.detailPopup->SetFont(font);
    // The list goes to its top first, since labels 0 to 6 are switched on below without asking
    // where it is scrolled.
    list.listPanel->Refresh();
    SelectEntry(*At(list.rowItems, 0));
    ShowLabels(0, labelsAtFirst);
    UiPageManager::SetMenuInputEnabled(true);
    UiPageManager::FadeIn(-1);
    FadeIn(windowFadeSeconds);
    GoTo(Stage::Opened);
}

// The list.

void PagedPanelB::UpdateList() {
    using State = ListScroller::State;
    ListScroller& scroller = *list.listPanel;
    scroller.keyScrollRepeatEnabled = false;  // up and down move the selection
    // With cells of 80, padding of 20 and 250 scrolled away, (250 - 10) / 80 gives 3, so rows 3 to
    // 8 keep their labels. At the very top the result is -0.125, which the cast turns into 0.
    if (cell.y > 0) ShowLabels(static_cast<int>((Scrolled() - padding.y / 2) / cell.y), labelsShown);
    // Here dragging still holds the previous frame's answer. As it is tested first, a request
    // isn't used up during a drag, but waits for its end.
    if (!dragging && std::exchange(scrollRequest, false)) FollowSelection();
    dragging = scroller.pressAreaState == State::Pressed || scroller.barState == State::KeyScroll ||
               scroller.barState == State::Dragged;
    if (dragging) SyncSelectionToScroll();
    // SyncSelectionToScroll changes the index without a preview, so the card is brought up to date
    // here.
    list.KeepPreviewCurrent();
}

void PagedPanelB::ShowLabels(int first, int count) const {
    for (int position = 0; const auto& row : list.rows) {
        row->text->gameObject->SetActive(position >= first && position < first + count);
        ++position;
    }
}

void PagedPanelB::FollowSelection() const {
    UiScrollView& scrollView = *list.listPanel->scrollView;
    // Keeps the selection between the top row and bandRows below it. With cells of 80 and padding
    // of 20, row 5 in an unscrolled list is too low, and the list moves to 10 + 80 * 1 = 90. Row 3
    // with 200 scrolled is too high, as 200 exceeds 240 - 80 + 10, and the list moves to 240.
    const Vector2 asTopRow = cell * static_cast<float>(list.selectedIndex);
    const Vector2 asLastRow = padding / 2.0f + cell * static_cast<float>(list.selectedIndex - bandRows);
    if (Scrolled() > asTopRow.y - cell.y + padding.y / 2)
        scrollView.ScrollTo(asTopRow, followSeconds);
    else if (asLastRow.y > Scrolled())
        scrollView.ScrollTo(asLastRow, followSeconds);
}

// The reverse of FollowSelection: the selection is pushed back into the visible band. With cells
// of 80 and padding of 20, 330 scrolled gives a top of 320. Row 2 moves on to row 4, the first
// that doesn't start above it. Row 10 moves back to row 8, whose band starts at row 4, no more
// than half a cell below the top.
void PagedPanelB::SyncSelectionToScroll() {
    if (cell.y <= 0) return;
    const float top = Scrolled() - padding.y / 2;
    const auto topOf = [this](int position) { return static_cast<float>(position) * cell.y; };
    int index = list.selectedIndex;
    while (index < list.Count() - 1 && top > topOf(index)) ++index;
    while (index > 0 && topOf(index - bandRows) > top + cell.y / 2) --index;  // half of it can be seen
    if (index == list.selectedIndex) return;
    list.selectedIndex = index;
    MakeCurrent(list.SelectedItem());
    // The list is where the player put it; an older request would pull it away.
    scrollRequest = false;
}

void PagedPanelB::MakeCurrent(const UiThemedButton& item) const {
    if (menuGroup->currentItem != item.menuItem) menuGroup->SetCurrent(item.menuItem);
}

void PagedPanelB::SelectEntry(const UiThemedButton& item) {
    MakeCurrent(item);
    list.PreviewSelected();
    scrollRequest = true;
}

// From the list to an entry and back, and out.

void PagedPanelB::OpenEntry() {
    if (!list.OpenSelected()) return;
    FadeList(1, 0);
    GoTo(Stage::Detail);
}

void PagedPanelB::ShowList() {
    if (!list.CloseDetail()) return;
    FadeList(0, 1);
    // The card has just begun to slide and ignores the preview asked for here. What takes effect
    // is the current item and the scroll request.
    SelectEntry(list.SelectedItem());
    GoTo(Stage::List);
}

void PagedPanelB::Close() {
    slidePanel->list->Press(PressCode::Cancel);
    UiPageManager::SetMenuInputEnabled(false);
    const auto dials = WindowRegistry::FindOpenWindow("PointerScreenControllerInput");
    if (dials)
        dials.As<PointerScreenControllerInput>()->controller->GoTo(PointerScreenController::Stage::Opening);
    FadeOut(windowFadeSeconds);
    GoTo(Stage::Closing);
}

void PagedPanelB::Fade(float to, float seconds) {
    fade.Kill();
    fade = FadeView(*view, to, seconds);
}

void PagedPanelB::FadeList(float from, float to) const {
    FadeView(*RequireComponent<ViewComponent>(*list.listPanel), to, listFadeSeconds).From(from);
}

// Presses.

void PagedPanelB::OnPress(const UiItemEventRecord& event) {
    // Read once, so that an event that opens or closes the card isn't also taken as one for the
    // stage it leads to.
    const bool inList = IsIn(Stage::List), inDetail = IsIn(Stage::Detail);
    if ((inList || inDetail) && IsFrom(event, slidePanel)) return PanelPress(event.kind);

    list.Scroll(event);
    if (event.sender == listArea) {
        dragEnded |= event.kind == UiEventKind::Drag;
        if (event.kind == UiEventKind::PointerUp && dragEnded) SyncSelectionToScroll();
    }
    if (const auto item = FindByObject(list.rowItems, event.sender); item && inList) EntryPress(*item, event);

    const auto& closeButton = list.detailPopup->closeButton;
    if (inDetail && IsFrom(event, closeButton) && event.kind == UiEventKind::PointerUp) {
        if (!event.IsTakenBack()) ShowList();
        closeButton->menuItem->SetCurrentState(true);  // the button comes to rest
    }
}

void PagedPanelB::PanelPress(UiEventKind code) {
    if (IsIn(Stage::Detail)) {
        if (!exitPrompt.IsWayBack(code)) return;
        ShowList();
        slidePanel->list->menuItem->SetCurrentState(true);
        return;
    }
    // The click that comes with the release which has just closed the card.
    if (code == UiEventKind::Click && list.detailPopup->busy) return;
    if (exitPrompt.Hear(code) == ExitPrompt::Answer::Close) Close();
}

void PagedPanelB::EntryPress(UiThemedButton& item, const UiItemEventRecord& event) {
    using enum UiEventKind;
    // A press lights its row, too, though a drag may come of it.
    if ((IsTurnedTo(event) && !pressArmed) || event.kind == PointerDown) {
        // A list that was scrolled has passed the selection on by itself, and doesn't run on after it.
        const bool follows = scrollRequest || event.kind != Select || item.index != list.selectedIndex;
        SelectOnly(list.rowItems, item);
        list.selectedIndex = item.index;
        SelectEntry(item);
        // SelectEntry sets the request to true, so the answer worked out above is put in its
        // place.
        scrollRequest = follows;
    }
    // PointerDown arms a press and a drag disarms it, so a release opens the row only if no drag
    // came in between. Submit arms and opens in the same call.
    if (event.kind == Drag) pressArmed = false;
    if (event.kind == PointerDown || event.kind == Submit) pressArmed = true;
    if (event.kind != PointerUp && event.kind != Submit) return;

    if (pressArmed && !exitPrompt.IsArmed()) {
        AudioSystem::PlayCue(PointerScreenController::cueSource, PointerScreenController::confirmCue);
        SelectOnly(list.rowItems, item);
        list.selectedIndex = item.index;
        OpenEntry();
    }
    pressArmed = false;
    // Not under an open card, whose row may still be on its way into sight.
    if (IsIn(Stage::List)) SyncSelectionToScroll();
}

void PagedPanelB::OnItemPress(UiThemedButton& item, UiEventKind code) {
    if (TakePlainPress(item, code)) SelectEntry(item);
}

}  // namespace mirelane
