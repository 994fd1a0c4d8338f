// The page manager's part between the items and the devices: keys, pointers, sounds.
#include "engine/base/clock.h"
#include "engine/input/input.h"
#include "game/debug/debug_overlay.h"
#include "game/input/input_manager.h"
#include "game/ui/ui_page_manager.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {
namespace {

bool IsAnyPointerDown() {
    const Devices& devices = Input::Now();
    const auto isHeld = [](const ButtonState& button) { return button.held; };
    return (devices.mouse && std::ranges::any_of(devices.mouse->buttons, isHeld)) ||
           (devices.touchscreen && std::ranges::any_of(devices.touchscreen->touches, [](const Touch& touch) {
                return touch.phase != TouchPhase::None;
            }));
}

/// The pointer hasn't only slipped.
bool IsLongDrag(const UiItemEventRecord& event) {
    return event.kind == UiEventKind::Drag &&
           Length(event.pointer.position - event.pointer.pressPosition) >= ClickSeries::reach;
}

/// Gestures are made of drags; and an item that missed the end of a press, or the pointer's going, would stay
/// as it was for good.
bool OutlivesDrag(UiEventKind kind, bool isOfDragged) {
    using enum UiEventKind;
    return kind == Hold || kind == Pinch || kind == Swipe || kind == PointerUp || kind == PointerExit ||
           (kind == Click && isOfDragged);
}

/// Who is selected, or pressed by a pointer, gets the keys of the page.
void MoveFocus(UiPage& page, const UiPageOwner& owner, const PointerEvent& pointer) {
    // Pressing the background or the shield of a page leaves the focus where it was.
    if (dynamic_cast<const UiPointerOwner*>(&owner)) return;
    if (pointer.clickCount > 0 && pointer.button != MouseButton::Left) return;
    const auto item = owner.GetComponent<UiMenuItem>();
    if (item && !item->interactable) return;
    // A disabled item has left the focus alone above; here a group, the content itself or an owner
    // without an item clears it.
    const bool isControl = item && !item->subGroup && item->gameObject != page.content->gameObject;
    page.focusedItem = isControl ? item : nullptr;
}

}  // namespace

void UiPageManager::RouteInput() {
    if (!IsMenuInputEnabled()) return;
    pageStack.ForEachOpenUntil(
        [](UiPage& page) { return page.IsContentShown() && page.AcceptsInput() && page.RouteInput(0); });
}

bool UiPageManager::IsMenuInputEnabled() {
    return With<UiPageManager>(false, &UiPageManager::menuInputEnabled) && !WindowRegistry::IsWindowComing();
}
void UiPageManager::SetMenuInputEnabled(bool enabled) {
    With<UiPageManager>([&](UiPageManager& manager) { manager.menuInputEnabled = enabled; });
}

bool UiPageManager::IsPointerHeld() { return With<UiPageManager>(false, &UiPageManager::pointerHeld); }

bool UiPageManager::HasCapturedEvent() {
    return With<UiPageManager>(false, [](UiPageManager& manager) {
        // DispatchEvents empties itemEvents, so captureDispatched answers for the batch it took
        // until OnUpdate clears the flag.
        return manager.captureDispatched || std::ranges::any_of(manager.itemEvents, &EventRecord::captures);
    });
}

void UiPageManager::PostItemEvent(UiPageOwner& owner, UiEventKind kind, const PointerEvent& pointer) {
    With<UiPageManager>([&](UiPageManager& manager) {
        if (!owner.page) return;
        const bool holds = owner.IsHeldBy(pointer);
        // Owners that pass events through never capture, so a drag on them leaves the other events
        // alive.
        const bool captures = kind == UiEventKind::Drag && holds && !owner.passesThrough;
        manager.itemEvents.push_back({&owner, {kind, owner.gameObject, pointer}, captures});
        if (DebugOverlay::HasInstance()) DebugOverlay::AppendLog(manager.itemEvents.back().event.ToString());
        // Presses that came from a bound button must not count as a held pointer, and neither do
        // those of a pointer that does not hold the owner.
        if (!holds || owner.lastBindingButton != InputButton::None) return;
        if (kind == UiEventKind::PointerDown) manager.pointerHeld = true;
        if (kind == UiEventKind::PointerUp) manager.pointerHeld = false;
    });
}

void UiPageManager::Broadcast(const Ref<Object>& first, const Ref<Object>& second) {
    // Kept until OnUpdate has dispatched the events. One that is posted while these are handed out
    // lands in the fresh list and waits for the next update.
    With<UiPageManager>([&](UiPageManager& manager) { manager.broadcasts.push_back({first, second}); });
}

