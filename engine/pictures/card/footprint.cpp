/*
 * Works out which pixels a mesh may touch, which it surely fills, and how its texture lies over
 * them, all without drawing. Corners are projected to pixels, and every doubt is settled to the
 * careful side: Touched grows up to the whole viewport, while Filled and PlaceOf shrink to
 * nothing. Card::Draw builds its Reach from these answers, so one that is too bold would leave
 * wrong pixels on the screen.
 */
#include "engine/pictures/card/footprint.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

// The whole pixels between two corners, once both are moved outwards by `margin`.
Region Between(Vector2 low, Vector2 high, float margin) {
    const Vector2 size = high - low;
    return Region::Nearest({low.x - margin, low.y - margin, size.x + 2 * margin, size.y + 2 * margin});
}

Vector2 Lowest(Vector2 a, Vector2 b) { return {std::min(a.x, b.x), std::min(a.y, b.y)}; }
Vector2 Highest(Vector2 a, Vector2 b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }

// Neighbouring texels are mixed, so a region's edge is blurred by half a texel to either side.
Region PixelsOf(const TexturePlace& place, const Region& texels, float outwards) {
    const Rect rect = texels.ToRect();
    // A mirrored texture has a negative step, which swaps the corners; that is why they are sorted
    // afterwards.
    const Vector2 a = place.origin + Vector2{rect.x - outwards, rect.y - outwards} * place.step,
                  b = place.origin + Vector2{rect.XMax() + outwards, rect.YMax() + outwards} * place.step;
    return Between(Lowest(a, b), Highest(a, b), 0);
}

}  // namespace

Region TexturePlace::Inside(const Region& texels) const {
    // One texel is taken off each side, so at least 3 are needed. Texels 10 to 20 shrink to 11 to
    // 19; with origin 0 and step 4 these are pixels 44 to 76.
    return texels.width > 2 && texels.height > 2 ? PixelsOf(*this, texels, -1) : Region{};
}

Region TexturePlace::Around(const Region& texels) const { return PixelsOf(*this, texels, 1); }

Vector2 Footprint::PixelOf(Vector3 point) const {
    const Rect port = viewport.ToRect();
    // In a port 200 wide that starts at 0, a projected x of 0.5 lands at 100 + 0.5 * 200 / 2 =
    // 150.
    return port.Centre() + toViewport.Project(point).XY() * port.Size() / 2;
}

bool Footprint::IsInFront(Vector3 p) const {
    const auto row = [&](int r) {
        return toViewport.At(r, 0) * p.x + toViewport.At(r, 1) * p.y + toViewport.At(r, 2) * p.z +
               toViewport.At(r, 3);
    };
    // Strictly between the near and far planes, which also means a positive divisor for the
    // projection.
    return std::abs(row(2)) < row(3);
}

Region Footprint::Touched() const {
    Vector2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (const Vertex& vertex : mesh.vertices) {
        // Such a corner has no dependable pixel, so the whole viewport counts as touched.
        if (!IsInFront(vertex.position)) return viewport;
        const Vector2 pixel = PixelOf(vertex.position);
        low = Lowest(low, pixel);
        high = Highest(high, pixel);
    }
    return Between(low, high, 0.1f);
}

Region Footprint::Filled() const {
    if (mesh.vertices.size() != 4 || mesh.indices != Mesh::UnitQuad().indices) return {};
    std::array<Vector2, 4> at;
    for (std::size_t i = 0; i < at.size(); ++i) {
        if (!IsInFront(mesh.vertices[i].position)) return {};
        at[i] = PixelOf(mesh.vertices[i].position);
    }
    // Sides 0-1 and 2-3 have to be vertical, 1-2 and 3-0 horizontal. The largest deviation, in
    // pixels, decides.
    const float slant = std::max({std::abs(at[0].x - at[1].x), std::abs(at[1].y - at[2].y),
                                  std::abs(at[2].x - at[3].x), std::abs(at[3].y - at[0].y)});
    // The margin is negative here, so a pixel whose centre lies right on the edge isn't promised.
    return slant < 0.01f ? Between(Lowest(at[0], at[2]), Highest(at[0], at[2]), -0.1f) : Region{};
}

std::optional<TexturePlace> Footprint::PlaceOf(Vector2 textureSize) const {
    if (Filled().Area() == 0) return {};
    const Vertex &first = mesh.vertices[0], &across = mesh.vertices[2];
    const Vector2 texels = (across.uv - first.uv) * textureSize;
    // The other two corners must share their coordinates with these, or the texture is turned or
    // skewed.
    if (mesh.vertices[1].uv != Vector2{first.uv.x, across.uv.y} ||
        mesh.vertices[3].uv != Vector2{across.uv.x, first.uv.y} || texels.x == 0 || texels.y == 0)
        return {};
    // Beyond its edges a texture repeats their colours.
    if (Lowest(Lowest(first.uv, across.uv), {}) != Vector2{} ||
        Highest(Highest(first.uv, across.uv), {1, 1}) != Vector2{1, 1})
        return {};
    const Vector2 corner = PixelOf(first.position), pixels = PixelOf(across.position) - corner;
    // With 64 texels over 128 pixels the step is 2. Mirrored, from 1 to 0, it is -2, and the
    // origin lies 128 pixels beyond the corner.
    const Vector2 step{pixels.x / texels.x, pixels.y / texels.y};
    return TexturePlace{corner - first.uv * textureSize * step, step};
}

bool Footprint::Shrinks(Vector2 textureSize) const {
    const Vertex *a = &mesh.vertices[mesh.indices[0]], *corner = &mesh.vertices[mesh.indices[1]],
                 *b = &mesh.vertices[mesh.indices[2]];
    // Both edges at the corner must shrink. Lengths are compared squared, hence the 4: 256 texels
    // on 100 pixels pass, on 128 they don't.
    return std::ranges::all_of(std::array{a, b}, [&](const Vertex* end) {
        const Vector2 texels = (end->uv - corner->uv) * textureSize;
        const Vector2 pixels = PixelOf(end->position) - PixelOf(corner->position);
        const float length = Dot(pixels, pixels);
        return length > 0 && Dot(texels, texels) > 4 * length;
    });
}

}  // namespace engine
