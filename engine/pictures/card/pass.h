#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/pictures/card/footprint.h"
#include "engine/pictures/card/program.h"
#include "engine/pictures/material.h"
#include "engine/pictures/mesh.h"

namespace engine {

struct CardPicture;

/// What is to be drawn into one picture, written down before the graphics card hears of it. So what would be
/// covered can be left out, and what would come out as it did the last time.
struct Pass {
    /// What neighbouring meshes must have in common to be drawn together.
    struct Look {
        Program* program = nullptr;  // none: the viewport is filled with `colour`
        Color colour;
        Matrix4 camera;
        Region viewport, clip;
        bool solid = false;  // nothing shines through
        std::array<CardPicture*, textureValues.size()> textures{};
        Material::AllNumbers numbers{};

        bool operator==(const Look&) const = default;
    };
    /// What a mesh does to the pixels of the picture.
    struct Reach {
        Region touched;  // no pixel outside of it changes
        Region covered;  // no pixel inside of it stays
        /// Known where each pixel shows the main texture as it lies there.
        std::optional<TexturePlace> texturePlace = {};
    };
    /// One mesh. Its indices count from its own first vertex.
    struct Stroke : Reach {
        std::size_t look = 0;
        std::size_t firstVertex = 0, vertexCount = 0, firstIndex = 0, indexCount = 0;
        /// Where each quad of a swarm of sparks or of a few letters draws, once that is known and much less
        /// than all that the stroke spans.
        std::vector<Region> pieces = {};
        /// What the textures showed when the pass was painted.
        std::array<std::uint64_t, textureValues.size()> contents{};
    };

    static constexpr std::size_t indicesOfQuad = 6;

    std::vector<Look> looks;
    std::vector<Stroke> strokes;
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;

    void Add(const Look& look, const Mesh& mesh, const Matrix4& world, const Reach& reach);
    void Clear();

    bool Shows(const CardPicture& texture) const;
    /// Leaves out the strokes that a later one covers.
    void DropCovered();
    /// Where it comes out otherwise than another one: regions that don't overlap. Both must begin by
    /// covering their whole picture.
    std::vector<Region> Differences(Pass& other);

private:
    /// The same but for what its main texture shows.
    bool IsTwin(const Stroke& mine, const Pass& other, const Stroke& its) const;
    void FindPieces(Stroke& stroke) const;
    /// Where a stroke comes out otherwise than it did with that content of its main texture.
    std::vector<Region> ChangesSince(std::uint64_t content, const Stroke& stroke) const;
};

}  // namespace engine
