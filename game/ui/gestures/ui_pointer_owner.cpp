/*
 * Looks at mouse and touchscreen with each update and makes presses of them, which go through
 * Begin, Move and End. One press runs at a time, and pressedBy tells whose it is. The gesture
 * relays get its events in screen pixels, Report gets them in layout units, and the pinch tracker
 * follows the fingers separately. An owner that is blocked or not running forgets its press
 * without reporting an end.
 */
#include "game/ui/gestures/ui_pointer_owner.h"

#include "engine/input/input.h"
#include "game/ui/ui_page.h"

namespace mirelane {

static const Registered<UiPointerOwner> registeredUiPointerOwner;

void UiPointerOwner::Awake() {
    constexpr float slip = 60;  // no further than that is a tap, as on a button
    gameObject->AddComponent<UiItemEventRelayA>().minDistance = slip;
    gameObject->AddComponent<UiItemEventRelayB>();
    gameObject->AddComponent<UiItemEventRelayC>().threshold = slip;
    // The relays must exist by now: FindBeside looks for them, and Move uses the hold relay
    // without a check.
    gestures.FindBeside(*this);
    pinch = &gameObject->AddComponent<PinchTracker>();
    pinch->callback = Bind(this, [this](PinchTracker& made) {
        Report(UiEventKind::Pinch, {.position = made.center, .type = PointerType::Touch});
    });
    UpdateDispatcher::AddToUpdateGroupZero(this);
}

bool UiPointerOwner::IsBlocked() const { return !ignoresShield && !IsReachable(); }

void UiPointerOwner::OnUpdate(int) {
    // Taken before the early return, so that a given position doesn't outlast one update.
    const auto given = std::exchange(givenPosition, std::nullopt);
    // A button or finger still down when the block ends begins nothing until it is pressed anew.
    if (!IsRunning() || IsBlocked()) return Forget();
    const Devices& devices = Input::Now();
    if (devices.touchscreen)
        for (const Touch& touch : devices.touchscreen->touches)
            if (touch.phase != TouchPhase::None)
                FollowTouch(touch, &touch == &devices.touchscreen->touches.front());
    // During a touch the idle mouse button would end the press, as FollowButton calls End when it
    // isn't held.
    if (devices.mouse && pressedBy != PointerType::Touch) {
        if (!given) primary.position = devices.mouse->position;
        FollowButton((*devices.mouse)[MouseButton::Left]);
    }
    if (pressedBy) Move();
}

void UiPointerOwner::FollowTouch(const Touch& touch, bool isFirst) {
    const PointerEvent event{.position = touch.position, .pointerId = touch.id, .type = PointerType::Touch};
    if (touch.phase == TouchPhase::Began)
        pinch->OnPointerDown(event);
    else if (touch.phase == TouchPhase::Ended)
        pinch->OnPointerUp(event);
    else
        pinch->OnPointerDrag(event);
    if (!isFirst) return;
    primary.position = touch.position;
    if (touch.phase == TouchPhase::Began) Begin(PointerType::Touch, touch.id);
    if (touch.phase == TouchPhase::Ended) End();
}

void UiPointerOwner::FollowButton(const ButtonState& button) {
    // One frame may hold both ends of a click, or the end of one and the beginning of the next.
    if (button.released) End();
    // For a click within one frame, the release above finds no press, this begins one, and the
    // next line ends it because the button is no longer held.
    if (button.pressed) Begin(PointerType::Mouse, 0);
    if (!button.held) End();
}

void UiPointerOwner::Begin(PointerType type, int pointerId) {
    pressedBy = type;
    primary.pointerId = pointerId;
    primary.ResetPressPosition(false);
    primary.secondPosition = primary.position;
    gestures.Press(PresentEvent(false));
    Report(UiEventKind::PointerDown, PresentEvent(true));
}

void UiPointerOwner::Move() {
    constexpr float leastDrag = 1;  // slower moves add up
    gestures.hold->OnDragStep(PresentEvent(false));
    // At 0.6 a frame, the first step is held back and the second goes out as 1.2, because
    // secondPosition moves only with a report.
    if (Length(primary.position - primary.secondPosition) < leastDrag) return;
    Report(UiEventKind::Drag, PresentEvent(true));
    primary.secondPosition = primary.position;
}

void UiPointerOwner::End() {
    if (!pressedBy) return;
    // Both events need pressedBy, which PresentEvent dereferences, so it is cleared last.
    gestures.Release(PresentEvent(false));
    Report(UiEventKind::PointerUp, PresentEvent(true));
    pressedBy.reset();
}

void UiPointerOwner::Forget() {
    pressedBy.reset();
    gestures.Cancel();
    pinch->Reset();
}

PointerEvent UiPointerOwner::PresentEvent(bool scaled) {
    PointerEvent event = primary.CreateEvent(primary.pointerId, scaled, MouseButton::Left, *pressedBy);
    event.movement = primary.position - primary.secondPosition;
    return event;
}

}  // namespace mirelane
