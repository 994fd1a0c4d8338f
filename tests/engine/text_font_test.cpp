/*
 * Checks fonts by reading the distance fields they draw into textures. A glyph is found first and
 * drawn when needed, which gives it a place in a shared texture; the tests turn points of the
 * glyph into pixels there and compare the distances. They also follow the search through fallback
 * fonts and the dropping of glyphs, both of which change a counter that tells others their glyphs
 * may be out of date.
 */
#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/utf8.h"
#include "tests/engine/text_fixture.h"

namespace engine {
namespace {

using testing::FloatNear;

class FontTest : public TextTest {
protected:
    /// How far the texture says a point of a glyph lies inside, in pixels.
    static float Inside(Font::Glyph& glyph, float x, float y) {
        // Has to come before the texture is read, since the glyph may have lost its place through
        // a drop.
        glyph.font->Draw(glyph);
        if (!glyph.quad.Contains({x, y})) return -DistanceField::reach;
        const auto texture = glyph.texture;
        const auto column = static_cast<int>(glyph.place.x + (x - glyph.quad.x) * FontFile::pixels);
        const auto row = static_cast<int>(glyph.place.y + (y - glyph.quad.y) * FontFile::pixels);
        const Color32 pixel = texture->Pixels()[static_cast<std::size_t>(row * texture->Width() + column)];
        // Alpha 127.5 is the outline: 255 becomes the full reach inside, 0 the full reach outside.
        return (static_cast<float>(pixel.a) / 127.5f - 1) * DistanceField::reach;
    }
};

TEST_F(FontTest, RefusesWhatIsNoFont) {
    EXPECT_THROW(Font("empty", {}), FormatError);
    EXPECT_THROW(Font("noise", std::vector<std::uint8_t>(1000, 7)), FormatError);
}

TEST_F(FontTest, KeepsDistancesFromTheOutline) {
    // The sign for one is a bar across the middle of its square.
    Font::Glyph& bar = font->Find(U'一');
    EXPECT_EQ(bar.advance, 1);
    float middle = 0;
    // Walks up the middle of the square in 48 steps, one for each pixel, and keeps the deepest
    // point of the bar.
    for (int i = 0; i < 48; ++i) middle = std::max(middle, Inside(bar, 0.5f, static_cast<float>(i) / 48));
    // The bar is about 0.08 of the square thick, 3.84 pixels, so its middle lies 1.92 pixels from
    // either edge.
    EXPECT_THAT(middle, FloatNear(0.08f * 48 / 2, 0.6f));
    EXPECT_THAT(Inside(bar, 0.5f, 0.9f), FloatNear(-6, 0.1f));

    // Holes are outside, and nothing is upside down.
    EXPECT_LT(Inside(font->Find(U'O'), 0.37f, 0.37f), -5);
    // The foot of the letter is at the bottom right and nothing is above it; a flipped glyph would
    // fail both checks.
    EXPECT_GT(Inside(font->Find(U'L'), 0.3f, 0.03f), 1);
    EXPECT_LT(Inside(font->Find(U'L'), 0.3f, 0.7f), -5);
}

TEST_F(FontTest, AsksItsFallbacksInOrder) {
    const auto latin = LoadFont("truetype/dejavu/DejaVuSans.ttf");
    // Number 0 is the glyph for a missing character.
    EXPECT_EQ(latin->Find(U'漢').number, 0);
    const std::uint32_t change = Font::Change();
    // An empty fallback has to be passed over, so the next one is still asked.
    latin->AddFallback({});
    latin->AddFallback(font);
    EXPECT_NE(Font::Change(), change);
    EXPECT_EQ(latin->Find(U'漢').font, font.Get());
    EXPECT_EQ(latin->Find(U'a').font, latin.Get());
    EXPECT_EQ(latin->Find(U'\uE000').font, latin.Get());
    latin->RemoveFallback(font);
    EXPECT_EQ(latin->Find(U'漢').font, latin.Get());
}

TEST_F(FontTest, TakesMoreTexturesAndGetsGlyphsBackAfterADrop) {
    Font::Glyph& first = font->Find(U'漢');
    const float inside = Inside(first, 0.5f, 0.5f);
    const Ref<Texture> texture = first.texture;
    char32_t last = 0x5000;
    // Draws ever new ideographs until one lands in another texture, which shows that the first one
    // is full.
    do font->Draw(font->Find(++last));
    while (font->Find(last).texture == texture);
    EXPECT_EQ(Inside(first, 0.5f, 0.5f), inside);

    const std::uint32_t change = Font::Change();
    font->DropGlyphs();
    EXPECT_NE(Font::Change(), change);
    Font::Glyph& second = font->Find(U'字');
    font->Draw(second);
    EXPECT_EQ(second.texture, texture);
    // Just one glyph has been drawn since the drop, so all rows from its upper edge on must have
    // been cleared of the old ones.
    const auto above = texture->Pixels().subspan(texture->Width() * ToInt(second.place.YMax()));
    EXPECT_TRUE(std::ranges::none_of(above, &Color32::a));
    // Inside draws the first glyph again through the old reference. It gets a place beside the
    // second, with the same distance as before.
    EXPECT_EQ(Inside(first, 0.5f, 0.5f), inside);
    EXPECT_NE(first.place.x, second.place.x);
}

}  // namespace
}  // namespace engine
