#pragma once

#include <span>

#include "engine/interface/image.h"
#include "engine/interface/raycaster.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Beside an image: a pointer hits it only within the outlines of its sprite, and passes through elsewhere.
class SpriteShapeRaycastFilter final : public Component, public IHitFilter {
public:
    /// Never without an image, or for a sprite without outlines.
    bool IsRaycastLocationValid(Vector2 screenPoint);
    /// Whichever way round the corners go. A lower edge belongs to the polygon, an upper one doesn't.
    static bool IsPointInPolygon(std::span<const Vector2> corners, Vector2 point);
    static float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

    bool AcceptsHit(Vector2 screenPoint) override { return IsRaycastLocationValid(screenPoint); }

private:
    Ref<Image> image;
};

}  // namespace mirelane
