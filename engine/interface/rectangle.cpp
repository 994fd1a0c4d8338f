#include "engine/interface/rectangle.h"

#include "engine/app/screen.h"
#include "engine/base/errors.h"

namespace engine {

RectTransform& RectangleOf(const Component& component) {
    if (auto* rectangle = dynamic_cast<RectTransform*>(component.transform)) return *rectangle;
    throw StateError(component.ToText() + " needs an object with a rectangle");
}

Vector2 ScreenToCanvas(Vector2 screenPoint) { return screenPoint - Screen::Size() / 2; }
Vector2 CanvasToScreen(Vector2 point) { return point + Screen::Size() / 2; }

std::optional<Vector2> ScreenToLocal(const Transform& rectangle, Vector2 screenPoint) {
    // Looking straight along z, each point of the rectangle's plane lies at one combination of its two axes.
    // When these fall into one line, there is none.
    const Matrix4& world = rectangle.World();
    const Vector2 right{world.At(0, 0), world.At(1, 0)}, up{world.At(0, 1), world.At(1, 1)};
    const Vector2 way = ScreenToCanvas(screenPoint) - Vector2{world.At(0, 3), world.At(1, 3)};
    const float area = right.x * up.y - right.y * up.x;
    if (std::abs(area) < 1e-12f) return {};
    return Vector2{(way.x * up.y - way.y * up.x) / area, (right.x * way.y - right.y * way.x) / area};
}

}  // namespace engine
