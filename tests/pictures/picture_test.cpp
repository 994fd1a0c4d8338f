/*
 * Checks exact pixels as pictures pass between textures, render textures, the screen and a window.
 * Most tests start from four corners of different colours, so that a flip or a swapped axis shows
 * at once. Pixels are listed row by row from the bottom, which is the order in which the expected
 * colours stand. The current target and the display are shared, so a test that changes them puts
 * them back.
 */
#include <algorithm>

#include "engine/pictures/card/card.h"
#include "tests/pictures/drawn_test.h"

namespace engine {
namespace {

using testing::ElementsAre;

class PictureTest : public DrawnTest {
protected:
    const Color32 odd{1, 77, 254};
    // Four corners that tell each other apart, the lower ones first.
    const Owned<Texture> corners = TextureOf(2, 2, {red, green, blue, odd});
};

TEST_F(PictureTest, NothingIsUpsideDownAndColoursAreExact) {
    FlatCamera();
    // Two units centred on (-7, -5) fill the lowest left pixels, 0 and 1 both ways.
    Show(corners, {-7, -5, 0});
    const Picture picture = Frame();
    EXPECT_EQ(picture.width, 16);
    EXPECT_EQ(picture.At(0, 0), red);
    EXPECT_EQ(picture.At(1, 0), green);
    EXPECT_EQ(picture.At(0, 1), blue);
    EXPECT_EQ(picture.At(1, 1), odd);
    EXPECT_EQ(std::ranges::count(picture.pixels, black), 16 * 12 - 4);
}

TEST_F(PictureTest, TexturesAreDrawnIntoTextures) {
    const auto target = MakeOwned<RenderTexture>(2, 2);
    EXPECT_THAT(Graphics::Read(target).pixels, ElementsAre(black, black, black, black));
    Graphics::Blit(corners, target);
    EXPECT_THAT(Graphics::Read(target).pixels, ElementsAre(red, green, blue, odd));

    const auto small = MakeOwned<RenderTexture>(1, 1);
    // Half the size, moved by half to the right, is the lower right quarter: green.
    Graphics::Blit(target, small, {0.5f, 0.5f}, {0.5f, 0});
    EXPECT_THAT(Graphics::Read(small).pixels, ElementsAre(green));

    Graphics::SetTarget(small);
    Graphics::Clear(target, {0, 0, 1, 1});
    // Without a source the target stays as it was, blue from the clearing.
    Graphics::Blit({}, target);
    EXPECT_THAT(Graphics::Read(target).pixels, ElementsAre(blue, blue, blue, blue));
    // Clearing and copying into another texture mustn't change the chosen target.
    EXPECT_EQ(Graphics::Target(), Ref<RenderTexture>(small));
    Graphics::SetTarget({});
}

TEST_F(PictureTest, CopiedRegionsReplaceAndAreCutOff) {
    const Color32 glass{10, 20, 30, 128}, none{0, 0, 0, 0};
    const auto from = TextureOf(2, 2, {glass, green, blue, odd});
    const auto plain = TextureOf(2, 2, {white, white, white, white});
    // Only the left column of the source fits, at x 1. The glass replaces the white with its alpha
    // instead of being laid over it.
    Graphics::CopyRegion(from, {0, 0, 2, 2}, plain, 1, 0);
    EXPECT_THAT(plain->Pixels(), ElementsAre(white, glass, white, blue));
    // Source and destination begin outside by the same amount, so column 0 still lands on 0. Row 1
    // goes to row 0, and the rows past the source's edge change nothing.
    Graphics::CopyRegion(from, {-1, 1, 9, 9}, plain, -1, 0);
    EXPECT_THAT(plain->Pixels(), ElementsAre(blue, odd, white, blue));

    const auto drawn = MakeOwned<RenderTexture>(2, 2);
    Graphics::CopyRegion(from, {0, 0, 1, 2}, drawn, 1, 0);
    Graphics::CopyRegion(drawn, {0, 0, 2, 2}, plain, 0, 0);
    ASSERT_THAT(plain->Pixels(), ElementsAre(none, testing::_, none, blue));
    EXPECT_EQ(plain->Pixels()[1].a, 128);
    // Passing through a render texture may cost a half-clear colour one step by rounding.
    EXPECT_NEAR(plain->Pixels()[1].g, 20, 1);
}

TEST_F(PictureTest, GlassStaysGlassOnItsWayThroughATexture) {
    const auto glass = TextureOf(1, 1, {{255, 0, 0, 128}});
    const auto between = MakeOwned<RenderTexture>(1, 1), last = MakeOwned<RenderTexture>(1, 1);
    const auto sprite = MakeOwned<Material>(Shader::Find("sprite"));
    Graphics::Blit(glass, between, sprite);
    Graphics::Clear(last, Color::White());
    Graphics::Blit(between, last, sprite);
    // Green and blue keep 255 - 128 = 127 of the white, while red stays full. Were the alpha
    // applied both on the way in and on the way out, red would fall short of 255.
    EXPECT_THAT(Graphics::Read(last).pixels, ElementsAre(Color32{255, 127, 127}));
}

TEST_F(PictureTest, ChangedRowsAreSeen) {
    const auto target = MakeOwned<RenderTexture>(2, 2);
    Graphics::Blit(corners, target);
    corners->ChangeRows(1, 1)[0] = white;
    Graphics::Blit(corners, target);
    EXPECT_THAT(Graphics::Read(target).pixels, ElementsAre(red, green, white, odd));
    // The new picture has another size, so its one pixel has to fill the whole target.
    corners->Replace({1, 1, {odd}});
    Graphics::Blit(corners, target);
    EXPECT_THAT(Graphics::Read(target).pixels, ElementsAre(odd, odd, odd, odd));
}

TEST_F(PictureTest, FinePatternsTurnGreyWhenTheyAreDrawnSmall) {
    Picture pattern = Picture::Filled(64, 64, black);
    for (std::size_t i = 0; i < pattern.pixels.size(); ++i)
        if ((i / 64 + i) % 2) pattern.pixels[i] = white;
    const auto texture = MakeOwned<Texture>(pattern);
    const auto drawn = MakeOwned<RenderTexture>(64, 64);
    Graphics::Blit(texture, drawn);
    for (const Ref<Texture>& source : {Ref<Texture>(texture), Ref<Texture>(drawn)}) {
        const auto small = MakeOwned<RenderTexture>(5, 5);
        Graphics::Blit(source, small);
        // Each small pixel stands for about 13 by 13 of the pattern and has to be their mean;
        // picking single ones would give black or white.
        for (const Color32 pixel : Graphics::Read(small).pixels) EXPECT_NEAR(pixel.r, 127, 2);
    }
    // Means made from the old pattern must not survive the change.
    std::ranges::fill(texture->ChangePixels(), red);
    const auto small = MakeOwned<RenderTexture>(1, 1);
    Graphics::Blit(texture, small);
    EXPECT_THAT(Graphics::Read(small).pixels, ElementsAre(red));
}

TEST_F(PictureTest, TheFinishedPictureKeepsItsShapeInTheWindow) {
    // The screen of 16 by 12 is doubled to 32 by 24, and the 24 rows to spare are shared above and
    // below.
    EXPECT_EQ(Display::PlaceIn({32, 48}), Rect(0, 12, 32, 24));
    EXPECT_EQ(Display::PlaceIn({80, 12}), Rect(32, 0, 16, 12));

    Graphics::Blit(corners, {});
    // A render texture plays the window, so that the result can be read. At 32 by 30 the picture
    // takes 24 rows and leaves 3 black ones on either side, so it covers rows 3 to 26.
    const auto window = MakeOwned<RenderTexture>(32, 30);
    Card* card = Card::Get();
    card->Finish(card->PictureOf(*window));
    card->Present(card->PictureOf(*window).Framebuffer(), Display::PlaceIn(window->Size()));
    const Picture shown = Graphics::Read(window);
    EXPECT_EQ(shown.At(0, 2), black);
    EXPECT_EQ(shown.At(0, 3), red);
    EXPECT_EQ(shown.At(31, 3), green);
    EXPECT_EQ(shown.At(31, 26), odd);
    EXPECT_EQ(shown.At(31, 27), black);
}

TEST_F(PictureTest, TexturesOutliveTheDisplay) {
    const auto target = MakeOwned<RenderTexture>(2, 2);
    Graphics::Blit(corners, target);
    Display::Close();
    // With the display closed this has no effect, but it has to be harmless.
    Graphics::Blit(corners, target);
    EXPECT_EQ(Graphics::Read(target).At(0, 0), black);
    // The later tests of the suite need the display open too. The same textures work again once
    // they are drawn anew.
    Display::Open();
    Graphics::Blit(corners, target);
    EXPECT_EQ(Graphics::Read(target).At(0, 0), red);
}

}  // namespace
}  // namespace engine
