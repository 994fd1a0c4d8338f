#include "game/screens/saves/thumbnail_list_screen.h"

#include "engine/tasks/waits.h"
#include "game/core/system_api.h"
#include "game/input/input_manager.h"
#include "game/message/notice/message_window_service.h"
#include "game/message/notice/notice_request.h"
#include "game/platform/system_manager.h"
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

int IndexOf(const auto& items, const Ref<GameObject>& object) {
    const auto found = std::ranges::find_if(
        items, [&](const auto& item) { return Ref<GameObject>(item->gameObject) == object; });
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

}  // namespace

void ThumbnailListScreen::Describe(Description& d) {
    d.Field("heading", &ThumbnailListScreen::heading);
    d.Field("detail", &ThumbnailListScreen::detail);
    d.Field("backItem", &ThumbnailListScreen::backItem);
    d.Field("tabs", &ThumbnailListScreen::tabs);
    d.Field("slots", &ThumbnailListScreen::slots);
    d.Field("tabCursor", &ThumbnailListScreen::tabCursor);
    d.Field("pageMarker", &ThumbnailListScreen::pageMarker);
    d.Field("slotCursor", &ThumbnailListScreen::slotCursor);
    d.Field("latestMarker", &ThumbnailListScreen::latestMarker);
    d.Field("previousPageButtons", &ThumbnailListScreen::previousPageButtons);
    d.Field("nextPageButtons", &ThumbnailListScreen::nextPageButtons);
    d.Field("coverSeconds", &ThumbnailListScreen::coverSeconds);
    d.Field("pageChangeDelay", &ThumbnailListScreen::pageChangeDelay);
}

void ThumbnailListScreen::Awake() {
    ScreenBase::Awake();
    Require(heading, *this, "heading");
    Require(detail, *this, "detail");
    Require(backItem, *this, "backItem");
    for (const auto* mark : {&tabCursor, &pageMarker, &slotCursor, &latestMarker})
        Require(*mark, *this, "its cursors and markers");
    if (std::ssize(tabs) != pageCount || std::ssize(slots) != slotsPerPage)
        throw StateError(ToText() + " needs " + std::to_string(pageCount) + " tabs and " +
                         std::to_string(slotsPerPage) + " slots");
    for (const auto& tab : tabs) Require(tab, *this, "tabs");
    for (const auto& slot : slots) Require(slot, *this, "slots");
}

void ThumbnailListScreen::Start() {
    backItem->menuHandler = this;
    for (const auto& tab : tabs) tab->menuHandler = this;
    for (const auto& slot : slots) slot->button->menuHandler = this;
    SetMode(SaveApi::GetScreenMode());
    LinkItems();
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
        const auto& slot = slots[i]->button;
        const int row = i / columns, column = i % columns;
        Link(slot, InputButton::Left, slots[row * columns + (column + columns - 1) % columns]->button);
        Link(slot, InputButton::Right, slots[row * columns + (column + 1) % columns]->button);
        if (row > 0) Link(slot, InputButton::Up, slots[i - columns]->button);
        if (row < rows - 1) Link(slot, InputButton::Down, slots[i + columns]->button);
    }
    for (int i = 0; i < pageCount; ++i) {
        const int below = i * columns / pageCount;
        Link(tabs[i], InputButton::Left, tabs[(i + pageCount - 1) % pageCount]);
        Link(tabs[i], InputButton::Right, tabs[(i + 1) % pageCount]);
        Link(tabs[i], InputButton::Down, slots[below]->button);
        Link(tabs[i], InputButton::Up, slots[slotsPerPage - columns + below]->button);
    }
}

void ThumbnailListScreen::FocusTab(int index) {
    if (focusedTab == index) return;
    focusedTab = index;
    focusedSlot = -1;
    tabCursor->SetActive(true);
    slotCursor->SetActive(false);
    MoveTo(tabCursor, *tabs[index]);
    slots.front()->button->menuItem->ownerGroup->currentItem = nullptr;
    tabs[index]->menuItem->Select();
    detail->Clear();
}

