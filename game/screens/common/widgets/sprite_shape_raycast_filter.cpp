/*
 * Decides whether a screen point hits the visible shape of a sprite. The point is taken from the
 * screen into the rectangle, then into the units of the sprite's outlines, and tested against each
 * outline until one contains it.
 */
#include "game/screens/common/widgets/sprite_shape_raycast_filter.h"

#include <algorithm>
#include <utility>

#include "engine/interface/rectangle.h"
#include "game/foundation/prelude.h"

namespace mirelane {

static const Registered<SpriteShapeRaycastFilter> registeredSpriteShapeRaycastFilter;

bool SpriteShapeRaycastFilter::IsRaycastLocationValid(Vector2 screenPoint) {
    // Looked up at the first test and kept.
    if (!image) image = GetComponent<Image>();
    const auto local = ScreenToLocal(*transform, screenPoint);
    if (!image || !local) return false;

    const Rect rect = RectangleOf(*this).GetRect();
    const Sprite& sprite = *image->sprite;
    // Measured from the middle of the sprite: a quarter of the way across a sprite 200 pixels
    // wide, at 100 pixels per unit, x is (0.25 - 0.5) * 200 / 100 = -0.5.
    const Vector2 point{
        ((local->x - rect.x) / rect.width - 0.5f) * sprite.rect.width / sprite.pixelsPerUnit,
        ((local->y - rect.y) / rect.height - 0.5f) * sprite.rect.height / sprite.pixelsPerUnit};
    return std::ranges::any_of(sprite.outlines,
                               [&](const auto& shape) { return IsPointInPolygon(shape, point); });
}

/// Counts the edges that a line from the point to the right crosses.
bool SpriteShapeRaycastFilter::IsPointInPolygon(std::span<const Vector2> corners, Vector2 point) {
    bool inside = false;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        Vector2 lower = corners[i] - point, upper = corners[(i + 1) % corners.size()] - point;
        if (lower.y > upper.y) std::swap(lower, upper);
        // Leaving out the upper end makes a corner shared by two rising edges count once, and
        // level edges not at all. After the swap, a positive cross product means that the edge
        // passes to the right of the point.
        if (lower.y <= 0 && upper.y > 0 && Cross(lower, upper) > 0) inside = !inside;
    }
    return inside;
}

}  // namespace mirelane
