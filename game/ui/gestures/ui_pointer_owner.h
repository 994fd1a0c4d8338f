#pragma once

#include <optional>

#include "engine/input/devices.h"
#include "game/input/pinch_tracker.h"
#include "game/ui/gestures/ui_gestures.h"
#include "game/ui/gestures/ui_pointer_event_builder.h"

namespace mirelane {

/// Lies on the layers that a page puts around its content, and watches the left button and the fingers by
/// itself: it reports their presses, drags and gestures wherever they are made, also on an item. A second
/// finger only pinches. It never takes the focus.
class UiPointerOwner final : public UiPageOwner, public IUpdateHandler {
public:
    UiPointerOwner() { passesThrough = true; }

    /// Says where the pointer is for one frame, in place of where the mouse is.
    void SetPosition(Vector2 screenPoint) { givenPosition = primary.position = screenPoint; }
    Vector2 GetPosition() const { return primary.position; }
    /// Its page is shielded, and it is not the shield.
    bool IsBlocked() const;

    void Awake() override;
    void OnUpdate(int group) override;

    // It has seen these already.
    void OnPointerDown(const PointerEvent&) override {}
    void OnPointerUp(const PointerEvent&) override {}
    void OnDrag(const PointerEvent&) override {}

private:
    void FollowTouch(const Touch& touch, bool isFirst);
    void FollowButton(const ButtonState& button);
    void Begin(PointerType type, int pointerId);
    void Move();
    void End();
    void Forget();
    /// The relays scale by themselves.
    PointerEvent PresentEvent(bool scaled);

    UiGestures gestures;
    Ref<PinchTracker> pinch;
    /// The mouse, or the first finger. Its second position is where it was last said to be.
    UiPointerEventBuilder primary;
    std::optional<PointerType> pressedBy;
    std::optional<Vector2> givenPosition;
};

}  // namespace mirelane
