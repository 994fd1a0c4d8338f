/*
 * Counts the pixels painted for a frame and compares patched pictures with expected ones. Most of
 * the tests paint a first frame, change something small and then bound or fix the number of pixels
 * the next one may cost. As a low count proves nothing if the picture is wrong, pixels are read
 * back too, and the last test compares whole pictures after random changes with those of a newly
 * opened display.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "engine/app/application.h"
#include "game/foundation/utilities/scoped_value.h"
#include "tests/pictures/drawn_test.h"

namespace engine {
namespace {

/// The work that a frame makes, and that saving it never changes the picture.
class PaintingTest : public DrawnTest {
protected:
    PaintingTest() : DrawnTest({64, 36}) { FlatCamera(); }
    // Nothing else here undoes a window size that a test has set, so the display is opened anew
    // for the next one.
    ~PaintingTest() override { Display::Open(); }

    static Owned<Texture> Plain(int width, int height, Color32 colour) {
        return MakeOwned<Texture>(Picture::Filled(width, height, colour));
    }
    /// Solid but for a rim of two pixels.
    static Owned<Texture> Panel(int width, int height) {
        Picture picture = Picture::Filled(width, height, {255, 255, 0, 100});
        for (int y = 2; y < height - 2; ++y)
            std::fill_n(picture.pixels.begin() + y * width + 2, width - 4, green);
        return MakeOwned<Texture>(std::move(picture));
    }
    /// As a camera of its own would: a ground, and a dot somewhere on it.
    static void DrawLayer(const Ref<RenderTexture>& layer, const Ref<Texture>& dot, Vector2 at) {
        Graphics::Clear(layer, {0, 0, 1, 1});
        Graphics::DrawInside(dot, layer, {at.x, at.y, 4, 4});
    }
    // The counter runs on over the whole display's life, so the frame's share is the difference.
    // Calling this also brings the picture up to date, which some tests do just to have a starting
    // point.
    std::int64_t PixelsOfFrame() {
        const std::int64_t before = Display::PixelsPainted();
        Step();
        Display::Show();
        return Display::PixelsPainted() - before;
    }

    const std::int64_t screen = 64 * 36;
};

TEST_F(PaintingTest, OnlyWhatHasChangedIsPaintedAgain) {
    // The dot is half clear, so the ground beneath it has to be painted as well. That is why the
    // count below has three parts of 4 * 4 pixels, 48 in all.
    const auto ground = Plain(64, 36, blue), dot = Plain(4, 4, {255, 0, 0, 128});
    Show(ground);
    SpriteRenderer& moving = Show(dot);
    EXPECT_GE(PixelsOfFrame(), screen);
    EXPECT_EQ(PixelsOfFrame(), 0);

    moving.transform->SetPosition({20, 0, 0});
    EXPECT_EQ(PixelsOfFrame(), 3 * 16);  // the ground in two places, and the dot
    EXPECT_EQ(Display::Read().At(32, 18), blue);

    std::ranges::fill(dot->ChangePixels(), green);
    EXPECT_EQ(Frame().At(52, 18), green);
}

TEST_F(PaintingTest, WhatIsCoveredOrClearIsNotPaintedNorWhatOnlyItShows) {
    const auto veil = Plain(64, 36, {0, 0, 0, 100}), wall = Plain(64, 36, red);
    const auto stage = MakeOwned<RenderTexture>(64, 36);
    // Filling the stage is work too, and isn't due as long as the wall hides the stage.
    Graphics::Blit(veil, stage);
    Show(stage);
    Show(veil);
    SpriteRenderer& cover = Show(wall);
    Show(veil).color.a = 0;
    EXPECT_EQ(PixelsOfFrame(), screen);

    cover.color.a = 0.5f;
    // One changed alpha brings back all that was saved: filling the stage, the stage itself, the
    // veil and the cover are among the five screens.
    EXPECT_EQ(PixelsOfFrame(), 5 * screen);
}

TEST_F(PaintingTest, NothingIsPaintedUnderTheBodyOfAPanel) {
    Screen::SetSize({400, 300});
    const auto ground = Plain(400, 300, blue), panel = Panel(300, 200);
    Show(ground);
    SpriteRenderer& shown = Show(panel);
    // Painting both in full would take 120000 + 60000 pixels. The limit is 126000, and the rim
    // that needs the ground beneath it has only 300 * 200 - 296 * 196 = 1984.
    EXPECT_LT(PixelsOfFrame(), 400 * 300 + 300 * 200 / 10);
    const Picture picture = Display::Read();
    EXPECT_EQ(picture.At(200, 150), green);
    // The rim has alpha 100, so 100 of its yellow lies over 255 - 100 = 155 of the blue.
    EXPECT_EQ(picture.At(50, 150), (Color32{100, 100, 155}));
    EXPECT_EQ(picture.At(49, 150), blue);

    shown.color.a = 0.5f;
    // At half alpha the body hides nothing any more, so ground and panel are both painted over the
    // panel's whole area.
    EXPECT_EQ(PixelsOfFrame(), 2 * 300 * 200);
}

TEST_F(PaintingTest, AChangeInALayerIsPaintedOnlyWhereItShows) {
    const auto dot = Plain(4, 4, red);
    const auto layer = MakeOwned<RenderTexture>(64, 36);
    // Mirrored, so a place in the layer has to be carried over to the right place on the screen: x
    // 10 to 14 appears at 50 to 54, and 20 to 24 at 40 to 44.
    Show(layer).transform->SetLocalScale({-1, 1, 1});
    DrawLayer(layer, dot, {10, 10});
    PixelsOfFrame();
    // The whole layer is cleared again, yet only the old and the new place of the dot differ.
    DrawLayer(layer, dot, {20, 10});
    EXPECT_LT(PixelsOfFrame(), screen / 8);
    EXPECT_EQ(Display::Read().At(52, 12), blue);
    EXPECT_EQ(Display::Read().At(42, 12), red);
}

TEST_F(PaintingTest, OfAScatteredMeshOnlyThePiecesArePaintedAgain) {
    // Static, because the hook is a function pointer and its lambda can't capture.
    static Mesh sparks;
    const mirelane::ScopedValue drawing(
        Camera::drawCanvases, +[](const Camera&) { Draw(sparks, {}, {}, nullptr); });
    const auto scatter = [](float step) {
        sparks = {};
        for (const float at : {-15.0f, 0.0f, 12.0f}) sparks.AddQuad({at * 2 + step, at, 2, 2});
        // As rain beyond the screen's edge.
        for (int i = 0; i < 500; ++i) sparks.AddQuad({100 + step, 0, 2, 2});
    };
    scatter(0);
    const Picture before = Frame();
    scatter(3);
    // The limit is 115 pixels. Three pieces of 2 * 2 in their old and new places make 24, whereas
    // one box around them all would be 59 * 29 = 1711.
    EXPECT_LT(PixelsOfFrame(), screen / 20);
    const Picture patched = Display::Read();
    // Guards against a patch that is cheap because nothing was painted.
    EXPECT_NE(patched.pixels, before.pixels);
    Display::Open();
    EXPECT_EQ(patched.pixels, Frame().pixels);
}

TEST_F(PaintingTest, ATargetKeepsWhatItsSourceShowedAtTheTime) {
    auto source = Plain(2, 2, red);
    const auto first = MakeOwned<RenderTexture>(2, 2), second = MakeOwned<RenderTexture>(2, 2);
    Graphics::Blit(source, first);
    Graphics::Blit(first, second);
    std::ranges::fill(source->ChangePixels(), green);
    Graphics::Blit(source, first);
    // The source is gone before any frame has passed, so the copies may not depend on it later.
    // The second target must also keep the red that the first held before it was overwritten.
    source.Reset();
    Step(3);
    EXPECT_EQ(Graphics::Read(second).At(0, 0), red);
    EXPECT_EQ(Graphics::Read(first).At(0, 0), green);
}

TEST_F(PaintingTest, ASmallerWindowPaintsFewerPixelsOfTheSamePicture) {
    const auto half = Plain(32, 36, red);
    const auto kept = MakeOwned<RenderTexture>(64, 36);
    Graphics::Clear(kept, {0, 0, 1, 1});
    Show(kept);
    Show(half, {-16, 0, 0});
    Frame();

    Display::SetWindowSize({32, 100});
    // The picture of 64 by 36 fits into the window as 32 by 18, a quarter of the pixels. It is
    // still read in the screen's own coordinates below.
    EXPECT_EQ(PixelsOfFrame(), screen / 4);
    const Picture picture = Display::Read();
    EXPECT_EQ(picture.At(29, 35), red);
    EXPECT_EQ(picture.At(34, 0), blue);

    const mirelane::ScopedValue fineness(application.window.width, 16);
    // Set again at the same size after each change of the settings. A width of 16 gives 16 by 9
    // pixels; in windowed mode that width doesn't count and 32 by 18 returns.
    Display::SetWindowSize({32, 100});
    EXPECT_EQ(PixelsOfFrame(), screen / 16) << "as finely as the player wants it";
    const mirelane::ScopedValue mode(application.window.mode, WindowMode::Windowed);
    Display::SetWindowSize({32, 100});
    EXPECT_EQ(PixelsOfFrame(), screen / 4);
}

TEST_F(PaintingTest, AfterAnyChangesThePictureIsThatOfAFreshDisplay) {
    const auto ground = Plain(64, 36, blue), block = Plain(20, 20, red), film = Plain(9, 5, {0, 255, 0, 90}),
               panel = Panel(30, 20);
    const auto layer = MakeOwned<RenderTexture>(24, 24);
    const std::array<Ref<Texture>, 8> textures{ground, block, film, panel, layer, film, block, layer};
    Vector2 dot;
    DrawLayer(layer, block, dot);
    std::vector<SpriteRenderer*> sprites;
    for (std::size_t i = 0; i < 24; ++i) sprites.push_back(&Show(textures[i % 8]));
    // The fixed seed repeats the same changes in each run. The remainder is used instead of a
    // standard distribution, whose numbers differ between libraries.
    std::mt19937 random(7);
    const auto upTo = [&](int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); };
    // Steps of a third, so that edges also fall between pixels. With 4 it gives -2 to 1.67, so a
    // scale may be negative or zero.
    const auto place = [&](int count) { return static_cast<float>(upTo(count * 3)) / 3 - count / 2.0f; };

    for (int round = 0; round < 12; ++round) {
        for (int change = 0; change < 40; ++change) {
            SpriteRenderer& sprite = *sprites[static_cast<std::size_t>(upTo(24))];
            switch (upTo(7)) {
                case 0: sprite.SetEnabled(upTo(2)); break;
                case 1: sprite.color.a = static_cast<float>(upTo(3)) / 2; break;
                case 2: sprite.sortingOrder = upTo(4); break;
                case 3: sprite.transform->SetLocalScale({place(4), place(4), 1}); break;
                // The place is kept in `dot`, so that the layer can be drawn the same way for the
                // fresh display.
                case 4: DrawLayer(layer, block, dot = {place(24) + 12, place(24) + 12}); break;
                // Takes 5 and 6, so moves come twice as often as any other change.
                default: sprite.transform->SetPosition({place(64), place(36), 0});
            }
            // Paints after about half of the changes, so that some pile up before a frame and
            // others are patched one by one.
            if (upTo(2)) PixelsOfFrame();
        }
        const Picture patched = Frame();
        Display::Open();
        DrawLayer(layer, block, dot);
        // Stops at the first difference, as later rounds go on from the same scene.
        ASSERT_EQ(patched.pixels, Frame().pixels) << "round " << round;
    }
}

}  // namespace
}  // namespace engine
