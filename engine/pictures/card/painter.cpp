/*
 * Paints the strokes of a pass into a framebuffer, region by region, with as few pixels and calls
 * as it can. Paint uploads the vertices once; PaintStrokes then splits each region around large
 * covering strokes and joins neighbours of the same Look into runs. Gather collects the indices of
 * a run in a shared list, which PaintRun draws and empties. The pictures used as textures must be
 * finished before, as nothing here checks them.
 */
#include "engine/pictures/card/painter.h"

#include <algorithm>

#include <epoxy/gl.h>

#include "engine/pictures/card/card_picture.h"

namespace engine {

Painter::Painter() {
    glGenVertexArrays(1, &vertexArray);
    // Bound before the rest, because the vertex array records the attributes and the index buffer
    // set below.
    glBindVertexArray(vertexArray);
    vertexStream.emplace(GL_ARRAY_BUFFER);
    indexStream.emplace(GL_ELEMENT_ARRAY_BUFFER);
    const auto attribute = [](GLuint place, GLint count, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(place);
        // Bytes are normalised, so a colour channel of 255 reaches the shader as 1.
        glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, offsetof(Vertex, position));
    attribute(1, 2, GL_FLOAT, offsetof(Vertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, colour));

    // A shader gives what it adds to the picture, and how much of the picture stays below.
    glBlendFunc(GL_ONE, GL_SRC1_COLOR);
    // Dithering may vary a colour with its position, whereas equal strokes have to give equal
    // pixels.
    glDisable(GL_DITHER);
}

Painter::~Painter() { glDeleteVertexArrays(1, &vertexArray); }

void Painter::Paint(const Pass& pass, unsigned framebuffer, std::span<const Region> regions) {
    // A count of vertices, not bytes, as it is later the base vertex of each draw call.
    firstVertex = pass.vertices.empty()
                      ? 0
                      : vertexStream->Append(std::as_bytes(std::span(pass.vertices))) / sizeof(Vertex);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glEnable(GL_SCISSOR_TEST);
    for (const Region& region : regions) PaintStrokes(pass, pass.strokes, region);
    // Blits and clears obey the scissor too, so left on it would cut those made elsewhere.
    glDisable(GL_SCISSOR_TEST);
}

void Painter::PaintStrokes(const Pass& pass, std::span<const Pass::Stroke> strokes, const Region& region) {
    const auto hole = [&](const Pass::Stroke& stroke) { return stroke.covered.Within(region); };
    // Searched from the top, as the highest cover hides the most strokes.
    const auto cover = std::find_if(strokes.rbegin(), strokes.rend(), [&](const Pass::Stroke& stroke) {
        // Going around a smaller one costs more calls than it spares pixels.
        const std::int64_t worthwhile = pass.looks[stroke.look].viewport.Area() / 50 + 1;
        // For a viewport of 1280 by 720 a hole needs 921600 / 50 + 1 = 18433 pixels, or the whole
        // region if that is smaller.
        return hole(stroke).Area() >= std::min(worthwhile, region.Area());
    });
    if (cover != strokes.rend()) {
        // The cover's own index: for the third of five strokes, 3 - 1 = 2 lie below it. They are
        // painted only around the hole, the others over the whole region.
        const auto below = static_cast<std::size_t>(strokes.rend() - cover) - 1;
        for (const Region& rest : region.Around(hole(*cover)))
            if (rest.Area() > 0) PaintStrokes(pass, strokes.first(below), rest);
        strokes = strokes.subspan(below);
    }

    const Pass::Look* run = nullptr;
    for (const Pass::Stroke& stroke : strokes) {
        if (!stroke.touched.Overlaps(region)) continue;
        const Pass::Look* look = &pass.looks[stroke.look];
        // Only neighbours are joined, so the strokes keep their order, which blending depends on.
        if (run && run != look) PaintRun(*run, region);
        run = look;
        Gather(pass, stroke, region);
        pixelsPainted += stroke.touched.Within(region).Area();
    }
    if (run) PaintRun(*run, region);
}

void Painter::Gather(const Pass& pass, const Pass::Stroke& stroke, const Region& region) {
    const auto add = [&](std::size_t first, std::size_t count) {
        // Indices count from the stroke's own first vertex: index 2 of a stroke that starts at 8
        // becomes 10. Where the pass lies in the stream is added when drawing.
        for (const std::uint32_t index : std::span(pass.indices).subspan(first, count))
            indices.push_back(static_cast<std::uint32_t>(stroke.firstVertex) + index);
    };
    if (stroke.pieces.empty()) return add(stroke.firstIndex, stroke.indexCount);
    // Each piece stands for one quad, so those outside the region can be skipped.
    for (std::size_t i = 0; i < stroke.pieces.size(); ++i)
        if (stroke.pieces[i].Overlaps(region))
            add(stroke.firstIndex + i * Pass::indicesOfQuad, Pass::indicesOfQuad);
}

void Painter::PaintRun(const Pass::Look& look, const Region& region) {
    const Region open = look.clip.Within(region);
    // A clear ignores the viewport, so the scissor alone keeps it inside clip and region.
    glScissor(open.x, open.y, open.width, open.height);
    if (!look.program) {
        const Color& c = look.colour;
        // Multiplied by alpha like all stored colours: (1, 0.5, 0) at alpha 0.5 is cleared to
        // (0.5, 0.25, 0).
        glClearColor(c.r * c.a, c.g * c.a, c.b * c.a, c.a);
        return glClear(GL_COLOR_BUFFER_BIT);
    }
    if (indices.empty()) return;  // the region lies between the pieces
    // The full viewport even for a small region, so that the mesh falls on the same pixels
    // whichever part is repainted.
    glViewport(look.viewport.x, look.viewport.y, look.viewport.width, look.viewport.height);
    (look.solid ? glDisable : glEnable)(GL_BLEND);
    look.program->Use(look.numbers, look.camera);
    for (std::size_t unit = 0; unit < look.textures.size(); ++unit) {
        glActiveTexture(static_cast<GLenum>(GL_TEXTURE0 + unit));
        glBindTexture(GL_TEXTURE_2D, look.textures[unit]->texture);
    }
    const std::size_t firstIndex = indexStream->Append(std::as_bytes(std::span(indices)));
    // The first index is an offset in bytes, while the base vertex is a count.
    glDrawElementsBaseVertex(GL_TRIANGLES, static_cast<GLsizei>(indices.size()), GL_UNSIGNED_INT,
                             reinterpret_cast<const void*>(firstIndex), static_cast<GLint>(firstVertex));
    indices.clear();
}

}  // namespace engine
