#pragma once

#include "engine/interface/pointer_event.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Makes the events of a pointer that the event system doesn't follow, or that isn't there at all.
struct UiPointerEventBuilder {
    int pointerId = -1;  // of the last event
    Vector2 position, pressPosition;
    /// For whoever holds the builder; no event has it.
    Vector2 secondPosition;

    /// `scaled` turns the screen's pixels into the units of layouts.
    PointerEvent CreateEvent(int id, bool scaled, MouseButton button, PointerType type);
    /// One that happens nowhere.
    static PointerEvent CreateEvent(int id = 0, MouseButton button = MouseButton::Left,
                                    PointerType type = PointerType::Mouse) {
        return UiPointerEventBuilder().CreateEvent(id, false, button, type);
    }

    void ResetPressPosition(bool toZero) { pressPosition = toZero ? Vector2() : position; }
};

}  // namespace mirelane
