#pragma once

#include <optional>

#include "engine/scene/transform.h"

namespace engine {

/// Room along the four sides of a rectangle.
struct Margins {
    float left = 0, right = 0, top = 0, bottom = 0;

    constexpr bool operator==(const Margins&) const = default;

    static void Describe(auto& v) {
        v.Field("left", &Margins::left);
        v.Field("right", &Margins::right);
        v.Field("top", &Margins::top);
        v.Field("bottom", &Margins::bottom);
    }
};

/// The rectangle of a component's object. A StateError when it has none.
RectTransform& RectangleOf(const Component& component);

/// Points of the screen count from its lower left corner, those of a canvas from the middle.
Vector2 ScreenToCanvas(Vector2 screenPoint);
Vector2 CanvasToScreen(Vector2 point);
/// A point of the screen in the space of a rectangle, around its pivot. None for a rectangle that is seen
/// from the side or has shrunk to nothing.
std::optional<Vector2> ScreenToLocal(const Transform& rectangle, Vector2 screenPoint);

}  // namespace engine
