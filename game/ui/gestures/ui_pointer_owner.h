#pragma once

#include "game/input/pinch_tracker.h"
#include "game/ui/gestures/ui_gestures.h"

namespace mirelane {

/// Lies on the layers that a page puts around its content, and hears what the pointers do beside the items,
/// with their gestures. It never takes the focus.
class UiPointerOwner final : public UiPageOwner {
public:
    UiPointerOwner() { passesThrough = true; }

    void Awake() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

private:
    UiGestures gestures;
    Ref<PinchTracker> pinch;
    std::optional<int> pointer;  // of those that are down, the first one makes the gestures
};

}  // namespace mirelane
