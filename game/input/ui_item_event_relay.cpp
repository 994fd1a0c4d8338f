/*
 * Turns the presses, drags and releases of one pointer into a swipe, a hold or a tap. The pointer
 * handlers record positions and time, and the derived class judges the release. OnUpdate then
 * hands the gesture on, but checks the other fingers first, so they can still cancel one that the
 * release has recognised.
 */
#include "game/input/ui_item_event_relay.h"

#include "engine/base/clock.h"
#include "engine/input/input.h"
#include "engine/interface/event_trigger.h"
#include "game/platform/system_manager.h"

namespace mirelane {
namespace {

const Registered<UiItemEventRelayA> registeredUiItemEventRelayA;
const Registered<UiItemEventRelayB> registeredUiItemEventRelayB;
const Registered<UiItemEventRelayC> registeredUiItemEventRelayC;

}  // namespace

void UiItemEventRelay::Awake() {
    if (!useEventTrigger) return;
    auto& trigger = gameObject->GetOrAddComponent<EventTrigger>();
    trigger.drag.AddListener(Bind(this, &UiItemEventRelay::OnDragStep));
    trigger.pointerDown.AddListener(Bind(this, &UiItemEventRelay::OnPress));
    trigger.pointerUp.AddListener(Bind(this, &UiItemEventRelay::OnRelease));
}

void UiItemEventRelay::MoveTo(Vector2 screenPosition) {
    const Vector2 position = screenPosition * SystemManager::GetScale();
    delta = position - currentPosition;
    currentPosition = position;
}

void UiItemEventRelay::OnPress(const PointerEvent& event) {
    startPosition = currentPosition = event.position * SystemManager::GetScale();
    delta = axisDelta = othersWay = {};
    down = true;
    pointerId = event.pointerId;
    pressTime = Clock::Now();
}

void UiItemEventRelay::OnDragStep(const PointerEvent& event) {
    MoveTo(event.position);
    AfterDrag();
}

void UiItemEventRelay::OnRelease(const PointerEvent& event) {
    // The id is tested first, so another pointer's release leaves down set and the press goes on.
    if (event.pointerId != pointerId || !std::exchange(down, false)) return;
    MoveTo(event.position);
    // Taken before AfterRelease, which may turn delta into the whole way. A last step of (3, -8)
    // gives (0, -8); equal lengths count as vertical.
    const bool sideways = std::abs(delta.x) > std::abs(delta.y);
    axisDelta = sideways ? Vector2(delta.x, 0) : Vector2(0, delta.y);
    recognised = AfterRelease(Clock::Now() - pressTime);
}

void UiItemEventRelay::Cancel() {
    down = false;
    recognised = false;
}

/// Fingers that pinch make no gestures of their own. Where the others merely rest, as a thumb that holds the
/// screen does, a tap still counts.
void UiItemEventRelay::FollowOtherFingers() {
    constexpr float tremble = 20;
    const auto& screen = Input::Now().touchscreen;
    if (!screen) return;
    for (const Touch& touch : screen->touches) {
        if (touch.phase == TouchPhase::None || touch.id == pointerId) continue;
        if (GetKind() != Kind::Tap) return Cancel();
        // Movements add up with their signs: 5 right and 5 left leave nothing, while 12 and then 9
        // to the right make 21 and cancel the tap.
        othersWay += touch.movement;
    }
    if (Length(othersWay) > tremble) Cancel();
}

void UiItemEventRelay::OnUpdate(int) {
    FollowOtherFingers();
    result = Fires() ? this : nullptr;
    if (result && callback) callback(*this);
    // Cleared after the callback, so a tap or swipe is handed on once; a hold goes by IsDown
    // instead.
    recognised = false;
}

bool UiItemEventRelayA::ApplySwipeFilter(float secondsDown) {
    delta = WholeWay();
    return Length(delta) >= minDistance && secondsDown <= maxTime;
}

bool UiItemEventRelayB::AfterRelease(float) {
    delta = WholeWay();
    return false;
}

// Here delta is still the last step, as a tap doesn't replace it with the whole way.
bool UiItemEventRelayC::ApplyStepFilter() const { return Length(delta) <= threshold; }

}  // namespace mirelane
