// How the player moves about in the viewer's picture.
#include <algorithm>
#include <string_view>
#include <utility>
#include <vector>

#include "game/input/input_action_registry.h"
#include "game/input/input_manager.h"
#include "game/platform/system_manager.h"
#include "game/screens/panorama/picture_viewer_screen.h"

namespace mirelane {
namespace {

// Compares squared lengths; on a tie the second wins.
Vector2 LongerOf(Vector2 one, Vector2 orElse) { return Dot(one, one) > Dot(orElse, orElse) ? one : orElse; }

}  // namespace

void PictureViewerScreen::Browse() {
    Navigate();
    HandleBarInput();
}

void PictureViewerScreen::Navigate() {
    HandleTouches();
    ReadMoveAndZoomInput();
    panZoom->Move(moveInput * 2, false);
    // With the second stick at rest the zoom goes about the mouse, otherwise about the middle of
    // the window. Zoom is called even with 0, which brings scale and position back within their
    // limits after a reset.
    if (InputManager::GetStick2(0) == Vector2()) return panZoom->Zoom(zoomInput.y);
    const Vector2 window = SystemManager::GetWindowSize(), scale = SystemManager::GetScale();
    panZoom->Zoom(zoomInput.y, Vector2{window.x / scale.x, window.y / scale.y} / 2);
}

void PictureViewerScreen::HandleTouches() {
    constexpr float zoomPerPixel = 10;
    std::vector<Touch> touches = Input::ActiveTouches();
    // Ordered by id, so that the pair measured doesn't depend on the order in which the touches
    // are listed.
    std::ranges::sort(touches, {}, &Touch::id);
    const bool wasPinching = std::exchange(pinching, touches.size() >= 2);
    if (pinching) {
        const Vector2 first = touches[0].position, second = touches[1].position;
        // Negative, so that fingers moving apart give a positive amount: from 100 to 110 pixels at
        // factor 1, -1000 - (-1100) = 100, which at a zoomRate of 0.0001 makes the picture 1%
        // larger.
        const float pinch = -Length(second - first) * zoomInputFactor * zoomPerPixel;
        // The first frame of a pinch passes 0, since lastPinch still belongs to an earlier one.
        panZoom->Zoom(wasPinching ? lastPinch - pinch : 0, Lerp(first, second, 0.5f));
        lastPinch = pinch;
    } else if (!touches.empty()) {
        panZoom->Move(touches[0].movement, true);
    }
}

void PictureViewerScreen::ReadMoveAndZoomInput() {
    constexpr float wheelPower = 8, stickSpeed = 120;  // a notch makes the picture a tenth larger
    moveInput = LongerOf(GetKeyDirection(), InputManager::GetStick1(0)) * moveInputFactor;
    zoomInput = LongerOf(InputManager::GetScroll() * wheelPower, InputManager::GetStick2(0) * stickSpeed) *
                zoomInputFactor;
    if (InputManager::IsPressedButton(0, InputButton::LeftThumb)) panZoom->content->SetAnchoredPosition({});
    if (InputManager::IsPressedButton(0, InputButton::RightThumb))
        panZoom->content->SetLocalScale(defaultScale);
}

Vector2 PictureViewerScreen::GetKeyDirection() {
    using enum InputButton;
    const auto held = [](InputButton button, std::string_view key, std::string_view secondKey) {
        return InputManager::IsHeldButton(0, button) || InputActionRegistry::IsHeld(key) ||
               InputActionRegistry::IsHeld(secondKey);
    };
    Vector2 direction;
    if (held(PadDown, "Down", "S")) direction.y = -1;
    if (held(PadUp, "Up", "W")) direction.y = 1;
    if (held(PadRight, "Right", "D")) direction.x = 1;
    if (held(PadLeft, "Left", "A")) direction.x = -1;
    return direction;
}

void PictureViewerScreen::DragWithMouse(bool start) {
    const auto& mouse = Input::Now().mouse;
    if (!mouse) return;
    // A press only records where the drag starts. The pointer is recorded during a pinch too, so
    // the picture doesn't jump when the pinch ends.
    const Vector2 before = std::exchange(lastPointer, mouse->position);
    if (!pinching) panZoom->Move(start ? Vector2() : lastPointer - before, true);
}

void PictureViewerScreen::HandleBarInput() {
    if (InputManager::IsPressed(0, "ToggleBar")) ToggleBar();
    const auto& mouse = Input::Now().mouse;
    const bool isTouched = std::ranges::count(Input::ActiveTouches(), TouchPhase::Began, &Touch::phase) > 0;
    // Reads barShown after the toggle above: hiding the bar while the mouse button is held brings
    // it back in the same call.
    if (!barShown && (isTouched || (mouse && (*mouse)[MouseButton::Left].held))) ToggleBar();
}

}  // namespace mirelane
