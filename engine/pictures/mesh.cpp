/*
 * Builds triangle meshes out of quads; a rectangle is first turned into four corners, which go the
 * same way as corners given directly.
 */
#include "engine/pictures/mesh.h"

namespace engine {

void Mesh::AddQuad(const Rect& place, const Rect& uv, Color32 colour) {
    AddQuad({{{{place.x, place.y}, {uv.x, uv.y}, colour},
              {{place.x, place.YMax()}, {uv.x, uv.YMax()}, colour},
              {{place.XMax(), place.YMax()}, {uv.XMax(), uv.YMax()}, colour},
              {{place.XMax(), place.y}, {uv.XMax(), uv.y}, colour}}});
}

void Mesh::AddQuad(const std::array<Vertex, 4>& corners) {
    const auto first = static_cast<std::uint32_t>(vertices.size());
    vertices.insert(vertices.end(), corners.begin(), corners.end());
    // Two triangles share the diagonal between corners 0 and 2. Added to a mesh of 4 vertices,
    // they are 4, 5, 6 and 6, 7, 4.
    for (const std::uint32_t corner : {0, 1, 2, 2, 3, 0}) indices.push_back(first + corner);
}

void Mesh::Clear() {
    vertices.clear();
    indices.clear();
}

const Mesh& Mesh::UnitQuad() {
    static const Mesh quad = [] {
        Mesh mesh;
        mesh.AddQuad({-0.5f, -0.5f, 1, 1});
        return mesh;
    }();
    return quad;
}

}  // namespace engine
