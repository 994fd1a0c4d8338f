/*
 * Fills a pointer event from the builder's two positions, scaling both or neither, so that the
 * distance between them stays in one unit.
 */
#include "game/ui/gestures/ui_pointer_event_builder.h"

#include "game/platform/system_manager.h"

namespace mirelane {

PointerEvent UiPointerEventBuilder::CreateEvent(int id, bool scaled, MouseButton button, PointerType type) {
    const Vector2 scale = scaled ? SystemManager::GetScale() : Vector2(1, 1);
    pointerId = id;
    return {.position = position * scale,
            .pressPosition = pressPosition * scale,
            .button = button,
            .pointerId = id,
            .type = type};
}

}  // namespace mirelane
