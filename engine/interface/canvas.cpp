/*
 * Sets up canvases and masks and enters them in the display list while they are switched on; the
 * list does the drawing. A canvas also takes the size of the screen and gives the cameras the
 * list's Draw to call.
 */
#include "engine/interface/canvas.h"

#include "engine/app/screen.h"
#include "engine/base/errors.h"
#include "engine/interface/display_list.h"
#include "engine/prefab/description.h"

namespace engine {
namespace {

const Registered<Canvas> registeredCanvas;
const Registered<CanvasScaler> registeredCanvasScaler;
const Registered<RectMask> registeredRectMask;

}  // namespace

void Canvas::OnEnable() {
    RectTransform& rectangle = RectangleOf(*this);
    rectangle.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rectangle.SetPivot({0.5f, 0.5f});
    rectangle.SetSizeDelta(Screen::Size());
    DisplayList::Join(*this);
    Camera::drawCanvases = DisplayList::Draw;
}

void Canvas::Start() {
    if (mode == Mode::Camera && !camera) throw StateError(ToText() + " has no camera to draw it");
}

void Canvas::OnDisable() { DisplayList::Leave(*this); }

// The padding is taken off in the rectangle's own space, before the way to the world: from -50 to
// 50 with 10 on the left, the low side is -40.
Rect RectMask::Area() const {
    const Rect rect = RectangleOf(*this).GetRect();
    const Vector3 low = transform->ToWorld({rect.x + padding.left, rect.y + padding.bottom});
    const Vector3 high = transform->ToWorld({rect.XMax() - padding.right, rect.YMax() - padding.top});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void RectMask::OnEnable() {
    RectangleOf(*this);
    DisplayList::Join(*this);
}
void RectMask::OnDisable() { DisplayList::Leave(*this); }

}  // namespace engine
