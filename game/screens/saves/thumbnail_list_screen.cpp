/*
 * Runs the screen on which saves are listed, written and read. Open builds the cache from the file
 * list and shows the page of the slot used last; from then on Step feeds the cache and draws
 * thumbnails as they arrive. The cursor is on either a tab or a slot, and both focus methods keep
 * the links, marks and detail panel in line with it. Page turns, questions, saves and loads are
 * coroutines that hold an input guard, so ordinary presses and reads rest while they run.
 */
#include "game/screens/saves/thumbnail_list_screen.h"

#include "engine/tasks/waits.h"
#include "game/audio/sound_api.h"
#include "game/core/system_api.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/input/input_manager.h"
#include "game/message/notice/message_window_service.h"
#include "game/message/notice/notice_request.h"
#include "game/platform/system_manager.h"
#include "game/screens/common/menu_helpers.h"
#include "game/ui/menus/menu_column.h"
#include "game/ui/menus/ui_menu_item_group.h"

namespace mirelane {
namespace {

const Registered<ThumbnailListScreen> registeredThumbnailListScreen;
const Registered<UiScreenF> registeredUiScreenF;

void Link(const Ref<UiButtonItem>& from, InputButton button, const Ref<UiButtonItem>& to) {
    Lead(*from->menuItem, button, to->menuItem);
}

/// Of equal parents.
void MoveTo(const Ref<GameObject>& mark, const Component& place) {
    mark->GetTransform().SetLocalPosition(place.transform->LocalPosition());
}

// Links are switched by the item they lead out of, so a group that is off can still be entered
// from the other.
void SwitchLinks(const UiButtonItem& item, bool on) {
    for (UiNavLink& link : item.menuItem->bindings) link.enabled = on;
}

}  // namespace

void ThumbnailListScreen::Describe(Description& d) {
    d.Field("heading", &ThumbnailListScreen::heading);
    d.Field("detailPanel", &ThumbnailListScreen::detailPanel);
    d.Field("backItem", &ThumbnailListScreen::backItem);
    d.Field("tabs", &ThumbnailListScreen::tabs);
    d.Field("slots", &ThumbnailListScreen::slots);
    d.Field("tabCursor", &ThumbnailListScreen::tabCursor);
    d.Field("pageMarker", &ThumbnailListScreen::pageMarker);
    d.Field("slotCursor", &ThumbnailListScreen::slotCursor);
    d.Field("latestMarker", &ThumbnailListScreen::latestMarker);
    d.Field("previousPageButtons", &ThumbnailListScreen::previousPageButtons);
    d.Field("nextPageButtons", &ThumbnailListScreen::nextPageButtons);
    d.Field("coverDuration", &ThumbnailListScreen::coverDuration);
    d.Field("pageChangeDelay", &ThumbnailListScreen::pageChangeDelay);
}

void ThumbnailListScreen::Awake() {
    ScreenBase::Awake();
    Require(heading, *this, "heading");
    Require(detailPanel, *this, "detailPanel");
    Require(backItem, *this, "backItem");
    for (const auto* mark : {&tabCursor, &pageMarker, &slotCursor, &latestMarker})
        Require(*mark, *this, "its cursors and markers");
    // Links, pages and thumbnails are indexed by these constants, so a prefab with other counts
    // would be read past its end.
    if (std::ssize(tabs) != pageCount || std::ssize(slots) != slotsPerPage)
        throw StateError(ToText() + " needs " + std::to_string(pageCount) + " tabs and " +
                         std::to_string(slotsPerPage) + " slots");
    for (const auto& tab : tabs) Require(tab, *this, "tabs");
    for (const auto& slot : slots) Require(slot, *this, "slots");
}

void ThumbnailListScreen::Start() {
    backItem->menuHandler = this;
    for (int i = 0; i < pageCount; ++i) {
        tabs[i]->menuHandler = this;
        tabs[i]->index = i;
    }
    for (int i = 0; i < slotsPerPage; ++i) {
        slots[i]->buttonItem->menuHandler = this;
        slots[i]->buttonItem->index = i;
    }
    // The mode was left with the save manager by whoever opened the screen.
    SetMode(SaveApi::GetScreenMode());
    LinkItems();
    latestMarker->SetActive(false);
    Open();
}

void ThumbnailListScreen::SetMode(SaveManager::ScreenMode newMode) {
    mode = newMode;
    SaveApi::SetScreenMode(mode);
    heading->SetText(SystemApi::GetTextByKey(IsToLoad() ? "saves.load" : "saves.save"));
}

// The cursor.

void ThumbnailListScreen::LinkItems() {
    for (int i = 0; i < slotsPerPage; ++i) {
        const auto& slot = slots[i]->buttonItem;
        const int row = i / columns, column = i % columns;
        // Rows wrap around. Adding columns - 1 keeps the remainder from going negative: with 5
        // columns, column 0 leads left to 4 % 5 = 4.
        Link(slot, InputButton::Left, slots[row * columns + (column + columns - 1) % columns]->buttonItem);
        Link(slot, InputButton::Right, slots[row * columns + (column + 1) % columns]->buttonItem);
        // The top row's way up and the bottom row's way down lead to the tab of the open page, so
        // LinkTabRow sets them.
        if (row > 0) Link(slot, InputButton::Up, slots[i - columns]->buttonItem);
        if (row < rows - 1) Link(slot, InputButton::Down, slots[i + columns]->buttonItem);
    }
    for (int i = 0; i < pageCount; ++i) {
        // Spreads the tabs over the columns. With 10 tabs and 5 columns, tab 7 leads to column 7 *
        // 5 / 10 = 3.
        const int below = i * columns / pageCount;
        Link(tabs[i], InputButton::Left, tabs[(i + pageCount - 1) % pageCount]);
        Link(tabs[i], InputButton::Right, tabs[(i + 1) % pageCount]);
        Link(tabs[i], InputButton::Down, slots[below]->buttonItem);
        // Up from a tab wraps to the bottom row, in the same column.
        Link(tabs[i], InputButton::Up, slots[slotsPerPage - columns + below]->buttonItem);
    }
}

// Must run again whenever `page` changes, or the arrows would lead from the slots to the tab of an
// earlier page.
void ThumbnailListScreen::LinkTabRow() {
    for (int column = 0; column < columns; ++column) {
        Link(slots[column]->buttonItem, InputButton::Up, tabs[page]);
        Link(slots[slotsPerPage - columns + column]->buttonItem, InputButton::Down, tabs[page]);
    }
}

void ThumbnailListScreen::SetGroupNavigation(bool ofTabs) {
    for (const auto& tab : tabs) SwitchLinks(*tab, ofTabs);
    for (const auto& slot : slots) SwitchLinks(*slot->buttonItem, !ofTabs);
}

void ThumbnailListScreen::FocusTab(int index) {
    // The pointer and the keys can report the same item repeatedly; the cursor and panel are then
    // left alone.
    if (focusedTab == index) return;
    focusedTab = index;
    // One of the two focus indexes is always -1 once the cursor is placed, and the other methods
    // tell by it where the cursor is.
    focusedSlot = -1;
    tabCursor->SetActive(true);
    slotCursor->SetActive(false);
    MoveTo(tabCursor, *tabs[index]);
    slots.front()->buttonItem->menuItem->ownerGroup->currentItem = nullptr;
    tabs[index]->menuItem->Select();
    SetGroupNavigation(true);
    ShowDetail();
}

void ThumbnailListScreen::FocusSlot(int position) {
    if (focusedSlot == position) return;
    focusedSlot = position;
    focusedTab = -1;
    tabCursor->SetActive(false);
    slotCursor->SetActive(true);
    MoveTo(slotCursor, *slots[position]);
    // The tab group stays on the open page's tab while the cursor is among the slots.
    tabs[page]->menuItem->ownerGroup->currentItem = tabs[page]->menuItem;
    slots[position]->buttonItem->menuItem->Select();
    SetGroupNavigation(false);
    ShowDetail();
}

void ThumbnailListScreen::ShowDetail() {
    // On a tab the slot is -1. The cache holds no such slot and gives null, so the panel goes
    // blank.
    const std::int32_t slot = focusedSlot < 0 ? -1 : FirstSlot() + focusedSlot;
    detailPanel->Show(slot, cache.Get(slot));
}

// Presses.

bool ThumbnailListScreen::OnItemEvent(const UiItemEventRecord& event) {
    if (IsAtWork() || !busy) return false;
    if (IsFrom(event, backItem)) {
        if (event.IsPress()) Close();
        return true;
    }
    // The cursor moves before the press acts, so a click on a slot elsewhere first brings the
    // cursor there.
    if (IsApproach(event.kind) || event.kind == UiEventKind::Submit) FocusPress(event.sender);
    if (event.IsPress()) ActPress(event.sender);
    return true;
}

void ThumbnailListScreen::FocusPress(const Ref<GameObject>& pressed) {
    if (const auto tab = FindByObject(tabs, pressed)) FocusTab(tab->index);
    if (const auto slot = FindByObject(slots, pressed)) FocusSlot(slot->buttonItem->index);
}

void ThumbnailListScreen::ActPress(const Ref<GameObject>& pressed) {
    if (const auto tab = FindByObject(tabs, pressed)) return SwitchPage(tab->index);
    const auto slot = std::ranges::find_if(slots, [&](const auto& it) { return it->IsOwnObject(pressed); });
    if (slot != slots.end()) ActivateSlot((*slot)->buttonItem->index);
}

// The pages.

void ThumbnailListScreen::Step(float) {
    // Tested before the work check, since a page change holds its guard throughout and further
    // turns must still get through. The cache rests meanwhile.
    if (comingPage) return TurnFurther();
    if (IsAtWork() || !busy) return;
    // Reads the open page first. A finished entry can be drawn by the next line in the same frame.
    cache.Step(FirstSlot());
    ShowThumbnails();
    detailPanel->Flush();
    UiPageManager::SetPageFocus(itemGroup, nullptr);  // the keys stay with the cursor, whatever was clicked
    if (CanAcceptInput()) TurnPages();
}

void ThumbnailListScreen::TurnPages() {
    // Both directions pressed together give 1 - 1 = 0, and no page is turned.
    const int way =
        InputManager::IsAnyPressed(nextPageButtons) - InputManager::IsAnyPressed(previousPageButtons);
    if (way == 0) return;
    // Counts from the page that is coming, if there is one, so quick presses add up. With 10
    // pages, back from 0 gives (0 - 1 + 10) % 10 = 9.
    const int next = (comingPage.value_or(page) + way + pageCount) % pageCount;
    tabs[next]->Press(PressCode::Confirm);
    // A cursor on a slot keeps its position there and isn't drawn up to the tabs.
    if (focusedTab >= 0) FocusTab(next);
    ChangePage(next);
}

void ThumbnailListScreen::TurnFurther() {
    if (!IsOwnerPageHidden() || UiPageManager::IsPointerHeld()) return;
    if (InputManager::GetScroll() != Vector2()) return;  // a touchpad would race through them all
    // Clicks are asked of the tabs directly here, because OnItemEvent turns events away while the
    // screen is at work.
    const auto clicked = std::ranges::find_if(tabs, [](const auto& tab) { return tab->WasClicked(); });
    if (clicked == tabs.end()) return TurnPages();
    (*clicked)->Press(PressCode::Clicked);
    FocusTab((*clicked)->index);
    ChangePage((*clicked)->index);
}

void ThumbnailListScreen::SwitchPage(int index) {
    if (focusedTab < 0) FocusTab(index);
    if (index != page) ChangePage(index);
}

void ThumbnailListScreen::ShowPage(int index) {
    // Comes first, because the marker, the links and the slot numbers below all depend on it.
    page = index;
    MoveTo(pageMarker, *tabs[page]);
    LinkTabRow();
    for (int i = 0; i < slotsPerPage; ++i) {
        slots[i]->ShowDefault();
        slots[i]->ShowNumber(FirstSlot() + i);
    }
    // Forgets what was drawn, since the covers now hide other slots. ShowThumbnails then draws
    // again even entries that it has drawn before.
    shownEntries = {};
    ShowDetail();
    ShowThumbnails();
}

void ThumbnailListScreen::ShowThumbnails() {
    for (int i = 0; i < slotsPerPage; ++i) {
        const ThumbnailCache::EntryPtr entry = cache.Get(FirstSlot() + i);
        // Each loaded entry is drawn once, as the exchange remembers it by its pointer. A slot
        // that was saved to has a new entry in the cache, and so is drawn again.
        if (!entry || !entry->loaded || std::exchange(shownEntries[i], entry) == entry) continue;
        if (entry->texture)
            slots[i]->ShowImage(entry->texture);
        else
            slots[i]->ShowNoData();
        if (!entry->IsGood()) continue;
        slots[i]->ShowDate(ThumbnailDetailPanel::DateText(entry->dateTime));
        // After a save, the new entry carries this flag, and drawing it brings the marker over
        // from the old slot.
        if (!entry->isLatest) continue;
        latestMarker->SetActive(true);
        MoveTo(latestMarker, *slots[i]);
    }
}

bool ThumbnailListScreen::AreSlotsAnimating() const {
    return std::ranges::any_of(slots, [](const auto& slot) { return slot->IsAnimating(); });
}

// Starts the same move on every slot, then steps them together until the last has stopped. With
// nothing to animate it ends without waiting a frame.
Task<> ThumbnailListScreen::MoveCovers(void (ThumbnailSlot::*move)(float seconds)) {
    for (const auto& slot : slots) (*slot.*move)(coverDuration);
    while (AreSlotsAnimating()) {
        co_await NextFrame();
        for (const auto& slot : slots) slot->TickCovers(GameTime::DeltaTime());
    }
}

Task<> ThumbnailListScreen::ChangePage(int index) {
    // A change is already running, so only its goal is altered; the running loop reads it.
    if (comingPage) {
        comingPage = index;
        co_return;
    }
    const InputGuard changing(*this);
    const ScopedValue coming(comingPage, std::optional(index));
    do {
        latestMarker->SetActive(false);
        co_await MoveCovers(&ThumbnailSlot::CloseCovers);
        // The goal is read after the covers have closed, so turns made until then cost no extra
        // round.
        ShowPage(*comingPage);
        co_await Seconds(pageChangeDelay);
        co_await MoveCovers(&ThumbnailSlot::OpenCovers);
    } while (page != *comingPage);
}

Task<> ThumbnailListScreen::Open() {
    const InputGuard opening(*this);
    SaveApi::StartListing();
    co_await Until([] { return !SaveApi::IsBusy(); });
    // Without a list the cache stays empty, and the pages show empty slots.
    if (const auto* files = SaveApi::GetResultList()) cache.Build(*files);
    const std::int32_t latest = SystemManager::GetMarkedEntry();  // out of a file
    // A mark outside the slots falls back to slot 0. With 15 slots to a page, slot 37 opens page 2
    // at position 7.
    const std::int32_t first = latest >= 0 && latest < ThumbnailCache::slotCount ? latest : 0;
    // The page has to be shown before the cursor is placed, since FocusSlot uses the tab of
    // `page`.
    ShowPage(first / slotsPerPage);
    FocusSlot(first % slotsPerPage);
    co_await MoveCovers(&ThumbnailSlot::OpenCovers);
    UiPageManager::FadeIn(-1);
}

Task<> ThumbnailListScreen::Close() {
    const InputGuard closing(*this);
    UiPageManager::FadeOut(-1);
    // Besides the fade it waits for the manager, which must be idle before the last thumbnail is
    // collected.
    co_await Until([] { return !UiPageManager::IsBusy() && !SaveApi::IsBusy(); });
    cache.Collect();
    if (loadDone) SystemApi::ReleaseScene(false, false);
    itemGroup->fadeInAfterClose = !loadDone;  // a story that goes on appears by itself
    // Comes last, so the screen doesn't count as finished before the scene and the fade are
    // settled.
    busy = false;
}

// Saves and loads.

Task<> ThumbnailListScreen::ActivateSlot(int position) {
    const InputGuard asking(*this);
    FocusSlot(position);
    const ThumbnailCache::EntryPtr entry = cache.Get(FirstSlot() + position);
    if (IsToLoad()) {
        // An empty slot, or one whose file isn't read yet, can't be loaded, and the press has no
        // further effect.
        if (!entry || !entry->loaded) co_return;
        if (!entry->IsGood()) {
            const bool isOther = entry->status == ThumbnailCacheEntry::otherVersion;
            co_await AskPlayer(*this, NoticeKind::Confirm, isOther ? "saves.other-version" : "error.load");
            co_return;
        }
        const auto answer = co_await AskPlayer(*this, NoticeKind::Choose, "saves.ask-to-load");
        if (answer == NoticeRequest::yes) co_await Load(FirstSlot() + position);
    } else {
        // Asks the manager and not the cache, so the right question is put even before the
        // thumbnail has been read.
        const bool isTaken = SaveApi::IsSlotTaken(FirstSlot() + position);
        const std::string question = isTaken ? "saves.ask-to-replace" : "saves.ask-to-save";
        const auto answer = co_await AskPlayer(*this, NoticeKind::Choose, question);
        if (answer == NoticeRequest::yes) co_await Save(position);
    }
}

Task<> ThumbnailListScreen::Save(int position) {
    const std::int32_t slot = FirstSlot() + position, latest = SystemManager::GetMarkedEntry();
    SystemManager::SetMarkedEntry(slot);  // beforehand, since it is saved with the slot
    const bool saved = co_await CarryOut(slot);
    if (!saved) {
        // A failed save leaves the earlier slot marked as the latest.
        SystemManager::SetMarkedEntry(latest);
        co_return;
    }
    // The old picture goes at once. The refreshed entry is unread, so Step reads the new file, and
    // the thumbnail and details follow when it is loaded.
    slots[position]->ShowDefault();
    if (const auto* files = SaveApi::GetResultList()) cache.Refresh(*files, slot);
    ShowDetail();
}

Task<> ThumbnailListScreen::Load(std::int32_t slot) {
    const bool loaded = co_await CarryOut(slot);
    if (!loaded) co_return;
    // Set before closing: Close uses it to release the scene, and the porch looks at it to tell a
    // load from a mere visit.
    loadDone = true;
    SoundApi::StopAll(UiPageManager::GetFadeDuration());
    co_await Close();
}

Task<bool> ThumbnailListScreen::CarryOut(std::int32_t slot) {
    // The manager may still be reading a thumbnail.
    co_await Until([] { return !SaveApi::IsBusy(); });
    // Takes that thumbnail before the manager is used again. Otherwise its entry would still be
    // marked as requested, and would later be filled from the wrong slot.
    cache.Collect();

    constexpr float minimumSeconds = 1;
    const std::string text = SystemApi::GetTextByKey(IsToLoad() ? "saves.loading" : "saves.saving");
    const auto notice =
        NoticeRequest::CreateKind1(NoticeRequest::usualSortOrder, text, NoticeRequest::usualFade);
    const auto window = IsToLoad() ? MessageWindowService::ShowLoadWithCallback(slot, minimumSeconds, notice)
                                   : MessageWindowService::ShowWithCallback(slot, minimumSeconds, notice);
    const auto view = co_await MessageWindowService::GetViewAsync(window);
    // With no window there was no save or load to follow, so the player is told and the caller
    // gets false.
    if (!view) {
        const std::string error = IsToLoad() ? "error.load" : "error.save";
        co_await AskPlayer(*this, NoticeKind::Confirm, error);
        co_return false;
    }
    bool done = false;
    while (view) {
        // Noted each frame, because the view can't be asked once it is gone. The last answer
        // before that is the result.
        done = view->IsSlotDone();
        co_await NextFrame();
    }
    co_return done;
}

// Its window.

void UiScreenF::UseSaveMode() { RequireComponent<ThumbnailListScreen>(*this)->ClearSaveModeFlag(); }
void UiScreenF::UseLoadMode() { RequireComponent<ThumbnailListScreen>(*this)->SetSaveModeFlag(); }

void UiScreenF::Describe(Description& d) {
    ControllerGroup::Describe(d);
    d.Method("UseSaveMode", &UiScreenF::UseSaveMode);
    d.Method("UseLoadMode", &UiScreenF::UseLoadMode);
}

}  // namespace mirelane
