#include "game/ui/gestures/ui_pointer_owner.h"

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
}

void UiPointerOwner::OnPointerDown(const PointerEvent& event) {
    pinch->OnPointerDown(event);
    if (!pointer && event.button == MouseButton::Left) {
        pointer = event.pointerId;
        gestures.Press(event);
    }
    UiPageOwner::OnPointerDown(event);
}

void UiPointerOwner::OnDrag(const PointerEvent& event) {
    pinch->OnPointerDrag(event);
    if (pointer == event.pointerId) gestures.hold->OnDragStep(event);
    UiPageOwner::OnDrag(event);
}

void UiPointerOwner::OnPointerUp(const PointerEvent& event) {
    pinch->OnPointerUp(event);
    if (pointer == event.pointerId && event.button == MouseButton::Left) {
        pointer.reset();
        gestures.Release(event);
    }
    UiPageOwner::OnPointerUp(event);
}

}  // namespace mirelane
