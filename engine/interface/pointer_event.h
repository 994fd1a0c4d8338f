#pragma once

#include "engine/input/devices.h"
#include "engine/scene/ref.h"

namespace engine {

class GameObject;

/// `None` is that of an event that no device caused.
enum class PointerType { None, Mouse, Touch };

/// What lies under a pointer.
struct PointerHit {
    Ref<GameObject> object;  // null when it points at nothing
    Vector2 screenPosition;  // known in either case
};

/// What a pointer does, or what somebody pretends that it does: anyone may make one and send it to an object.
/// Positions count from the screen's lower left corner.
struct PointerEvent {
    Vector2 position{};
    Vector2 pressPosition{};
    Vector2 movement{};  // since the last frame
    MouseButton button = MouseButton::Left;
    int pointerId = 0;  // 0 is the mouse, a touch has its own
    int clickCount = 0;
    float clickTime = 0;  // when the present click began
    Ref<GameObject> dragObject{};
    bool dragging = false;
    PointerHit hit{};
    PointerType type = PointerType::None;
    int touchId = 0;
};

}  // namespace engine
