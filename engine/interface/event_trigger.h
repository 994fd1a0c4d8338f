#pragma once

#include "engine/interface/event_handlers.h"
#include "engine/prefab/event.h"
#include "engine/scene/component.h"

namespace engine {

/// Calls functions for what happens to its object: for code that sits elsewhere.
class EventTrigger final : public Component, public IPointerPressHandler, public IDragHandler {
public:
    Event<PointerEvent> pointerDown, pointerUp, drag;

    void OnPointerDown(const PointerEvent& event) override { pointerDown.Invoke(event); }
    void OnPointerUp(const PointerEvent& event) override { pointerUp.Invoke(event); }
    void OnDrag(const PointerEvent& event) override { drag.Invoke(event); }
};

}  // namespace engine
