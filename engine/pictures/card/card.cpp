#include "engine/pictures/card/card.h"

#include <algorithm>

#include <epoxy/gl.h>

#include "engine/app/screen.h"
#include "engine/pictures/material.h"

namespace engine {
namespace {

unsigned sessions = 0;

constexpr GLenum changeUnit = GL_TEXTURE0 + textureValues.size();

}  // namespace

Card* Card::card = nullptr;

Card::Card(std::unique_ptr<Context> newContext) : session(++sessions), context(std::move(newContext)) {
    card = this;
    glGenVertexArrays(1, &vertexArray);
    glBindVertexArray(vertexArray);
    vertexStream.emplace(GL_ARRAY_BUFFER);
    indexStream.emplace(GL_ELEMENT_ARRAY_BUFFER);
    const auto attribute = [](GLuint place, GLint count, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, offsetof(Vertex, position));
    attribute(1, 2, GL_FLOAT, offsetof(Vertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, colour));

    // A shader gives what it adds to the picture, and how much of the picture stays below.
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_SRC1_COLOR);
    glDisable(GL_DITHER);

    white = std::make_unique<CardPicture>(1, 1);
    white->Write(0, 1, std::array{Color32{}});
}

Card::~Card() {
    white.reset();
    finished.reset();
    for (auto& variants : programs)
        for (auto& program : variants) program.reset();
    glDeleteVertexArrays(1, &vertexArray);
    vertexStream.reset();
    indexStream.reset();
    card = nullptr;
}

CardPicture& Card::PictureOf(Texture& texture) {
    std::unique_ptr<CardPicture>& picture = texture.onCard;
    const bool isNew = !picture || !picture->IsCurrent();
    if (texture.Pixels().empty()) {
        if (isNew) picture = NewTarget(texture.Width(), texture.Height());
    } else if (isNew) {
        picture = std::make_unique<CardPicture>(texture.Width(), texture.Height());
        picture->Write(0, texture.Height(), texture.Pixels());
    } else if (texture.changedFrom != texture.changedTo) {
        const int count = texture.changedTo - texture.changedFrom;
        const auto width = static_cast<std::size_t>(texture.Width());
        picture->Write(texture.changedFrom, count,
                       texture.Pixels().subspan(texture.changedFrom * width, count * width));
        if (picture->HasSmallerCopies()) picture->UseSmallerCopies(false);
    }
    texture.changedFrom = texture.changedTo = 0;
    return *picture;
}

CardPicture& Card::PictureOf(const Ref<RenderTexture>& target) {
    if (target) return PictureOf(*target);
    const int width = ToInt(Screen::Size().x), height = ToInt(Screen::Size().y);
    if (!finished || finished->width != width || finished->height != height)
        finished = NewTarget(width, height);
    return *finished;
}

std::unique_ptr<CardPicture> Card::NewTarget(int width, int height) {
    auto picture = std::make_unique<CardPicture>(width, height);
    const Rect all{0, 0, static_cast<float>(width), static_cast<float>(height)};
    Through({picture.get(), all, {}}, [&] { Clear(Color::Clear()); });
    return picture;
}

void Card::Settle() {
    Flush();
    look = {};
    glDisable(GL_SCISSOR_TEST);
}

std::optional<Card::View> Card::SetView(const std::optional<View>& newView) {
    Settle();
    if (newView) {
        glBindFramebuffer(GL_FRAMEBUFFER, newView->target->Framebuffer());
        const Rect& port = newView->viewport;
        glViewport(ToInt(port.x), ToInt(port.y), ToInt(port.width), ToInt(port.height));
    }
    return std::exchange(view, newView);
}

void Card::Clear(Color color) {
    Settle();
    const Rect& port = view->viewport;
    glEnable(GL_SCISSOR_TEST);
    glScissor(ToInt(port.x), ToInt(port.y), ToInt(port.width), ToInt(port.height));
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);
}

Program& Card::ProgramOf(const Material& material) {
    unsigned keywords = material.Keywords();
    if (material.GetTexture(MaterialValue::SecondTexture)) keywords |= Program::withSecondTexture;
    std::unique_ptr<Program>& program = programs[material.shader->Number()][keywords];
    if (!program) {
        Settle();
        program = std::make_unique<Program>(*material.shader, keywords);
    }
    return *program;
}