void ThumbnailListScreen::FocusSlot(int position) {
    if (focusedSlot == position) return;
    focusedSlot = position;
    focusedTab = -1;
    tabCursor->SetActive(false);
    slotCursor->SetActive(true);
    MoveTo(slotCursor, *slots[position]);
    tabs[page]->menuItem->ownerGroup->currentItem = tabs[page]->menuItem;
    slots[position]->button->menuItem->Select();
    ShowDetail();
}

void ThumbnailListScreen::ShowDetail() {
    const std::int32_t slot = FirstSlot() + focusedSlot;
    if (focusedSlot >= 0) detail->Show(slot, cache.Get(slot));
}

bool ThumbnailListScreen::OnItemEvent(const UiItemEventRecord& event) {
    if (IsAtWork() || !busy) return false;
    const bool isPress = event.IsPress();
    const bool isFocus =
        event.IsPointedAt() || event.kind == UiEventKind::Select || event.kind == UiEventKind::PointerDown;
    if (!isPress && !isFocus) return true;
    if (event.sender == Ref<GameObject>(backItem->gameObject)) {
        if (isPress) Close();
    } else if (const int tab = IndexOf(tabs, event.sender); tab >= 0) {
        FocusTab(tab);
        if (isPress && tab != page) ChangePage(tab);
    } else if (const int slot = IndexOf(slots, event.sender); slot >= 0) {
        FocusSlot(slot);
        if (isPress) UseSlot(slot);
    }
    return true;
}

// The pages.

void ThumbnailListScreen::Step(float) {
    if (IsAtWork() || !busy) return;
    cache.Step(FirstSlot());
    ShowThumbnails();
    UiPageManager::SetPageFocus(itemGroup, nullptr);  // the keys stay with the cursor, whatever was clicked
    if (CanAcceptInput()) TurnPages();
}

void ThumbnailListScreen::TurnPages() {
    const int way =
        InputManager::IsAnyPressed(nextPageButtons) - InputManager::IsAnyPressed(previousPageButtons);
    if (way == 0) return;
    const int next = (page + way + pageCount) % pageCount;
    tabs[next]->Press(PressCode::Confirm);
    if (focusedTab >= 0) FocusTab(next);
    ChangePage(next);
}

void ThumbnailListScreen::ShowPage(int index) {
    page = index;
    MoveTo(pageMarker, *tabs[page]);
    // Beyond the upper and the lower edge lies the tab of the page.
    for (int column = 0; column < columns; ++column) {
        Link(slots[column]->button, InputButton::Up, tabs[page]);
        Link(slots[slotsPerPage - columns + column]->button, InputButton::Down, tabs[page]);
    }
    for (int i = 0; i < slotsPerPage; ++i) {
        slots[i]->ShowDefault();
        slots[i]->ShowNumber(FirstSlot() + i);
    }
    shown = {};
    ShowDetail();
    ShowThumbnails();
}

void ThumbnailListScreen::ShowThumbnails() {
    const std::int32_t latest = SystemManager::GetMarkedEntry() - FirstSlot();
    latestMarker->SetActive(false);
    for (int i = 0; i < slotsPerPage; ++i) {
        const ThumbnailCacheEntry* entry = cache.Get(FirstSlot() + i);
        if (!entry || !entry->IsRead()) continue;
        if (i == latest && entry->IsGood()) {
            latestMarker->SetActive(true);
            MoveTo(latestMarker, *slots[i]);
        }
        if (std::exchange(shown[i], true)) continue;
        if (entry->picture)
            slots[i]->ShowImage(entry->picture);
        else
            slots[i]->ShowNoData();
        if (entry->IsGood()) slots[i]->ShowDate(ThumbnailDetailPanel::DateText(entry->date));
        if (i == focusedSlot) ShowDetail();
    }
}

Task<> ThumbnailListScreen::MoveCovers(void (ThumbnailSlot::*move)(float seconds)) {
    for (const auto& slot : slots) (*slot.*move)(coverSeconds);
    while (std::ranges::any_of(slots, [](const auto& slot) { return slot->IsAnimating(); })) {
        co_await NextFrame();
        for (const auto& slot : slots) slot->TickCovers(GameTime::DeltaTime());
    }
}