void UiPageManager::FollowClicks() {
    const Devices& devices = Input::Now();
    if (devices.mouse && (*devices.mouse)[MouseButton::Left].pressed) {
        clicks.EndElsewhere(devices.mouse->position);  // it is in one place at a time
        FollowClick(devices.mouse->position);
    }
    if (!devices.touchscreen) return;
    for (const Touch& touch : devices.touchscreen->touches)
        if (touch.phase == TouchPhase::Began) FollowClick(touch.position);
}

void UiPageManager::FollowClick(Vector2 place) {
    const auto hit = Raycaster::HitTest(place).object;
    const auto owner = hit ? hit->FindAbove<UiPageOwner>() : nullptr;
    const auto item = owner ? owner->GetComponent<UiButtonItem>() : nullptr;
    const bool isThing = item && !dynamic_cast<const UiItemGroup*>(item.Get());
    const Ref<UiPageOwner> thing = isThing && IsMenuInputEnabled() ? owner : nullptr;
    // Take hears of a press even on empty ground or while the menus are off, with a null thing
    // then. It must run before the item is judged, as its answer decides.
    const bool isMeant = clicks.Take(place, thing);
    // With clicksFrom at 5.0 a press at 4.8 is unmeant even if Take accepts it, while one at 5.0
    // is left to Take. Items that repeat are exempt.
    if (isThing) item->isPressUnmeant = !item->repeats && (!isMeant || Clock::Now() < item->clicksFrom);
    // Whoever presses a button on purpose has left the place of the taps before.
    if (thing && !item->repeats && !item->isPressUnmeant) clicks.EndElsewhere(place);
}

void UiPageManager::CloseClickSeries() {
    With<UiPageManager>([](UiPageManager& manager) { manager.clicks.Close(); });
}

void UiPageManager::FollowConfirms() {
    constexpr float rest = 1;
    const auto player = InputManager::GetPlayer(0);
    if (!player) return;
    const std::string_view confirm = UiMenuItem::ActionOf(InputButton::South);
    const bool isOther = player->IsPressed(PlayerInputState::anyAction) && !player->IsPressed(confirm);
    // Tested before confirmedAt moves on. With confirm last held at 10.0, a press at 10.6 goes on
    // reading; one at 11.2 comes after a rest of 1.2 seconds, so the flag falls first and that
    // press is meant.
    if (isOther || Clock::Now() - confirmedAt >= rest) confirmsReading = false;
    if (player->IsHeld(confirm)) confirmedAt = Clock::Now();
}

void UiPageManager::KeepConfirmForReading() {
    With<UiPageManager>([](UiPageManager& manager) { manager.confirmsReading = true; });
}

bool UiPageManager::IsUnmeant(const EventRecord& record) const {
    const auto& [owner, event, captures] = record;
    const auto item = owner ? owner->GetComponent<UiButtonItem>() : nullptr;
    if (!item) return false;
    if (event.kind == UiEventKind::Submit)
        return confirmsReading && !item->repeats && owner->lastBindingButton == InputButton::South;
    // This relies on the order of UiEventKind: kinds that come before PointerDown are not part of
    // a press and pass.
    const bool isOfPress = event.pointer.type != PointerType::None && event.kind >= UiEventKind::PointerDown;
    // A long drag was let through, but the click that may end it isn't.
    const bool isOfDrag = item->pressed && event.kind != UiEventKind::Click;
    return isOfPress && !isOfDrag && item->isPressUnmeant && item->AcceptsPointerButton(event.pointer);
}