void Card::Draw(const Mesh& mesh, const Matrix4& world, const Material& material, Texture* mainTexture,
                const std::optional<Rect>& clip) {
    if (!view || !material.shader || mesh.indices.empty()) return;

    Look newLook{&ProgramOf(material), material.Change(), {}, clip};
    for (std::size_t unit = 0; unit < textureValues.size(); ++unit) {
        Texture* texture =
            unit == 0 && mainTexture ? mainTexture : material.GetTexture(textureValues[unit]).Get();
        CardPicture& picture = texture ? PictureOf(*texture) : *white;
        if (unit == 0 && texture && !texture->changes && !texture->Pixels().empty() &&
            !picture.HasSmallerCopies() && Shrinks(mesh, world, picture))
            picture.UseSmallerCopies(true);
        newLook.textures[unit] = picture.texture;
    }
    if (newLook != look) Take(newLook, material);

    const auto first = static_cast<std::uint32_t>(vertices.size());
    for (const Vertex& vertex : mesh.vertices)
        vertices.push_back({world.Point(vertex.position), vertex.uv, vertex.colour});
    for (const std::uint32_t index : mesh.indices) indices.push_back(first + index);
}

void Card::Take(const Look& newLook, const Material& material) {
    Flush();
    newLook.program->Use(material, view->camera);
    for (std::size_t unit = 0; unit < textureValues.size(); ++unit) {
        if (newLook.textures[unit] == look.textures[unit]) continue;
        glActiveTexture(static_cast<GLenum>(GL_TEXTURE0 + unit));
        glBindTexture(GL_TEXTURE_2D, newLook.textures[unit]);
    }
    if (newLook.clip != look.clip) SetClip(newLook.clip);
    look = newLook;
}

bool Card::Shrinks(const Mesh& mesh, const Matrix4& world, const CardPicture& picture) const {
    const Vector2 size{static_cast<float>(picture.width), static_cast<float>(picture.height)};
    const Vertex *a = &mesh.vertices[mesh.indices[0]], *corner = &mesh.vertices[mesh.indices[1]],
                 *b = &mesh.vertices[mesh.indices[2]];
    const Vector2 place = PixelOf(world.Point(corner->position));
    return std::ranges::all_of(std::array{a, b}, [&](const Vertex* end) {
        const Vector2 texels = (end->uv - corner->uv) * size;
        const Vector2 pixels = PixelOf(world.Point(end->position)) - place;
        const float length = Dot(pixels, pixels);
        return length > 0 && Dot(texels, texels) > 4 * length;
    });
}

Vector2 Card::PixelOf(Vector3 point) const {
    return view->viewport.Centre() + view->camera.Project(point).XY() * view->viewport.Size() / 2;
}

void Card::SetClip(const std::optional<Rect>& clip) {
    if (!clip) return glDisable(GL_SCISSOR_TEST);
    const Vector2 from = PixelOf(Vector2{clip->x, clip->y}),
                  to = PixelOf(Vector2{clip->XMax(), clip->YMax()});
    const auto whole = [](float edge) { return ToInt(std::round(edge)); };
    glEnable(GL_SCISSOR_TEST);
    glScissor(whole(from.x), whole(from.y), std::max(whole(to.x) - whole(from.x), 0),
              std::max(whole(to.y) - whole(from.y), 0));
}

void Card::Flush() {
    if (indices.empty()) return;
    const std::size_t firstVertex = vertexStream->Append(std::as_bytes(std::span(vertices))) / sizeof(Vertex);
    const std::size_t firstIndex = indexStream->Append(std::as_bytes(std::span(indices)));
    glDrawRangeElementsBaseVertex(GL_TRIANGLES, 0, static_cast<GLuint>(vertices.size() - 1),
                                  static_cast<GLsizei>(indices.size()), GL_UNSIGNED_INT,
                                  reinterpret_cast<const void*>(firstIndex), static_cast<GLint>(firstVertex));
    vertices.clear();
    indices.clear();
}

Picture Card::Read(CardPicture& picture) {
    Settle();
    Picture read{picture.width, picture.height, {}};
    read.pixels.resize(static_cast<std::size_t>(read.width) * read.height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.Framebuffer());
    glReadPixels(0, 0, read.width, read.height, GL_RGBA, GL_UNSIGNED_BYTE, read.pixels.data());
    SetView(view);
    return read;
}

void Card::Copy(CardPicture& source, const Region& region, CardPicture& target, int x, int y) {
    Settle();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, source.Framebuffer());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.Framebuffer());
    glBlitFramebuffer(region.x, region.y, region.x + region.width, region.y + region.height, x, y,
                      x + region.width, y + region.height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    SetView(view);
}

void Card::Present(unsigned framebuffer, const Rect& place) {
    Settle();
    CardPicture& picture = PictureOf(Ref<RenderTexture>());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.Framebuffer());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glBlitFramebuffer(0, 0, picture.width, picture.height, ToInt(place.x), ToInt(place.y),
                      ToInt(place.XMax()), ToInt(place.YMax()), GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

void Card::BindForChange(unsigned texture) {
    Flush();
    glActiveTexture(changeUnit);
    glBindTexture(GL_TEXTURE_2D, texture);
}

void Card::Forget(unsigned texture) {
    Flush();
    for (unsigned& bound : look.textures)
        if (bound == texture) bound = 0;
}

}  // namespace engine
