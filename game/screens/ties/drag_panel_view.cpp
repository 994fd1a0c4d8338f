// The view of the board: zoom and pan.
#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/app/screen.h"
#include "engine/input/input.h"
#include "engine/motion/transform_tweens.h"
#include "game/input/input_manager.h"
#include "game/platform/system_manager.h"
#include "game/screens/ties/drag_panel.h"
#include "game/screens/ties/ring/ring_selector.h"

namespace mirelane {

// FocusCurrentNode also takes the wider limit as the scale at which no node pulls the view aside.
static constexpr float widestZoom = 0.5f, closestZoom = 1;

// Zooms from the scale on show, not from targetScale, so held input restarts the tween each time
// from where it has got to.
void DragPanel::UpdateZoomInput() {
    constexpr float wheelStep = 0.001f, stickStep = 0.01f, zoomSeconds = 0.2f, resetSeconds = 0.5f;
    const Vector3 scale = content->LocalScale();
    const Vector2 stick = InputManager::GetStick2(0);
    const float wheel = InputManager::GetScroll().y;
    if (!Same(InputManager::GetStick1(0), {}) || !Same(stick, {}) || wheel != 0) {
        // The stick zooms faster when close: the factor is about 0.96 at scale 0.5 and 1.68 at
        // scale 1.
        const auto pace = static_cast<float>(2 * std::sin(static_cast<double>(scale.x)));
        const auto zoomed = [&](float from) {
            return std::clamp(from + wheel * wheelStep + stick.y * stickStep * pace, widestZoom, closestZoom);
        };
        targetScale = {zoomed(scale.x), zoomed(scale.y), scale.z};
        TweenScale(targetScale, zoomSeconds);
    }
    // Comes last so that the reset replaces a zoom begun in the same call.
    if (InputManager::IsPressedButton(0, InputButton::RightThumb))
        TweenScale(targetScale = resetScale, resetSeconds);
}

void DragPanel::FocusCurrentNode() {
    constexpr Rect board{-860, -1080, 1920, 2160};
    constexpr Vector2 weight{0.7f, 1.22f}, panStart{860, 0}, panRange{-1720, -1080};
    constexpr float focusSeconds = 0.4f;
    // From 0 to 1, for a place on the board from 0 to 1.
    const auto panned = [](float place, float pull, float scale) {
        // At scale 0.5 each node gives 0.5, so the pan is (0, -540). At scale 1 a node at x = 1060
        // has place 1 and gives 0.85, so x becomes 860 - 1720 * 0.85 = -602.
        return Clamp01((2 * place - 1) * pull * (scale - widestZoom) + 0.5f);
    };
    const Vector2 at = CurrentNode().rect->AnchoredPosition();
    // The ring keeps to the middle, also while the board still shrinks for it.
    const Vector3 scale = ring->isOpen ? ring->openPanelScale : content->LocalScale();
    const Vector2 pan{panned((at.x - board.x) / board.width, weight.x, scale.x),
                      panned((at.y - board.y) / board.height, weight.y, scale.y)};
    TweenTo(panStart + pan * panRange, focusSeconds);
}

Tween DragPanel::TweenTo(Vector2 target, float seconds) {
    moveTween.Kill();
    scrollView->velocity = {};  // what is left of a drag would carry it past the target
    return moveTween = Tweens::AnchoredPosition(*content, target, seconds).SetEase(Ease::OutQuad);
}

void DragPanel::TweenScale(Vector3 target, float seconds) {
    scaleTween.Kill();
    scaleTween = Tweens::Scale(*content, target, seconds).SetEase(Ease::OutQuad);
}

void DragPanel::ResetView(float y) {
    content->SetPivot({0.5f, 0.5f});
    content->SetAnchoredPosition({0, y});
    content->SetLocalScale(targetScale = resetScale);
}

Vector3 DragPanel::MouseDragDelta() {
    const auto& mouse = Input::Now().mouse;
    if (!mouse || !(*mouse)[MouseButton::Left].held) return {};
    // The position is stored on the press too, but that call returns zero, because the one it
    // replaces still dates from the last drag.
    const Vector2 before = std::exchange(lastMousePosition, mouse->position);
    return (*mouse)[MouseButton::Left].pressed ? Vector2() : mouse->position - before;
}

// The factor comes from x alone, so x and y have to scale alike, and the present x must not be
// zero. With pivot 100, position 300 and a scale going from 0.5 to 1, the position becomes 100 +
// 200 * 2 = 500.
void DragPanel::ScaleAround(const GameObject& target, Vector3 pivot, Vector3 scale) {
    Transform& place = target.GetTransform();
    const float factor = scale.x / place.LocalScale().x;
    place.SetLocalScale(scale);
    place.SetLocalPosition(pivot + (place.LocalPosition() - pivot) * factor);
}

float DragPanel::WindowToScreenRatio() { return SystemManager::GetWindowSize().x / Screen::Size().x; }

Vector2 DragPanel::ScreenCentreLocalPoint() const {
    const Vector2 half = SystemManager::GetWindowSize() / 2, screen = Screen::Size();
    return ScreenToLocal(*transform, {half.x / screen.x, half.y / screen.y}).value_or(Vector2());
}

// Returns where the transform must lie for the centre point to stay put at the new scale, and
// moves nothing itself. For a point at 100 and a scale from 1 to 1.5 that is 50 less.
Vector3 DragPanel::ScreenCentreOffset(Vector3 scale) const {
    return transform->LocalPosition() - (scale - transform->LocalScale()).XY() * ScreenCentreLocalPoint();
}

}  // namespace mirelane
