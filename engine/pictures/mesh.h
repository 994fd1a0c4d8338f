#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/ref.h"

namespace engine {

class Material;
class Texture;

struct Vertex {
    Vector3 position;
    Vector2 uv;
    Color32 colour;
};

/// Triangles, seen from both sides.
struct Mesh {
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;  // three for each triangle

    void AddQuad(const Rect& place, const Rect& uv = {0, 0, 1, 1}, Color32 colour = {});
    /// Corners in the order bottom left, top left, top right, bottom right.
    void AddQuad(const std::array<Vertex, 4>& corners);
    void Clear();

    /// 1 x 1 about its middle, with the whole texture.
    static const Mesh& UnitQuad();
};

/// Draws over what is there, for the camera that is drawing just now; at other times it does nothing. The
/// mesh is taken in at once. Without a material it is the `interface` shader; without a texture it is the
/// material's own, or plain white. `clip` is a rectangle in the scene's plane at z = 0 and holds for a camera
/// that is not turned. Neighbours that look alike go to the graphics card together.
void Draw(const Mesh& mesh, const Matrix4& world, const Ref<Material>& material = {},
          const Ref<Texture>& mainTexture = {}, const std::optional<Rect>& clip = {});

}  // namespace engine
