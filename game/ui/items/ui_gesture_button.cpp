/*
 * Keeps the flags for hover, press and highlight, and passes presses and releases to the gestures
 * found beside the page's owner when it starts. The menu handler hears of an event after the flags
 * have changed. Pinches and taps are refused, so that they go on to others.
 */
#include "game/ui/items/ui_gesture_button.h"

namespace mirelane {

static const Registered<UiGestureButton> registeredUiGestureButton;

void UiGestureButton::Initialise() {
    UiButtonItem::Initialise();
    gestures.FindBeside(*pageOwner);
}

bool UiGestureButton::HandleEvent(const UiItemEventRecord& event) {
    if (!Takes(event)) return false;
    switch (event.kind) {
        case UiEventKind::PointerEnter: hovered = true; break;
        case UiEventKind::PointerExit: hovered = false; break;
        case UiEventKind::Select: highlighted = true; break;
        case UiEventKind::Deselect: highlighted = false; break;
        case UiEventKind::PointerDown:
            pressed = highlighted = true;
            pointerPosition = event.pointer.position;
            gestures.Press(event.pointer);
            break;
        case UiEventKind::PointerUp:
            pressed = false;
            pointerPosition = event.pointer.position;
            gestures.Release(event.pointer);
            break;
        // A drag without a press here still counts as taken, but the menu handler isn't told.
        case UiEventKind::Drag:
            if (!pressed) return true;
            pointerPosition = event.pointer.position;
            break;
        case UiEventKind::Pinch:
        case UiEventKind::Tap: return false;  // groups hear of these themselves
        default: break;
    }
    if (menuHandler) menuHandler->OnItemEvent(event);
    return true;
}

}  // namespace mirelane
