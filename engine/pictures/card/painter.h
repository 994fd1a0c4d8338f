#pragma once

#include <optional>
#include <span>

#include "engine/pictures/card/pass.h"
#include "engine/pictures/card/stream.h"

namespace engine {

/// Hands passes to the graphics card, in as few calls as their looks allow.
class Painter {
public:
    Painter();
    Painter(const Painter&) = delete;
    ~Painter();

    /// Draws what of the pass lies in those regions of a framebuffer.
    void Paint(const Pass& pass, unsigned framebuffer, std::span<const Region> regions);

    /// Of all strokes so far, each with its whole bounds: a measure of the work.
    std::int64_t pixelsPainted = 0;

private:
    /// Leaves out what lies under the large covers among them.
    void PaintStrokes(const Pass& pass, std::span<const Pass::Stroke> strokes, const Region& region);
    /// The triangles of a stroke that reach into the region.
    void Gather(const Pass& pass, const Pass::Stroke& stroke, const Region& region);
    /// Draws those that were gathered.
    void PaintRun(const Pass::Look& look, const Region& region);

    unsigned vertexArray = 0;
    std::optional<Stream> vertexStream, indexStream;
    std::size_t firstVertex = 0;  // of the pass, in the stream
    std::vector<std::uint32_t> indices;
};

}  // namespace engine
