/*
 * Clears, draws and copies pictures, on the card or in memory depending on where their pixels are.
 * An empty target stands for the finished picture. Blit and DrawInside come down to DrawWhole,
 * which draws one quad over a viewport. The active target is only remembered here: these calls
 * take theirs as an argument. Without a card nothing is drawn, and CopyRegion works only between
 * textures that both have pixels.
 */
#include "engine/pictures/graphics.h"

#include <algorithm>

#include "engine/app/screen.h"
#include "engine/pictures/card/card.h"

namespace engine {
namespace {

Ref<RenderTexture> active;

// From the unit square to the whole viewport.
constexpr Matrix4 whole{{2, 0, 0, 0, 0, 2, 0, 0, 0, 0, 1, 0, -1, -1, 0, 1}};

Card::View WholeOf(Card& card, const Ref<RenderTexture>& target) {
    CardPicture& picture = card.PictureOf(target);
    return {&picture, {0, 0, picture.size.x, picture.size.y}, whole};
}

void DrawWhole(const Ref<Texture>& source, const Ref<RenderTexture>& target, Ref<Material> material,
               const Rect& part, const std::optional<Rect>& place = {}) {
    Card* card = Card::Get();
    if (!card || !source) return;
    if (!material) material = Material::Shared("copy");
    Mesh quad;
    quad.AddQuad({0, 0, 1, 1}, part);
    CardPicture& picture = card->PictureOf(*source);
    Card::View view = WholeOf(*card, target);
    if (place) view.viewport = *place;
    // Of a texture that is drawn into, smaller copies hold for this once only.
    const bool shrinks = !source->HasPixels() && picture.width > 2 * view.target->width;
    // For a target 400 wide, a source 1000 wide uses them and one 700 wide doesn't. The width of
    // the whole target counts, even when the place is smaller.
    if (shrinks) picture.UseSmallerCopies(true);
    card->Through(view, [&] { card->Draw(quad, {}, *material, source.Get(), {}); });
    if (shrinks) picture.UseSmallerCopies(false);
}

// Undoes a multiplication by alpha, with rounding: 64 at alpha 128 gives 16384 / 128 = 128. A
// channel above its alpha stops at 255.
constexpr std::uint8_t Divided(unsigned channel, unsigned alpha) {
    return static_cast<std::uint8_t>(alpha == 0 ? 0 : std::min((channel * 255 + alpha / 2) / alpha, 255u));
}

// Cuts off what lies outside of either picture. The two corners move alike.
void Fit(Region& region, int& x, int& y, const Texture& source, const Texture& target) {
    // With from -3, to 2, count 10 and sizes 100 and 8, below is 3: from becomes 0, to becomes 5,
    // and 3 pixels remain. What lies wholly outside gets a count of 0, not a negative one.
    const auto axis = [](int& from, int& to, int& count, int fromSize, int toSize) {
        const int below = std::max({0, -from, -to});
        from += below;
        to += below;
        count = std::max(std::min({count - below, fromSize - from, toSize - to}), 0);
    };
    axis(region.x, x, region.width, source.Width(), target.Width());
    axis(region.y, y, region.height, source.Height(), target.Height());
}

void CopyPixels(const Picture& source, const Region& region, Texture& target, int x, int y) {
    // These are whole rows of the target, so each begins a target width after the last, and x is
    // added to it. The region must have been through Fit.
    const std::span<Color32> rows = target.ChangeRows(y, region.height);
    for (int row = 0; row < region.height; ++row)
        std::copy_n(&source.At(region.x, region.y + row), region.width,
                    rows.begin() + static_cast<std::ptrdiff_t>(row) * target.Width() + x);
}

}  // namespace

Ref<RenderTexture> Graphics::Target() { return active; }
void Graphics::SetTarget(Ref<RenderTexture> target) { active = target; }

void Graphics::Clear(const Ref<RenderTexture>& target, Color color) {
    if (Card* card = Card::Get()) card->Through(WholeOf(*card, target), [&] { card->Clear(color); });
}

void Graphics::Blit(const Ref<Texture>& source, const Ref<RenderTexture>& target,
                    const Ref<Material>& material) {
    DrawWhole(source, target, material, {0, 0, 1, 1});
}

void Graphics::Blit(const Ref<Texture>& source, const Ref<RenderTexture>& target, Vector2 scale,
                    Vector2 offset) {
    // A scale of 0.5 with an offset of 0.25 shows the middle half of the source, from 0.25 to
    // 0.75.
    DrawWhole(source, target, {}, {offset.x, offset.y, scale.x, scale.y});
}

void Graphics::DrawInside(const Ref<Texture>& source, const Ref<RenderTexture>& target, const Rect& part) {
    // Tested here already, because the size is asked for before DrawWhole looks.
    if (source) DrawWhole(source, target, {}, {0, 0, 1, 1}, FitInside(part, source->Size()));
}

Rect Graphics::FitInside(const Rect& space, Vector2 shape) {
    // The tighter side decides: a square of 200 in a space of 1000 by 500 gets the factor 2.5 and
    // its corner at 250, 0. No side of the shape may be 0.
    const Vector2 size = shape * std::min(space.width / shape.x, space.height / shape.y);
    const Vector2 corner = space.Centre() - size / 2;
    return {corner.x, corner.y, size.x, size.y};
}

void Graphics::CopyRegion(const Ref<Texture>& source, Region region, const Ref<Texture>& target, int x,
                          int y) {
    if (!source || !target) return;
    Fit(region, x, y, *source, *target);
    if (region.width == 0 || region.height == 0) return;

    Card* card = Card::Get();
    if (source->HasPixels() && target->HasPixels()) {
        CopyPixels(source->GetPicture(), region, *target, x, y);
    } else if (card && !target->HasPixels()) {
        card->Copy(card->PictureOf(*source), region, card->PictureOf(*target), x, y);
    } else if (card) {
        // Here the target has its pixels in memory and the source doesn't. It is read in its own
        // size, since that is what the region counts in, and its colours are divided by alpha
        // before they are stored.
        Picture read = card->Read(card->PictureOf(*source), source->Size());
        for (Color32& c : read.pixels) c = {Divided(c.r, c.a), Divided(c.g, c.a), Divided(c.b, c.a), c.a};
        CopyPixels(read, region, *target, x, y);
    }
}

Picture Graphics::Read(const Ref<RenderTexture>& target) {
    const Vector2 size = target ? target->Size() : Screen::Size();
    if (Card* card = Card::Get()) {
        Picture read = card->Read(card->PictureOf(target), size);
        for (Color32& pixel : read.pixels) pixel.a = 255;
        return read;
    }
    return Picture::Filled(ToInt(size.x), ToInt(size.y), {0, 0, 0});
}

void Draw(const Mesh& mesh, const Matrix4& world, const Ref<Material>& material,
          const Ref<Texture>& mainTexture, const std::optional<Rect>& clip) {
    if (Card* card = Card::Get())
        card->Draw(mesh, world, material ? *material : *Material::Default(), mainTexture.Get(), clip);
}

}  // namespace engine
