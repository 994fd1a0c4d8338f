/*
 * Records meshes as strokes, drops those that later ones cover, and compares two recordings to
 * find the regions where their pictures differ. Strokes refer to looks, vertices and indices by
 * position, so those lists may only grow until Clear empties them all together; DropCovered takes
 * out strokes and leaves the lists alone. Differences walks the strokes of both passes in step,
 * pairs twins, and gathers the places of whatever has none through Include, which keeps the
 * regions apart.
 */
#include "engine/pictures/card/pass.h"

#include <algorithm>
#include <cstring>

#include "engine/pictures/card/card_picture.h"

namespace engine {
namespace {

// Each region costs a walk through all strokes.
constexpr std::size_t mostRegions = 256;

// A joined region can reach into further ones, so it is taken out, grown and tested again until it
// meets none; each such round removes one region, so this ends. A full list joins the newcomer
// with the region that grows least instead of getting longer.
void Include(std::vector<Region>& regions, Region added) {
    const auto waste = [&](const Region& region) { return region.With(added).Area() - region.Area(); };
    while (true) {
        auto joined = std::ranges::find_if(regions, [&](const Region& r) { return r.Overlaps(added); });
        if (joined == regions.end() && regions.size() == mostRegions)
            joined = std::ranges::min_element(regions, {}, waste);
        if (joined == regions.end()) return regions.push_back(added);
        added = added.With(*joined);
        regions.erase(joined);
    }
}

template <class T>
bool SameBytes(const std::vector<T>& a, std::size_t fromA, const std::vector<T>& b, std::size_t fromB,
               std::size_t count) {
    // Without the first test, an empty range at the end of a vector would index past it.
    return count == 0 || std::memcmp(&a[fromA], &b[fromB], count * sizeof(T)) == 0;
}

}  // namespace

void Pass::Add(const Look& look, const Mesh& mesh, const Matrix4& world, const Reach& reach) {
    if (looks.empty() || looks.back() != look) looks.push_back(look);
    strokes.push_back({reach, looks.size() - 1, vertices.size(), mesh.vertices.size(), indices.size(),
                       mesh.indices.size()});
    for (const Vertex& vertex : mesh.vertices)
        vertices.push_back({world.Point(vertex.position), vertex.uv, vertex.colour});
    // They aren't shifted by the first vertex, so a mesh compares equal in IsTwin wherever it
    // stands in its pass.
    indices.insert(indices.end(), mesh.indices.begin(), mesh.indices.end());
}

void Pass::Clear() {
    looks.clear();
    strokes.clear();
    vertices.clear();
    indices.clear();
}

bool Pass::Shows(const CardPicture& texture) const {
    return std::ranges::any_of(looks,
                               [&](const Look& look) { return std::ranges::count(look.textures, &texture); });
}

void Pass::DropCovered() {
    Region largest;
    // From the last stroke to the first, so that only later covers count. One cover is remembered,
    // the largest: two that hide a stroke only together leave it in.
    for (auto stroke = strokes.rbegin(); stroke != strokes.rend(); ++stroke) {
        if (largest.Contains(stroke->touched))
            stroke->touched = {};
        else if (stroke->covered.Area() > largest.Area())
            largest = stroke->covered;
    }
    std::erase_if(strokes, [](const Stroke& stroke) { return stroke.touched.Area() == 0; });
}

bool Pass::IsTwin(const Stroke& mine, const Pass& other, const Stroke& its) const {
    // The counts come before the bytes, which are compared over the length of mine. Contents begin
    // at 1 because ChangesSince deals with the main texture.
    return mine.touched == its.touched && mine.vertexCount == its.vertexCount &&
           mine.indexCount == its.indexCount && looks[mine.look] == other.looks[its.look] &&
           std::equal(mine.contents.begin() + 1, mine.contents.end(), its.contents.begin() + 1) &&
           SameBytes(vertices, mine.firstVertex, other.vertices, its.firstVertex, mine.vertexCount) &&
           SameBytes(indices, mine.firstIndex, other.indices, its.firstIndex, mine.indexCount);
}

void Pass::FindPieces(Stroke& stroke) const {
    constexpr std::size_t mostQuads = 1024;
    const std::size_t count = stroke.indexCount / indicesOfQuad;
    if (!stroke.pieces.empty() || count < 2 || count > mostQuads || stroke.indexCount % indicesOfQuad != 0)
        return;
    const Look& look = looks[stroke.look];
    const float* offset = &look.numbers[Material::Place(MaterialValue::Offset)];
    Mesh quad;
    const Footprint footprint(quad, look.camera, look.viewport);
    std::vector<Region> pieces;
    std::int64_t area = 0;
    for (std::size_t i = 0; i < count; ++i) {
        quad.vertices.clear();
        for (const std::uint32_t index :
             std::span(indices).subspan(stroke.firstIndex + i * indicesOfQuad, indicesOfQuad))
            quad.vertices.emplace_back(vertices[stroke.firstVertex + index]).position +=
                Vector3{offset[0], offset[1], offset[2]};
        area += pieces.emplace_back(footprint.Touched().Within(stroke.touched)).Area();
    }
    // Overlaps count twice in the sum. Of a stroke that spans 300 by 100 pixels, 40 quads of 10 by
    // 10 are kept, since 4000 is less than 10000.
    if (area < stroke.touched.Area() / 3) stroke.pieces = std::move(pieces);
}

std::vector<Region> Pass::ChangesSince(std::uint64_t content, const Stroke& stroke) const {
    if (stroke.contents[0] == content) return {};
    const auto& change = looks[stroke.look].textures[0]->lastChange;
    // Only one step of change is known: when it leads from 8 to 9, a stroke that was painted at 7
    // is painted again as a whole.
    if (!stroke.texturePlace || change.from != content) return {stroke.touched};
    std::vector<Region> regions;
    for (const Region& texels : change.regions)
        if (const Region pixels = stroke.texturePlace->Around(texels).Within(stroke.touched);
            pixels.Area() > 0)
            regions.push_back(pixels);
    return regions;
}

std::vector<Region> Pass::Differences(Pass& other) {
    // A pixel stays as it is when it only meets strokes that both have, in the same order. So each stroke
    // looks for its twin among the next few of the other's, and whatever finds none marks its place.
    constexpr std::ptrdiff_t lookAhead = 64;
    std::vector<Region> regions;
    const auto include = [&](std::span<const Region> added) {
        for (const Region& region : added)
            if (region.Area() > 0) Include(regions, region);
    };
    const auto includeAll = [&](const Pass& pass, Stroke& stroke) {
        pass.FindPieces(stroke);
        include(stroke.pieces.empty() ? std::span(&stroke.touched, 1) : std::span(stroke.pieces));
    };
    auto next = other.strokes.begin();
    for (Stroke& mine : strokes) {
        const auto end = next + std::min(lookAhead, other.strokes.end() - next);
        const auto twin =
            std::find_if(next, end, [&](const Stroke& its) { return IsTwin(mine, other, its); });
        if (twin == end) {
            includeAll(*this, mine);
            continue;
        }
        // With strokes A C here and A B C there, C finds its twin behind B, so the place of B is
        // marked as gone. A twin beyond the limit costs more painting, not a wrong picture.
        for (; next != twin; ++next) includeAll(other, *next);
        include(ChangesSince(twin->contents[0], mine));
        ++next;
    }
    for (; next != other.strokes.end(); ++next) includeAll(other, *next);
    return regions;
}

}  // namespace engine
