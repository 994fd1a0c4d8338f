/*
 * Moves and scales a content rectangle about the middle of the window. ZoomAt holds the scale
 * within the zoom limits, and like Pan, which also serves Move, passes each new position through
 * ClampPosition. Position and scale live in the rectangle itself, so other code may set them in
 * between.
 */
#include "game/screens/panorama/pan_zoom_view.h"

#include <algorithm>
#include <cmath>

#include "engine/app/screen.h"
#include "engine/input/input.h"
#include "game/platform/system_manager.h"

namespace mirelane {

static const Registered<PanZoomView> registeredPanZoomView;

void PanZoomView::Describe(Description& d) {
    d.Field("content", &PanZoomView::content);
    d.Field("zoomRate", &PanZoomView::zoomRate);
    d.Field("minZoom", &PanZoomView::minZoom);
    d.Field("maxZoom", &PanZoomView::maxZoom);
    d.Field("clampX", &PanZoomView::clampX);
    d.Field("clampY", &PanZoomView::clampY);
}

void PanZoomView::Awake() {
    Require(content, *this, "content");
    // Without a canvas above, the scaler stays null and Pan takes movement as it is.
    if (const auto canvas = FindAbove<Canvas>()) canvasScaler = canvas->GetComponent<CanvasScaler>();
}

void PanZoomView::SetZoomLimits(float rate, float least, float most) {
    zoomRate = rate;
    minZoom = least;
    maxZoom = most;
}

void PanZoomView::ZoomAt(Vector2 screenPoint, float amount) {
    // Must be read before the scale changes. With the content at 0, a pointer over local 100 at
    // scale 1 lies over 50 at scale 2, so the shift is (50 - 100) * 2 = -100, and the old spot is
    // back under the pointer.
    const Vector2 before = ScreenToContentPoint(screenPoint).value_or(Vector2());
    const float scale = Clamp(GetScale() * (1 + amount * zoomRate), minZoom, maxZoom);
    SetScale(scale);
    const Vector2 after = ScreenToContentPoint(screenPoint).value_or(Vector2());
    content->SetAnchoredPosition(ClampPosition(content->AnchoredPosition() + (after - before) * scale));
}

void PanZoomView::Pan(const PointerEvent& event) {
    const float toCanvas = UsesScreenSizeScaling() ? canvasScaler->referenceSize.x / Screen::Size().x : 1;
    content->SetAnchoredPosition(ClampPosition(content->AnchoredPosition() + event.movement * toCanvas));
}

void PanZoomView::Move(Vector2 by, bool screenUnits) {
    Pan({.movement = by * (screenUnits ? 1 : GetScale()) / SystemManager::GetScale().x});
}

Vector2 PanZoomView::ClampPosition(Vector2 position) const {
    const auto along = [](float place, float overhang, bool clamps) {
        // Content 2000 wide in a window of 1200 hangs over by 800, so it may go 400 either way. At
        // 800 wide the overhang is -400: no reach when clamped, 200 otherwise.
        const float reach = (clamps ? std::max(overhang, 0.0f) : std::abs(overhang)) / 2;
        return Clamp(place, -reach, reach);
    };
    const Vector2 overhang = GetContentSize() * GetScale() - SystemManager::GetWindowSize();
    return {along(position.x, overhang.x, clampX), along(position.y, overhang.y, clampY)};
}

bool PanZoomView::UsesScreenSizeScaling() const {
    return canvasScaler && canvasScaler->IsRunning() &&
           canvasScaler->mode == CanvasScaler::Mode::WithScreenSize;
}

std::optional<Vector2> PanZoomView::ScreenToContentPoint(Vector2 screenPoint) const {
    return ScreenToLocal(*content, screenPoint);
}

Vector2 PanZoomView::GetPointerPosition() {
    const auto& mouse = Input::Now().mouse;
    return mouse ? mouse->position : Vector2();
}

}  // namespace mirelane
