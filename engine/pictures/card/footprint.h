#pragma once

#include <optional>

#include "engine/pictures/mesh.h"
#include "engine/pictures/picture.h"

namespace engine {

/// How a texture lies over the pixels of a target: upright, perhaps scaled or mirrored.
struct TexturePlace {
    Vector2 origin, step;  // in pixels: of its lower left corner, and from one texel to the next

    /// The pixels that show nothing but those texels, and those that show anything of them.
    Region Inside(const Region& texels) const;
    Region Around(const Region& texels) const;
};

/// Where a mesh falls among the pixels of a target.
class Footprint {
public:
    /// `toViewport` leads from the mesh to the viewport, whose edges lie at -1 and 1.
    Footprint(const Mesh& mesh, const Matrix4& toViewport, const Region& viewport)
        : mesh(mesh), toViewport(toViewport), viewport(viewport) {}

    Vector2 PixelOf(Vector3 point) const;
    /// No pixel outside of it is drawn.
    Region Touched() const;
    /// Every pixel inside of it is drawn. Empty unless the mesh is one upright rectangle.
    Region Filled() const;
    /// None unless the mesh is one upright rectangle, and the texture upright in it.
    std::optional<TexturePlace> PlaceOf(Vector2 textureSize) const;
    /// Whether it shows a texture at less than half its size, to judge by its first corner.
    bool Shrinks(Vector2 textureSize) const;

private:
    bool IsInFront(Vector3 point) const;

    const Mesh& mesh;
    Matrix4 toViewport;
    Region viewport;
};

}  // namespace engine
