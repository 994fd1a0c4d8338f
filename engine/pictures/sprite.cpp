/*
 * Makes sprites and converts their pixel rectangles into parts of the texture.
 */
#include "engine/pictures/sprite.h"

namespace engine {

// Reads the texture's size, so the texture must not be null.
Sprite::Sprite(Ref<Texture> texture) : Sprite(texture, {0, 0, texture->Size().x, texture->Size().y}) {}

Sprite::Sprite(Ref<Texture> texture, Rect rect, Vector2 pivot, float pixelsPerUnit)
    : texture(texture), rect(rect), pivot(pivot), pixelsPerUnit(pixelsPerUnit) {}

Rect Sprite::TextureRect() const {
    if (!texture) return {0, 0, 1, 1};
    const Vector2 size = texture->Size();
    return {rect.x / size.x, rect.y / size.y, rect.width / size.x, rect.height / size.y};
}

}  // namespace engine
