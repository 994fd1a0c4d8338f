/*
 * Records strokes for pictures on the graphics card and paints them as late as it can. Draw and
 * Clear turn a call into a Look and a Reach, and Add appends these to the waiting pass of the
 * current view's target, so both belong inside a Through. Finish empties such a pass, textures
 * first, and repaints only where it differs from the pass painted before. Add, CopyScaled and
 * Forget first call FinishAllThatShow, so that strokes waiting elsewhere still get the old pixels.
 * The list of unfinished pictures ties these steps together.
 */
#include "engine/pictures/card/card.h"

#include <algorithm>

#include <epoxy/gl.h>

#include "engine/app/screen.h"
#include "engine/pictures/card/footprint.h"
#include "engine/pictures/material.h"

namespace engine {
namespace {

unsigned sessions = 0;

// A picture that is only ever added to, and never looked at, doesn't gather more than this.
constexpr std::size_t mostStrokes = 1 << 13;

void BlitFramebuffer(unsigned source, const Region& from, unsigned target, const Region& to) {
    // Equal sizes are copied pixel for pixel; only a change of size mixes neighbours.
    const bool sameSize = from.width == to.width && from.height == to.height;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
    glBlitFramebuffer(from.x, from.y, from.XMax(), from.YMax(), to.x, to.y, to.XMax(), to.YMax(),
                      GL_COLOR_BUFFER_BIT, sameSize ? GL_NEAREST : GL_LINEAR);
}

bool AllHaveAlpha(const Mesh& mesh, std::uint8_t alpha) {
    return std::ranges::all_of(mesh.vertices, [&](const Vertex& vertex) { return vertex.colour.a == alpha; });
}

}  // namespace

Card* Card::card = nullptr;

Card::Card(std::unique_ptr<Context> newContext) : session(++sessions), context(std::move(newContext)) {
    // Set before the first picture is made, as the constructor of CardPicture asks Card::Get() for
    // its session.
    card = this;
    // Fills each texture unit for which a material has nothing, so Draw never leaves a null
    // picture in a Look.
    white = std::make_unique<CardPicture>(1, 1);
    white->Write(0, 1, std::array{Color32{}});
}

Card::~Card() {
    // With the list empty, the pictures deleted next paint nothing more. They go while the card is
    // still set, because their destructor frees the texture only if IsCurrent holds.
    unfinished.clear();
    white.reset();
    finished.reset();
    card = nullptr;
}

// Pictures.

CardPicture& Card::PictureOf(Texture& texture) {
    std::unique_ptr<CardPicture>& picture = texture.onCard;
    if (!texture.HasPixels()) return KeepTarget(picture, texture.Size());
    if (!picture || !picture->IsCurrent()) {
        picture = std::make_unique<CardPicture>(texture.Width(), texture.Height());
        picture->Write(0, texture.Height(), texture.Pixels());
        texture.DropUnpackedPixels();
    } else if (texture.changedFrom != texture.changedTo) {
        // Only the changed rows are sent: from 10 to 14 in a texture 64 wide, that is 4 rows, or
        // 256 pixels after skipping 640.
        const int count = texture.changedTo - texture.changedFrom;
        const auto width = static_cast<std::size_t>(texture.Width());
        picture->Write(texture.changedFrom, count,
                       texture.Pixels().subspan(texture.changedFrom * width, count * width));
        // The smaller copies still show the old rows, so they are switched off until Draw asks for
        // them again.
        if (picture->HasSmallerCopies()) picture->UseSmallerCopies(false);
    }
    texture.changedFrom = texture.changedTo = 0;
    return *picture;
}

CardPicture& Card::PictureOf(const Ref<RenderTexture>& target) {
    return target ? PictureOf(*target) : KeepTarget(finished, Screen::Size());
}

CardPicture& Card::KeepTarget(std::unique_ptr<CardPicture>& picture, Vector2 size) {
    // If the screen counts 320 by 180 and is shown at 1280 by 720, a target of 320 by 180 gets
    // 1280 by 720 real pixels but keeps its counted size.
    const Vector2 real = size == Screen::Size() ? shownSize.value_or(size) : size;
    const bool isThere = picture && picture->IsCurrent();
    if (isThere && picture->size == size && picture->Whole().ToRect().Size() == real) return *picture;

    auto made = std::make_unique<CardPicture>(ToInt(real.x), ToInt(real.y));
    made->size = size;
    if (isThere) {
        CopyScaled(*picture, picture->Whole(), *made, made->Whole());
    } else {
        // New texture memory holds nothing defined, so a clear of the whole picture is its first
        // stroke.
        Through({made.get(), {0, 0, size.x, size.y}, {}}, [&] { Clear(Color::Clear()); });
    }
    // Deletes the old picture, whose destructor finishes whatever waits to show it. What it showed
    // must have been copied by now.
    picture = std::move(made);
    return *picture;
}

Program& Card::ProgramOf(const Material& material) {
    unsigned keywords = material.Keywords();
    if (material.GetTexture(MaterialValue::SecondTexture)) keywords |= Program::withSecondTexture;
    std::unique_ptr<Program>& program = programs[material.shader->Number()][keywords];
    if (!program) program = std::make_unique<Program>(*material.shader, keywords);
    return *program;
}

// Writing down.

void Card::Clear(Color color) {
    // A stroke without a program is a clear. It replaces pixels rather than mixing with them, so
    // it covers its port even when the colour is transparent.
    const Region port = view->target->RealPixels(view->viewport);
    Add({.colour = color, .camera = {}, .viewport = port, .clip = port}, {}, {}, {port, port}, color.a >= 1);
}

void Card::Draw(const Mesh& mesh, const Matrix4& world, const Material& material, Texture* mainTexture,
                const std::optional<Rect>& clip) {
    if (!view || !material.shader || mesh.indices.empty()) return;
    const Shader& shader = *material.shader;
    const float alpha = material.GetColor(MaterialValue::Colour).a;
    // Without any alpha a mesh leaves no trace, unless the shader replaces what is below.
    if (!shader.replaces && (alpha == 0 || AllHaveAlpha(mesh, 0))) return;

    const Region port = view->target->RealPixels(view->viewport);
    Pass::Look look{.colour = {}, .camera = view->camera, .viewport = port, .clip = port};
    if (clip) {
        // The clip is measured in the scene, so it goes through the camera alone, without the
        // mesh's world matrix.
        const Footprint plane(mesh, view->camera, port);
        const Vector2 from = plane.PixelOf(Vector2{clip->x, clip->y}),
                      to = plane.PixelOf(Vector2{clip->XMax(), clip->YMax()});
        look.clip = Region::Nearest({from.x, from.y, to.x - from.x, to.y - from.y}).Within(port);
    }
    Matrix4 placed = world;
    const Vector4 offset = material.GetVector(MaterialValue::Offset);
    // Moves only the footprint; Add is handed the world matrix without the offset.
    placed.At(0, 3) += offset.x, placed.At(1, 3) += offset.y, placed.At(2, 3) += offset.z;
    const Footprint footprint(mesh, view->camera * placed, port);
    const Region touched = footprint.Touched().Within(look.clip);
    if (touched.Area() == 0) return;

    look.program = &ProgramOf(material);
    look.numbers = material.Numbers();
    for (std::size_t unit = 0; unit < textureValues.size(); ++unit) {
        Texture* texture =
            unit == 0 && mainTexture ? mainTexture : material.GetTexture(textureValues[unit]).Get();
        CardPicture& picture = texture ? PictureOf(*texture) : *white;
        // Smaller copies are for textures whose pixels stay, as each change would call for new
        // ones. Targets, which have no pixels to send, are left out.
        if (unit == 0 && texture && !texture->changes && texture->HasPixels() &&
            !picture.HasSmallerCopies() && footprint.Shrinks(picture.size))
            picture.UseSmallerCopies(true);
        look.textures[unit] = &picture;
    }

    const CardPicture& main = *look.textures[0];
    // One vertex or a material colour below full alpha is enough to give up on opacity. Otherwise
    // the shader tells whether it is certain or up to the main texture.
    const bool isAtFullStrength = alpha == 1 && AllHaveAlpha(mesh, 255);
    const bool showsItsAlpha = isAtFullStrength && shader.alpha == Shader::Alpha::OfTexture;
    const bool isOpaque =
        showsItsAlpha ? main.isOpaque : isAtFullStrength && shader.alpha == Shader::Alpha::Full;
    look.solid = isOpaque || shader.replaces;

    Pass::Reach reach{touched, {}};
    // Smaller copies mix texels from far apart, so a changed texel could show well beyond its
    // neighbours. No place is noted then.
    if (shader.readsInPlace && !main.HasSmallerCopies())
        reach.texturePlace = footprint.PlaceOf(main.Whole().ToRect().Size());
    if (look.solid)
        reach.covered = footprint.Filled().Within(look.clip);
    else if (showsItsAlpha && reach.texturePlace)
        reach.covered =
            reach.texturePlace->Inside(main.opaqueCore).Within(footprint.Filled()).Within(look.clip);
    Add(look, mesh, world, reach, isOpaque);
}

void Card::Add(const Pass::Look& look, const Mesh& mesh, const Matrix4& world, const Pass::Reach& reach,
               bool isOpaque) {
    CardPicture& target = *view->target;
    // Comes before the new stroke is added, or pictures that drew this target earlier would show
    // the stroke too.
    FinishAllThatShow(target);
    // Nothing written down earlier can still be seen, so it is dropped unpainted.
    if (reach.covered.Contains(target.Whole())) {
        target.waiting.Clear();
        target.isOpaque = isOpaque;
    } else if (!isOpaque && (look.solid || !look.program)) {
        // Only a stroke that overwrites can bring in transparency; a blended one leaves an opaque
        // picture opaque.
        target.isOpaque = false;
    }
    if (std::ranges::count(unfinished, &target) == 0) unfinished.push_back(&target);
    target.waiting.Add(look, mesh, world, reach);
    if (target.waiting.strokes.size() == mostStrokes) Finish(target);
}

// Painting.

void Card::Finish(CardPicture& picture) {
    // Nothing waits, which also ends the recursion through textures. The picture leaves the list
    // first, so meeting it again further down does nothing.
    if (std::erase(unfinished, &picture) == 0) return;
    Pass& pass = picture.waiting;
    pass.DropCovered();
    for (Pass::Stroke& stroke : pass.strokes) {
        const Pass::Look& look = pass.looks[stroke.look];
        for (std::size_t unit = 0; look.program && unit < look.textures.size(); ++unit) {
            Finish(*look.textures[unit]);
            // Read after finishing, because painting the texture gives it a new number.
            stroke.contents[unit] = look.textures[unit]->Content();
        }
    }

    // Only if the first stroke left covers everything does the result not depend on older pixels.
    // Otherwise the whole picture is painted over.
    const bool standsAlone = !pass.strokes.empty() && pass.strokes.front().covered.Contains(picture.Whole());
    const std::vector<Region> regions = standsAlone && !paintsAll && !picture.painted.strokes.empty()
                                            ? pass.Differences(picture.painted)
                                            : std::vector{picture.Whole()};
    // Without differences the content number stays as well, so pictures that show this one find
    // their texture unchanged.
    if (!regions.empty()) {
        painter.Paint(pass, picture.Framebuffer(), regions);
        // The order matters: MarkChanged wipes both lastChange and painted, so the old number is
        // read before it and the two are filled after it.
        const std::uint64_t before = picture.Content();
        picture.MarkChanged();
        picture.lastChange = {before, regions};
        if (standsAlone) std::swap(pass, picture.painted);
    }
    pass.Clear();
}

void Card::FinishAllThatShow(const CardPicture& picture) {
    const auto showsIt = [&](const CardPicture* other) {
        return other != &picture && other->waiting.Shows(picture);
    };
    // Finish takes pictures off the list, also ones further down the recursion, so each search
    // starts anew.
    for (auto found = unfinished.begin();
         (found = std::ranges::find_if(unfinished, showsIt)) != unfinished.end();)
        Finish(**found);
}

void Card::Forget(CardPicture& picture) {
    FinishAllThatShow(picture);
    // Strokes still waiting in the picture itself are dropped with it.
    std::erase(unfinished, &picture);
}

// Reading and copying.

Picture Card::Read(CardPicture& picture, Vector2 size) {
    Picture read{ToInt(size.x), ToInt(size.y), {}};
    if (read.width != picture.width || read.height != picture.height) {
        // The copy has just the size asked for, so the inner call goes straight to reading.
        CardPicture scaled(read.width, read.height);
        CopyScaled(picture, picture.Whole(), scaled, scaled.Whole());
        return Read(scaled, size);
    }
    Finish(picture);
    read.pixels.resize(static_cast<std::size_t>(read.width) * read.height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.Framebuffer());
    glReadPixels(0, 0, read.width, read.height, GL_RGBA, GL_UNSIGNED_BYTE, read.pixels.data());
    return read;
}

void Card::Copy(CardPicture& source, const Region& region, CardPicture& target, int x, int y) {
    CopyScaled(source, source.RealPixels(region.ToRect()), target,
               target.RealPixels(Region{x, y, region.width, region.height}.ToRect()));
}

void Card::CopyScaled(CardPicture& source, const Region& from, CardPicture& target, const Region& to) {
    // The source needs its own strokes, others need the target's old pixels, and strokes waiting
    // in the target belong below the copy.
    Finish(source);
    FinishAllThatShow(target);
    Finish(target);
    BlitFramebuffer(source.Framebuffer(), from, target.Framebuffer(), to);
    // A partial copy keeps the target opaque only if both were; a full one depends on the source
    // alone.
    target.isOpaque = source.isOpaque && (target.isOpaque || to.Contains(target.Whole()));
    target.MarkChanged();
}

void Card::Present(unsigned framebuffer, const Rect& place) {
    CardPicture& picture = PictureOf(Ref<RenderTexture>());
    Finish(picture);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    // The blit writes only inside the place, so without a clear the rest would keep older pixels.
    if (place.x > 0 || place.y > 0) {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    BlitFramebuffer(picture.Framebuffer(), picture.Whole(), framebuffer, Region::Nearest(place));
}

}  // namespace engine
