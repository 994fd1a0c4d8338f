#include "game/ui/gestures/ui_pointer_owner.h"

#include "engine/input/input.h"
#include "game/ui/ui_page.h"

namespace mirelane {

static const Registered<UiPointerOwner> registeredUiPointerOwner;

void UiPointerOwner::Awake() {
    gameObject->AddComponent<UiItemEventRelayA>();
    gameObject->AddComponent<UiItemEventRelayB>();
    gameObject->AddComponent<UiItemEventRelayC>();
    gestures.FindBeside(*this);
    pinch = &gameObject->AddComponent<PinchTracker>();
    pinch->callback = Bind(this, [this](PinchTracker& made) {
        Report(UiEventKind::Pinch, {.position = made.center, .type = PointerType::Touch});
    });
    UpdateDispatcher::AddToUpdateGroupZero(this);
}

bool UiPointerOwner::IsBlocked() const { return !ignoresShield && !(page && page->AcceptsInput()); }

void UiPointerOwner::OnUpdate(int) {
    const auto given = std::exchange(givenPosition, std::nullopt);
    if (!IsRunning() || IsBlocked()) return Forget();
    const Devices& devices = Input::Now();
    if (devices.touchscreen)
        for (const Touch& touch : devices.touchscreen->touches)
            if (touch.phase != TouchPhase::None)
                FollowTouch(touch, &touch == &devices.touchscreen->touches.front());
    if (devices.mouse && !(press && press->begun.type == PointerType::Touch)) {
        if (!given) position = devices.mouse->position;
        FollowButton((*devices.mouse)[MouseButton::Left]);
    }
    if (press) Move();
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
    position = touch.position;
    if (touch.phase == TouchPhase::Began) Begin(PointerType::Touch, touch.id);
    if (touch.phase == TouchPhase::Ended) End();
}

void UiPointerOwner::FollowButton(const ButtonState& button) {
    // One frame may hold both ends of a click, or the end of one and the beginning of the next.
    if (button.released) End();
    if (button.pressed) Begin(PointerType::Mouse, 0);
    if (!button.held) End();
}

void UiPointerOwner::Begin(PointerType type, int pointerId) {
    press = Press{{.position = position, .pressPosition = position, .pointerId = pointerId, .type = type},
                  position};
    gestures.Press(press->begun);
    Report(UiEventKind::PointerDown, press->begun);
}

void UiPointerOwner::Move() {
    constexpr float leastDrag = 1;  // slower moves add up
    const PointerEvent event = PresentEvent();
    gestures.hold->OnDragStep(event);
    if (Length(event.movement) < leastDrag) return;
    Report(UiEventKind::Drag, event);
    press->reported = position;
}

void UiPointerOwner::End() {
    if (!press) return;
    const PointerEvent event = PresentEvent();
    press.reset();
    gestures.Release(event);
    Report(UiEventKind::PointerUp, event);
}

void UiPointerOwner::Forget() {
    press.reset();
    gestures.Cancel();
    pinch->Reset();
}

PointerEvent UiPointerOwner::PresentEvent() const {
    PointerEvent event = press->begun;
    event.position = position;
    event.movement = position - press->reported;
    return event;
}

}  // namespace mirelane
