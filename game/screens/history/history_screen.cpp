/*
 * Scrolls through the recorded lines with a small ring of row views, and plays a line's voices or
 * jumps back to it. Awake silences and hides the screen, Start prepares rows and scroll range, and
 * Open shows it at the newest line. Wheel, keys and drags only move the scroll view; its callback
 * OnScrolled then refills the rows, corrects the selection and places the cursor. Actions meet in
 * CarryOut, which works on `selected`, so whoever acts on a row has to set that first.
 */
#include "game/screens/history/history_screen.h"

#include "engine/tasks/waits.h"
#include "game/animation/looks/view_component.h"
#include "game/audio/sound_api.h"
#include "game/core/system_api.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/input/input_manager.h"
#include "game/message/history/entry_store.h"
#include "game/message/notice/notice_request.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/ui/menus/menu_column.h"

namespace mirelane {
namespace {

const Registered<HistoryScreen> registeredHistoryScreen;

constexpr float smallestWheelTurn = 10, scrollPerWheelTurn = 2;
constexpr float pageRows = 10;
constexpr float holdSeconds = 1;  // until the list gets faster
constexpr float framesToTopSpeed = 120;

}  // namespace

void HistoryScreen::Describe(Description& d) {
    d.Field("rowViews", &HistoryScreen::rowViews);
    d.Field("top", &HistoryScreen::top);
    d.Field("bottom", &HistoryScreen::bottom);
    d.Field("rowPitch", &HistoryScreen::rowPitch);
    d.Field("scrollView", &HistoryScreen::scrollView);
    d.Field("panel", &HistoryScreen::panel);
    d.Field("actionButtons", &HistoryScreen::actionButtons);
    d.Field("cursor", &HistoryScreen::cursor);
    d.Field("jumpButtons", &HistoryScreen::jumpButtons);
    d.Field("confirmTextKey", &HistoryScreen::confirmTextKey);
}

// Its life.

void HistoryScreen::Awake() {
    ScreenBase::Awake();
    Require(scrollView, *this, "scrollView");
    Require(panel, *this, "panel")->menuHandler = this;
    if (confirmTextKey.empty()) throw StateError(ToText() + " has no confirmTextKey");
    if (rowViews.empty()) throw StateError(ToText() + " has no rowViews");
    Suspend();
    LeaveIfAskedMeanwhile();
}

Task<> HistoryScreen::LeaveIfAskedMeanwhile() {
    bool isAsked = false;
    // A press is remembered from any earlier poll, but acted on only once Open has set
    // `hasOpened`.
    co_await Until([&] {
        isAsked |= InputManager::IsPressed(0, "Cancel");
        return hasOpened;
    });
    if (isAsked) OnBack();
}

void HistoryScreen::Suspend() {
    SoundApi::StopVoices();
    // The volumes have to be read before they are set to zero, or OnDestroy would give silence
    // back to the scene.
    effectVolumes = SoundApi::GetSeVolumes();
    SoundApi::SetSeVolume(-1, 0, 0);
    gameObject->GetOrAddComponent<ViewComponent>().SetAlphaFactor(0);
}

void HistoryScreen::Start() {
    using enum InputButton;
    for (const auto& button : actionButtons) button->menuHandler = this;
    for (const auto& view : rowViews) {
        view->GetButtonItem()->menuHandler = view->GetVoiceButton()->menuHandler = this;
        for (const InputButton button : {LeftShoulder, RightShoulder, PageUp, PageDown}) {
            UiNavLink& link = view->GetMenuItem()->Binding(button);
            // Both ways get the listener, so a held page key goes on paging.
            for (UiNavLink::Way* way : {&link.press, &link.repeat})
                way->event.AddListener(engine::Bind(this, &HistoryScreen::OnPageKey));
        }
        view->GetGameObject()->SetActive(false);
        slots.push_back({view});
    }
    if (const auto font = AssetBundleManager::GetCurrentFontAsset()) SetRowFont(font);

    entryCount = EntryStore::GetRecordCount();
    // With no entries this is 0, a line that no slot shows; CarryOut and MoveCursor then do
    // nothing.
    selected = std::max(entryCount - 1, 0);
    const float length = static_cast<float>(selected) * rowPitch, room = top - bottom;
    // The newest line has to end at `bottom`. With the default sizes the room is 770: three lines
    // are 600 long, so the oldest starts at 230 and the newest lies at -370 unscrolled. Ten lines
    // are 2700 long, so the oldest starts at `top`, and a scroll of 1930 brings the newest to
    // -370.
    oldestY = length > room ? top : bottom + length;
    scrollView->SetContent({0, length - room}, engine::Bind(this, &HistoryScreen::OnScrolled));
    Open();
}

void HistoryScreen::SetRowFont(const Ref<Font>& font) {
    for (const auto& view : rowViews) view->SetFont(font);
}

Task<> HistoryScreen::Open() {
    const InputGuard opening(*this);
    scrollView->SetHandleVisible(scrollView->MaxScroll().y > 0);
    // The list jumps to its end while the screen is still transparent, so that no move is seen.
    scrollView->ScrollTo(scrollView->MaxScroll(), 0);
    scrollView->Setup();
    GetComponent<ViewComponent>()->SetAlphaFactor(1);
    co_await Until([] { return !UiPageManager::IsBusy(); });
    hasOpened = true;
}

Task<> HistoryScreen::ConfirmJump() {
    const InputGuard asking(*this);
    panel->Press(PressCode::Confirm);
    const auto answer = co_await AskPlayer(*this, NoticeKind::Choose, confirmTextKey);
    if (answer == NoticeRequest::yes) co_await Close(true);
}

Task<> HistoryScreen::Close(bool jumps) {
    const InputGuard closing(*this);
    // Kept apart because the list may still scroll during the waits below, and scrolling can
    // change `selected`.
    const int entry = selected;
    itemGroup->fadeInAfterClose = !jumps;  // a scene that begins anew appears by itself
    if (jumps) SoundApi::SilenceAll(UiPageManager::GetFadeDuration());
    UiPageManager::FadeOut(-1);
    co_await Until([] { return !UiPageManager::IsBusy(); });
    if (jumps) {
        SystemApi::ReleaseScene(false, false);
        // Read again after the release, so that OnDestroy puts back the volumes of this moment and
        // not those that Suspend saved.
        effectVolumes = SoundApi::GetSeVolumes();
        co_await NextFrame();  // its page goes before the window
    }
    busy = false;
    if (jumps) EntryStore::JumpToEntry(entry);
}

void HistoryScreen::OnDestroy() {
    SoundApi::SetSeVolumes(effectVolumes);
    SystemApi::SetOverlayOpen(false);
}

// What the player does.

void HistoryScreen::Step(float deltaTime) {
    UiPageManager::SetPageFocus(itemGroup, nullptr);  // the keys stay with the list, whatever was clicked
    if (CanAcceptInput()) HandleInput(deltaTime);
    scrollView->Update(deltaTime);
}

// Once the list has arrived, or the player drags it, the selection no longer has to wait for its
// row and KeepSelectionInSight may move it again.
void HistoryScreen::Reset() {
    if (!scrollView->IsTweening() || scrollView->IsDragging()) following = false;
    scrollView->Setup();
}

void HistoryScreen::HandleInput(float deltaTime) {
    const bool isHeld =
        InputManager::IsHeldButton(0, InputButton::Up) || InputManager::IsHeldButton(0, InputButton::Down);
    heldFor = isHeld ? heldFor + deltaTime : 0;
    const float usual = scrollView->tweenDuration;
    // After a second of holding, each frame takes a 120th off the usual duration: 0.24 seconds
    // would shrink by 0.002 a frame and reach 0 after about 120 frames. Letting go brings back the
    // full duration at once.
    scrollSeconds = heldFor > holdSeconds ? std::max(scrollSeconds - usual / framesToTopSpeed, 0.0f) : usual;

    const float turn = InputManager::GetScroll().y;
    const float stillToGo = scrollView->Destination().y - scrollView->Position().y;
    // Scroll measures from where the list is now, so the rest of a running scroll is added, or
    // quick turns would lose it. At 100 on the way to 160, a turn of -20 gives 60 + 40, and the
    // new goal is 200.
    if (std::abs(turn) > smallestWheelTurn) Scroll(stillToGo - turn * scrollPerWheelTurn);
    if (InputManager::IsAnyPressed(jumpButtons)) Activate(Action::Jump);
}

bool HistoryScreen::OnItemEvent(const UiItemEventRecord& event) {
    if (!busy || IsAtWork()) return false;
    const auto isOn = [&](const Ref<UiButtonItem>& item) { return event.sender == Ref(item->gameObject); };
    if (isOn(panel) && event.IsPress()) OnBack();
    for (const HistoryRowSlot& row : slots) {
        if (row.entry < 0) continue;
        if (isOn(row.view->GetButtonItem())) OnRowEvent(row, event);
        if (isOn(row.view->GetVoiceButton()) && event.kind == UiEventKind::Click) ReplayVoiceAt(row.entry);
    }
    for (const auto& button : actionButtons)
        if (isOn(button)) OnActionButton(*button, event.kind);
    return true;
}

void HistoryScreen::OnBack() {
    panel->Press(PressCode::Cancel);
    Close(false);
}

void HistoryScreen::OnRowEvent(const HistoryRowSlot& row, const UiItemEventRecord& event) {
    // A row at the edge doesn't run away from the pointer; only a press fetches it.
    const bool pointedAt =
        event.kind == UiEventKind::PointerEnter && RowY(row.entry) <= top && RowY(row.entry) >= bottom;
    const bool selects = event.kind == UiEventKind::Select || event.kind == UiEventKind::PointerDown;
    if (pointedAt || selects || event.IsPress()) Select(row.entry);
    if (!event.IsPress()) return;
    const bool byConfirmKey = row.view->GetButtonItem()->pageOwner->lastBindingButton == InputButton::South;
    Activate(byConfirmKey ? Action::Voice : Action::Jump);
}

void HistoryScreen::OnPageKey(const Ref<GameObject>&, UiBindingPressType, InputButton button) {
    const bool isUp = button == InputButton::LeftShoulder || button == InputButton::PageUp;
    // Negative distances lead to older lines. With a pitch of 300 a page is 3000.
    if (!IsAtWork()) Scroll((isUp ? -pageRows : pageRows) * rowPitch);
}

Ref<UiButtonItem> HistoryScreen::GetActionButton(Action action) const {
    const auto place = static_cast<std::size_t>(action);
    // An action beyond the list has no button, and Activate then carries it out directly.
    return place < actionButtons.size() ? actionButtons[place] : nullptr;
}

void HistoryScreen::OnActionButton(const UiButtonItem& button, UiEventKind kind) {
    if (kind == UiEventKind::Click || kind == UiEventKind::Submit)
        CarryOut(static_cast<Action>(button.index));
}

void HistoryScreen::ReplayVoiceAt(int entry) {
    // CarryOut reads `selected`, so the line is lent to it for the length of this call and the old
    // selection returns afterwards.
    const ScopedValue meanwhile(selected, entry);
    Activate(Action::Voice);
}

void HistoryScreen::Activate(Action action) {
    if (const auto button = GetActionButton(action))
        button->OnMenuSubmit();
    else
        CarryOut(action);
}

void HistoryScreen::CarryOut(Action action) {
    const HistoryRowSlot& row = SlotOf(selected);
    // The slot may show another line when the selected one lies outside the ring; acting then
    // would play the wrong voices.
    if (row.entry != selected || IsAtWork()) return;
    if (action == Action::Jump) ConfirmJump();
    if (action == Action::Voice) row.view->PlayVoices();
}

void HistoryScreen::Select(int entry) {
    if (std::exchange(selected, entry) == entry) return;
    const float y = RowY(entry), target = Clamp(y, bottom, top);
    if (y == target) return;
    // Just far enough to bring the row to the nearer edge: a row at -670 with `bottom` at -370
    // moves by 300.
    Scroll(target - y);
    // Has to follow Scroll, which clears it. Without it KeepSelectionInSight would pull the
    // selection back to a visible line before the list arrives.
    following = true;
}

void HistoryScreen::Scroll(float distance) {
    scrollView->ScrollTo(scrollView->Position() + Vector2(0, distance), scrollSeconds);
    following = false;
}

void HistoryScreen::DragTo(Vector2 screenPoint, float seconds) {
    scrollView->ScrollBy(screenPoint + scrollView->DragOffset(), seconds);
}

// The rows.

float HistoryScreen::RowY(int entry) const {
    // Later lines lie lower, and a growing scroll position lifts them all.
    return oldestY - static_cast<float>(entry) * rowPitch + scrollView->Position().y;
}

HistoryRowSlot& HistoryScreen::SlotOf(int entry) {
    return slots[static_cast<std::size_t>(entry) % slots.size()];
}

void HistoryScreen::OnScrolled(Vector2) {
    if (RefreshRows()) {
        LinkRows();
        RebuildItemMaps();
    }
    // The rows come before this and the cursor last, because MoveCursor needs both the refilled
    // slots and the final selection.
    if (!following) KeepSelectionInSight();
    MoveCursor();
}

/// True when a view was switched on or off, or got another line.
bool HistoryScreen::RefreshRows() {
    // One beyond each edge, so that the keys lead there.
    const int first = std::max(static_cast<int>(std::round((RowY(0) - top) / rowPitch)) - 1, 0);
    bool changed = false;
    for (int entry = first; entry < first + std::ssize(slots); ++entry) {
        auto& [view, shownEntry] = SlotOf(entry);
        GameObject& object = *view->GetGameObject();
        const Vector3 place = object.GetTransform().LocalPosition();
        object.GetTransform().SetLocalPosition({place.x, RowY(entry), place.z});

        const int wanted = entry < entryCount ? entry : -1;
        // The place above changes with every scroll, but texts and voices are set only when the
        // slot gets another line.
        if (std::exchange(shownEntry, wanted) == wanted) continue;
        changed = true;
        object.SetActive(wanted >= 0);
        EntryLine line = EntryStore::GetEntryAt(wanted);
        view->SetName(line.name);
        view->SetText(line.text);
        view->SetVoices(std::move(line.voices));
    }
    return changed;
}

void HistoryScreen::LinkRows() {
    const auto itemOf = [this](int entry) {
        // Neighbours are sought by line, not by slot, because the ring's order differs from the
        // order on screen. A line that no slot shows gives null.
        return entry >= 0 && SlotOf(entry).entry == entry ? SlotOf(entry).view->GetMenuItem() : nullptr;
    };
    for (const auto& [view, entry] : slots) {
        Lead(*view->GetMenuItem(), InputButton::Up, itemOf(entry - 1));
        Lead(*view->GetMenuItem(), InputButton::Down, itemOf(entry + 1));
    }
}

/// Scrolled away, the selection passes on to the nearest line that can be seen.
void HistoryScreen::KeepSelectionInSight() {
    constexpr float tolerance = 0.01f;
    const int first = static_cast<int>(std::ceil((RowY(0) - top) / rowPitch - tolerance));
    const int last = static_cast<int>(std::floor((RowY(0) - bottom) / rowPitch + tolerance));
    selected = std::max(Clamp(selected, first, std::min(last, entryCount - 1)), 0);
}

void HistoryScreen::MoveCursor() {
    const auto& [view, entry] = SlotOf(selected);
    // While the list still travels to a distant selection, its slot can hold another line; the
    // cursor waits until the right one is there.
    if (entry != selected) return;
    if (!view->GetMenuItem()->IsCurrent()) view->GetMenuItem()->Select();
    if (cursor)
        cursor->GetTransform().SetLocalPosition(view->GetGameObject()->GetTransform().LocalPosition());
}

}  // namespace mirelane