Task<> ThumbnailListScreen::ChangePage(int index) {
    const InputGuard changing(*this);
    latestMarker->SetActive(false);
    co_await MoveCovers(&ThumbnailSlot::CloseCovers);
    ShowPage(index);
    co_await Seconds(pageChangeDelay);
    co_await MoveCovers(&ThumbnailSlot::OpenCovers);
}

Task<> ThumbnailListScreen::Open() {
    const InputGuard opening(*this);
    SaveApi::StartListing();
    co_await Until([] { return !SaveApi::IsBusy(); });
    if (const auto* files = SaveApi::GetResultList()) cache.Build(*files);
    const std::int32_t latest = SystemManager::GetMarkedEntry();  // out of a file
    const std::int32_t first = latest >= 0 && latest < ThumbnailCache::slotCount ? latest : 0;
    ShowPage(first / slotsPerPage);
    FocusSlot(first % slotsPerPage);
    co_await MoveCovers(&ThumbnailSlot::OpenCovers);
    UiPageManager::FadeIn(-1);
}

Task<> ThumbnailListScreen::Close() {
    const InputGuard closing(*this);
    UiPageManager::FadeOut(-1);
    co_await Until([] { return !UiPageManager::IsBusy() && !SaveApi::IsBusy(); });
    cache.Collect();
    itemGroup->fadeInAfterClose = !loadDone;  // a story that goes on appears by itself
    busy = false;
}

// Saves and loads.

Task<> ThumbnailListScreen::UseSlot(int position) {
    const InputGuard asking(*this);
    const ThumbnailCacheEntry* entry = cache.Get(FirstSlot() + position);
    if (IsToLoad()) {
        if (!entry || !entry->IsRead()) co_return;
        if (!entry->IsGood()) {
            const bool isOther = entry->status == ThumbnailCacheEntry::otherVersion;
            co_await AskPlayer(*this, NoticeKind::Confirm, isOther ? "saves.other-version" : "error.load");
            co_return;
        }
        const auto answer = co_await AskPlayer(*this, NoticeKind::Choose, "saves.ask-to-load");
        if (answer == NoticeRequest::yes) co_await Load(FirstSlot() + position);
    } else {
        const std::string question = entry ? "saves.ask-to-replace" : "saves.ask-to-save";
        const auto answer = co_await AskPlayer(*this, NoticeKind::Choose, question);
        if (answer == NoticeRequest::yes) co_await Save(position);
    }
}

Task<> ThumbnailListScreen::Save(int position) {
    const std::int32_t slot = FirstSlot() + position, latest = SystemManager::GetMarkedEntry();
    SystemManager::SetMarkedEntry(slot);  // beforehand, since it is saved with the slot
    const bool saved = co_await CarryOut(slot);
    if (!saved) {
        SystemManager::SetMarkedEntry(latest);
        co_return;
    }
    slots[position]->ShowDefault();
    shown[position] = false;
    if (const auto* files = SaveApi::GetResultList()) cache.Refresh(*files, slot);
}

Task<> ThumbnailListScreen::Load(std::int32_t slot) {
    const bool loaded = co_await CarryOut(slot);
    if (!loaded) co_return;
    SystemApi::ReleaseScene(false, false);
    loadDone = true;
    co_await Close();
}

Task<bool> ThumbnailListScreen::CarryOut(std::int32_t slot) {
    // The manager may still be reading a thumbnail.
    co_await Until([] { return !SaveApi::IsBusy(); });
    cache.Collect();

    constexpr float minimumSeconds = 1;
    const std::string text = SystemApi::GetTextByKey(IsToLoad() ? "saves.loading" : "saves.saving");
    const auto notice =
        NoticeRequest::CreateKind1(NoticeRequest::usualSortOrder, text, NoticeRequest::usualFade);
    const auto window = IsToLoad() ? MessageWindowService::ShowLoadWithCallback(slot, minimumSeconds, notice)
                                   : MessageWindowService::ShowWithCallback(slot, minimumSeconds, notice);
    const auto view = co_await MessageWindowService::GetViewAsync(window);
    if (!view) {
        const std::string error = IsToLoad() ? "error.load" : "error.save";
        co_await AskPlayer(*this, NoticeKind::Confirm, error);
        co_return false;
    }
    bool done = false;
    while (view) {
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
