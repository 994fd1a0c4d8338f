#pragma once

#include "engine/pictures/material.h"

/// Drawing from texture to texture, outside of any camera. A null target is the screen.
namespace engine::Graphics {

/// The one active target; every operation below leaves it as it was.
Ref<RenderTexture> Target();
void SetTarget(Ref<RenderTexture> target);

/// Fills a whole target.
void Clear(const Ref<RenderTexture>& target, Color color);
/// Draws all of a texture over all of the target, with the material's values as they are now; without a
/// material the picture as it is, alpha included. A null source draws nothing.
void Blit(const Ref<Texture>& source, const Ref<RenderTexture>& target, const Ref<Material>& material = {});
/// Fills the target with the part of the texture that begins at `offset` and is `scale` large, both as parts
/// of the texture.
void Blit(const Ref<Texture>& source, const Ref<RenderTexture>& target, Vector2 scale, Vector2 offset);

/// Draws all of a texture in its own shape, as large as it fits into that part of the target.
void DrawInside(const Ref<Texture>& source, const Ref<RenderTexture>& target, const Rect& part);
/// The largest rectangle of that shape in the middle of a space.
Rect FitInside(const Rect& space, Vector2 shape);

/// Replaces pixels of the target, alpha included. What lies outside of either picture is left out.
void CopyRegion(const Ref<Texture>& source, Region region, const Ref<Texture>& target, int x, int y);

/// The colours of a target, without its alpha; black while no display is open.
Picture Read(const Ref<RenderTexture>& target);

}  // namespace engine::Graphics
