#include "game/screens/history/history_screen.h"

#include "engine/tasks/waits.h"
#include "game/audio/sound_api.h"
#include "game/core/system_api.h"
#include "game/effects/particles/effect_pause_page.h"
#include "game/input/input_manager.h"
#include "game/message/history/entry_store.h"
#include "game/message/notice/notice_request.h"

namespace mirelane {
namespace {

const Registered<HistoryScreen> registeredHistoryScreen;
const Registered<UiHandlerWindow> registeredUiHandlerWindow;

constexpr float smallestWheelTurn = 10, scrollPerWheelTurn = 2;
constexpr int pageRows = 10, fastestStep = 5;

bool IsRepeated(auto... buttons) { return (InputManager::IsRepeatButton(0, buttons) || ...); }

}  // namespace

void HistoryScreen::Describe(Description& d) {
    d.Field("rowViews", &HistoryScreen::rowViews);
    d.Field("top", &HistoryScreen::top);
    d.Field("bottom", &HistoryScreen::bottom);
    d.Field("rowPitch", &HistoryScreen::rowPitch);
    d.Field("scrollView", &HistoryScreen::scrollView);
    d.Field("panel", &HistoryScreen::panel);
    d.Field("confirmTextKey", &HistoryScreen::confirmTextKey);
}

void HistoryScreen::Awake() {
    ScreenBase::Awake();
    Require(scrollView, *this, "scrollView");
    Require(panel, *this, "panel")->menuHandler = this;
    if (confirmTextKey.empty()) throw StateError(ToText() + " has no confirmTextKey");
    if (rowViews.empty()) throw StateError(ToText() + " has no rowViews");
}

void HistoryScreen::Start() {
    for (const auto& view : rowViews) view->buttonItem->menuHandler = view->voiceButton->menuHandler = this;
    entryCount = EntryStore::GetRecordCount();
    selected = std::max(entryCount - 1, 0);
    const float length = static_cast<float>(selected) * rowPitch, room = top - bottom;
    oldestY = length > room ? top : bottom + length;
    scrollView->SetContent({0, length - room});
    scrollView->handleItem->gameObject->SetActive(length > room);
    scrollView->ScrollTo(scrollView->MaxScroll(), 0);
    run = Run();
    ShowRows();
}

Task<> HistoryScreen::Run() {
    co_await Until([] { return !UiPageManager::IsBusy(); });
    while (true) {
        wish = Wish::None;
        UiPageManager::SetMenuInputEnabled(true);
        co_await Until([this] { return wish != Wish::None; });
        if (wish == Wish::Leave) break;
        // In one condition with the above, g++ 12 would ask in either case.
        const auto answer = co_await AskPlayer(*this, NoticeKind::Choose, confirmTextKey);
        if (answer == NoticeRequest::yes) break;
    }

    // A scene that begins anew appears by itself.
    itemGroup->fadeInAfterClose = wish == Wish::Leave;
    UiPageManager::SetMenuInputEnabled(false);
    UiPageManager::FadeOut(-1);
    co_await Until([] { return !UiPageManager::IsBusy(); });
    busy = false;
    if (wish == Wish::Jump) EntryStore::JumpToEntry(selected);
}

// What the player does.

void HistoryScreen::Step(float deltaTime) {
    if (IsBrowsing() && !UiPageManager::IsPointerHeld()) ReadButtons(deltaTime);
    scrollView->Update(deltaTime);
    if (scrollView->IsDragging()) scrollView->ScrollBy(scrollView->handleItem->pointerPosition, 0);
    following = following && scrollView->IsTweening();
    if (!following) KeepSelectionInSight();
    ShowRows();
}

bool HistoryScreen::IsBrowsing() const { return wish == Wish::None && UiPageManager::IsMenuInputEnabled(); }

void HistoryScreen::ReadButtons(float deltaTime) {
    using enum InputButton;
    // Who holds the key goes faster with each second.
    const bool isHeld = InputManager::IsHeldButton(0, Up) || InputManager::IsHeldButton(0, Down);
    heldFor = isHeld ? heldFor + deltaTime : 0;
    const int step = std::min(1 + static_cast<int>(heldFor), fastestStep);
    if (IsRepeated(Up)) MoveTo(selected - step);
    if (IsRepeated(Down)) MoveTo(selected + step);
    if (IsRepeated(PageUp, LeftShoulder)) Scroll(-pageRows * rowPitch);
    if (IsRepeated(PageDown, RightShoulder)) Scroll(pageRows * rowPitch);
    const float turn = InputManager::GetScroll().y;
    if (std::abs(turn) > smallestWheelTurn) Scroll(-turn * scrollPerWheelTurn);

    if (InputManager::IsPressed(0, "Confirm") || InputManager::IsPressedButton(0, Replay)) PlayVoices();
    if (InputManager::IsPressedButton(0, Jump)) Ask(Wish::Jump);
    if (InputManager::IsPressed(0, "Cancel")) Ask(Wish::Leave);
}

bool HistoryScreen::OnItemEvent(const UiItemEventRecord& event) {
    if (!IsBrowsing()) return false;
    const bool clicked = event.kind == UiEventKind::Click;
    // Rows that pass under a resting pointer are not meant.
    const bool pointedAt = event.kind == UiEventKind::PointerEnter && event.pointer.movement != Vector2();
    const auto isOn = [&](const Ref<UiButtonItem>& item) { return event.sender == Ref(item->gameObject); };
    if (const auto row = event.sender->FindAbove<HistoryRowView>()) {
        if (clicked || pointedAt) selected = row->Entry();
        if (clicked && isOn(row->voiceButton)) row->PlayVoices();
        if (clicked && isOn(row->buttonItem)) Ask(Wish::Jump);
    } else if (clicked && isOn(panel)) {
        Ask(Wish::Leave);
    }
    return true;
}

void HistoryScreen::Ask(Wish newWish) {
    wish = newWish;
    panel->Press(wish == Wish::Leave ? PressCode::Cancel : PressCode::Confirm);
}

void HistoryScreen::PlayVoices() const {
    const HistoryRowView& view = ViewOf(selected);
    if (view.Entry() == selected) view.PlayVoices();
}

void HistoryScreen::MoveTo(int entry) {
    selected = Clamp(entry, 0, entryCount - 1);
    const float y = RowY(selected), target = Clamp(y, bottom, top);
    if (y == target) return;
    Scroll(target - y);
    following = true;
}

void HistoryScreen::Scroll(float distance) {
    scrollView->ScrollTo(scrollView->Position() + Vector2(0, distance), scrollView->tweenDuration);
    following = false;
}

// The rows.

float HistoryScreen::RowY(int entry) const {
    return oldestY - static_cast<float>(entry) * rowPitch + scrollView->Position().y;
}

/// Scrolled away, the selection passes on to the nearest line that can be seen.
void HistoryScreen::KeepSelectionInSight() {
    constexpr float tolerance = 0.01f;
    const int first = static_cast<int>(std::ceil((RowY(0) - top) / rowPitch - tolerance));
    const int last = static_cast<int>(std::floor((RowY(0) - bottom) / rowPitch + tolerance));
    selected = Clamp(selected, std::max(first, 0), std::min(last, entryCount - 1));
}

HistoryRowView& HistoryScreen::ViewOf(int entry) const {
    return *rowViews[static_cast<std::size_t>(entry) % rowViews.size()];
}

void HistoryScreen::ShowRows() {
    const int first = std::max(static_cast<int>(std::floor((RowY(0) - top) / rowPitch)), 0);
    bool changed = false;
    for (int entry = first; entry < first + std::ssize(rowViews); ++entry) {
        HistoryRowView& view = ViewOf(entry);
        const bool isThere = entry < entryCount;
        view.gameObject->SetActive(isThere);
        if (!isThere) continue;
        const Vector3 place = view.transform->LocalPosition();
        view.transform->SetLocalPosition({place.x, RowY(entry), place.z});
        if (view.Entry() != entry) {
            view.Show(entry);
            changed = true;
        }
        UiButtonItem& item = *view.buttonItem;
        if (item.highlighted == (entry == selected)) continue;
        if (entry == selected)
            item.OnMenuSelect();
        else
            item.OnMenuDeselect();
    }
    if (changed) RebuildItemMaps();
}

// The window.

void UiHandlerWindow::Initialise() {
    ControllerGroup::Initialise();
    PauseStage(true);
    SoundApi::StopVoices();
    SoundApi::SetSeVolume(-1, 0, 0);
}

void UiHandlerWindow::Release() {
    ControllerGroup::Release();
    PauseStage(false);
    SoundApi::SetSeVolume(-1, 1, 0);
    SystemApi::SetOverlayOpen(false);
}

}  // namespace mirelane
