#pragma once

#include "engine/pictures/texture.h"

namespace engine {

/// A rectangle of a texture. The texture outlives it.
class Sprite final : public Asset {
public:
    /// All of the texture.
    explicit Sprite(Ref<Texture> texture);
    Sprite(Ref<Texture> texture, Rect rect, Vector2 pivot = {0.5f, 0.5f}, float pixelsPerUnit = 100);

    Ref<Texture> texture;
    Rect rect;      // in pixels, from the texture's lower left corner
    Vector2 pivot;  // as parts of the rectangle
    float pixelsPerUnit;
    std::vector<std::vector<Vector2>> outlines;  // closed shapes, in units from the sprite's centre

    /// The rectangle as parts of the texture.
    Rect TextureRect() const;
};

}  // namespace engine