void UiPageManager::DispatchEvents() {
    // An item that was switched off under the pointer never hears of its release.
    pointerHeld = pointerHeld && IsAnyPointerDown();

    // Handlers may post events while the loop runs. Taking the list out first sends those to the
    // next call and keeps the pointers into records valid.
    std::vector<EventRecord> records = std::exchange(itemEvents, {});
    const auto last = std::ranges::find_if(records.rbegin(), records.rend(), &EventRecord::captures);
    // The last capturing event wins: of three drags by one owner in a batch, the first two are
    // skipped and the third goes on.
    const EventRecord* capturing = last == records.rend() ? nullptr : &*last;
    captureDispatched = capturing != nullptr;
    const auto isFollowedBy = [&](const EventRecord& record, UiEventKind kind) {
        const EventRecord* end = records.data() + records.size();
        return std::any_of(&record, end, [&](const EventRecord& later) {
            return later.owner == record.owner && later.event.kind == kind;
        });
    };
    Ref<UiPageOwner> taker;  // of the last event, who leaves nothing to other owners
    for (EventRecord& record : records) {
        bool isUnmeant = IsUnmeant(record);
        if (IsLongDrag(record.event)) {
            clicks = {};  // what lies there next was brought by hand
            // It is meant in any case, and begins here.
            if (std::exchange(isUnmeant, false)) record.event.kind = UiEventKind::PointerDown;
        }
        const auto& [owner, event, captures] = record;
        // Asked for each record, since an earlier handler may have turned off the menu input or
        // taken away the owner or its page.
        if (!IsMenuInputEnabled() || !owner || !owner->page || !owner->page->content) continue;
        if (capturing && capturing != &record && !OutlivesDrag(event.kind, owner == capturing->owner))
            continue;
        const Ref<UiItemGroup> content = owner->page->content;
        const auto deliver = [&] {
            bool handled = false;
            Guard(content.Get(), [&] { handled = content->HandleEvent(event); });
            return handled;
        };
        // Delivered before the tests below, so an item hears of it even on a shielded page or
        // under a modal one; the later delivery leaves this kind out.
        if (event.kind == UiEventKind::Deselect) {
            if (owner->page->focusedItem == owner->GetComponent<UiMenuItem>())
                owner->page->focusedItem = nullptr;
            deliver();
        }
        // A selection that has already been taken back would undo the later one, which would undo it in turn.
        const bool isStale = event.kind == UiEventKind::Select && isFollowedBy(record, UiEventKind::Deselect);
        if (isStale || !Reaches(record)) continue;

        const bool isOver = event.kind == UiEventKind::PointerEnter || event.kind == UiEventKind::PointerExit;
        if (isOver) deliver();
        // Say a button and the panel under it both post a press: once the button has handled its
        // own, the panel's is skipped. Enter and exit were delivered above and escape this.
        if (taker && owner != taker) continue;
        if (event.kind == UiEventKind::Select || event.kind == UiEventKind::PointerDown)
            MoveFocus(*owner->page, *owner, event.pointer);
        // An unmeant press counts as handled without being delivered, so it does not fall through
        // to another owner.
        const bool isHandled = isUnmeant || (!isOver && event.kind != UiEventKind::Deselect && deliver());
        // The owner is tested again because its own handler may have destroyed it.
        taker = isHandled && owner && !owner->passesThrough ? owner : nullptr;
    }

    // A release may not have got through, as under a question that came meanwhile. The item is let go all the
    // same: while it counts as pressed it hears no key.
    for (const EventRecord& record : records) {
        const auto& [owner, event, captures] = record;
        if (event.kind != UiEventKind::PointerUp || !owner || !owner->IsHeldBy(event.pointer)) continue;
        const auto item = owner->GetComponent<UiButtonItem>();
        // A release followed by a new press in the same batch leaves the item pressed, as it is
        // held again.
        if (item && !isFollowedBy(record, UiEventKind::PointerDown)) item->pressed = false;
    }
}

// A hold by one page keeps events from every page. Otherwise the stack is walked from the top:
// with an open modal page over another, events of the modal page return true at once, while those
// of the lower page are stopped there. A page outside the stack gets nothing.
bool UiPageManager::Reaches(const EventRecord& record) const {
    const UiPageOwner& owner = *record.owner;
    if (raycasterDisableCount > 0 || !(owner.ignoresShield || owner.page->AcceptsInput())) return false;
    // The top-most modal page keeps everything from those below.
    for (const auto& page : pageStack.pages) {
        if (page == owner.page) return true;
        if (page->State() == UiPageState::Open && page->content && page->content->isModal) return false;
    }
    return false;
}

void UiPageManager::RequestItemSound(const Ref<IUiPressHandler>& handler) {
    With<UiPageManager>([&](UiPageManager& manager) {
        const int code = handler->GetPressCode();
        const std::string own = handler->GetCueName(code);
        // A handler without a cue of its own falls back on the default one for the same code.
        // AfterPress runs even if the sound loses to another.
        manager.RequestSound(code, own.empty() ? manager.defaultPressHandler->GetCueName(code) : own);
        handler->AfterPress();
    });
}

void UiPageManager::RequestCodeSound(int code) {
    With<UiPageManager>([&](UiPageManager& manager) {
        manager.RequestSound(code, manager.defaultPressHandler->GetCueName(code));
    });
}

std::string UiPageManager::GetDefaultCueName(int code) {
    return With<UiPageManager>(
        std::string(), [&](UiPageManager& manager) { return manager.defaultPressHandler->GetCueName(code); });
}

void UiPageManager::RequestSound(int priority, const std::string& cueName) {
    // The code serves as priority and ties go to the later request: with 2 pending, a 1 is dropped
    // and a new 2 replaces it.
    if (cueName.empty() || (pendingSound && priority < pendingSound->priority)) return;
    pendingSound = {priority, cueName};
}

void UiPageManager::PlaySound() {
    // Taken out first, so a sound asked for under a covered screen is dropped and not played late.
    const auto sound = std::exchange(pendingSound, std::nullopt);
    if (sound && soundPlayer && !IsScreenCovered()) soundPlayer->PlayCue(sound->cueName);
}

}  // namespace mirelane
