/*
 * Draws labels into a picture of 900 by 300 and measures single pixels to judge the edges of
 * letters and their outlines. Label places a text by its upper left corner on the shared canvas,
 * and the tests then take a Frame and look at the letter L, whose upright stem and flat foot make
 * it easy to tell where ink has to be. Pixel rows count from the bottom, so a baseline is found by
 * subtracting from 300.
 */
#include "engine/interface/canvas.h"
#include "engine/text/text_label.h"
#include "tests/engine/text_fixture.h"
#include "tests/pictures/drawn_test.h"
#include "tests/support/keep_picture.h"

namespace engine {
namespace {

class TextPictureTest : public DrawnTest {
protected:
    TextPictureTest() : DrawnTest({900, 300}) {
        FlatCamera();
        canvas = &GameObject::New("canvas", nullptr, GameObject::Kind::Rect).AddComponent<Canvas>();
    }

    /// `corner` counts from the upper left one of the screen.
    TextLabel& Label(std::string text, float size, Vector2 corner) {
        auto& label =
            GameObject::New("label", canvas->transform, GameObject::Kind::Rect).AddComponent<TextLabel>();
        // The left and top insets are the corner; the other two are 0, so the label reaches to the
        // right and lower edges of the canvas.
        label.Rectangle().Fill({corner.x, 0, 0, corner.y});
        label.style.font = font;
        label.style.size = size;
        label.SetText(std::move(text));
        return label;
    }

    const Owned<Font> font = LoadFont("opentype/noto/NotoSansCJK-Regular.ttc");
    Ref<Canvas> canvas;
};

TEST_F(TextPictureTest, LettersAreSharpAndUprightAtEverySize) {
    const struct {
        float size;
        Vector2 corner;
        std::string_view rest;
    } labels[]{
        {16, {10, 10}, " Where is Quay? 鬱蒼とした森の古い地図"},
        {36,
         {10, 50},
         " 私は<whole>図書館<gap=-99><raise=1><size=50>としょかん</size><raise=0><gap=9></whole>の奥で"},
        {100, {10, 120}, " 漢字"},
        {60, {450, 150}, "漢字 outlined"}};
    TextLabel* label = nullptr;
    // An L goes in front of each text, as the measurements below need its shape. The pointer is
    // left on the last label, the one of size 60, which gets the outline.
    for (const auto& [size, corner, rest] : labels) label = &Label("L" + std::string(rest), size, corner);
    // A copy, so that the outline does not reach the other labels, which draw with the font's own
    // material.
    const auto outlined = MakeOwned<Material>(*font->GetMaterial());
    outlined->SetKeyword(Keyword::Outline);
    outlined->SetFloat(MaterialValue::OutlineAmount, 0.5f);
    outlined->SetColor(MaterialValue::OutlineColour, {1, 0, 0, 1});
    label->SetMaterial(outlined);

    const Picture picture = Frame();
    KeepPicture("text", picture);

    for (const auto& [size, corner, rest] : labels) {
        const int left = ToInt(corner.x);
        const int baseline = 300 - ToInt(std::round(corner.y + font->file.Ascent() * size));
        // The stem from side to side: dark, soft for a pixel, bright, soft, dark.
        int soft = 0, bright = 0;
        // Half the size above the baseline a third of the size in width crosses the stem but no
        // other letter. Green is counted because the red outline has none, so the stem measures
        // the same with and without one.
        for (int x = left; x < left + ToInt(size / 3); ++x) {
            const int green = picture.At(x, baseline + ToInt(size / 2)).g;
            (green > 230 ? bright : soft) += green > 25;
        }
        EXPECT_LE(soft, 2) << size;
        // The stem is about 0.09 of the size wide: 9 pixels at 100, about 1.4 at 16.
        EXPECT_NEAR(bright + soft, 0.09f * size, 1.5f) << size;

        // Takes a point in units of the font size, from the label's left edge and the baseline, so
        // the same points serve for each size.
        const auto at = [&, size = size](float x, float y) {
            return picture.At(left + ToInt(x * size), baseline + ToInt(y * size));
        };
        EXPECT_GT(at(0.4f, 0.04f).g, 128) << size;  // its foot stands on the line
        // Right of the stem and above the foot, then below the baseline: a letter that is mirrored
        // or upside down would put ink at one of these.
        EXPECT_LT(at(0.4f, 0.5f).g, 25) << size;
        EXPECT_LT(at(0.2f, -0.1f).g, 25) << size;
        if (size == 60) {
            // Just left of the stem, where the outline lies.
            EXPECT_EQ(at(0.07f, 0.5f), red);
        }
    }
}

TEST_F(TextPictureTest, AnOutlineLiesOnlyAroundTheLetter) {
    // Returns the material so that the caller holds an owner of it until the frame is drawn.
    const auto outlined = [&](float amount, Vector2 corner) {
        auto material = MakeOwned<Material>(*font->GetMaterial());
        material->SetKeyword(Keyword::Outline);
        material->SetFloat(MaterialValue::OutlineAmount, amount);
        material->SetColor(MaterialValue::OutlineColour, {1, 0, 0, 1});
        TextLabel& label = Label("L", 200, corner);
        label.SetMaterial(material);
        label.color.a = 0.5f;
        return material;
    };
    const auto none = outlined(0, {10, 10}), wide = outlined(0.5f, {460, 10});
    const Picture picture = Frame();
    int around = 0;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            const Color32 colour = picture.At(x, y);
            const bool isRed = colour.r > colour.g + 2;
            around += isRed;
            // The first label, left of 450, has the outline switched on but with an amount of 0,
            // which must not leave even a red fringe.
            ASSERT_TRUE(x >= 450 || !isRed) << "at " << x << ", " << y;
            // White at an alpha of 0.5 comes to about 128. Where letter and outline were blended
            // over each other, the sum would be brighter.
            ASSERT_LE(colour.r, 129) << "it shows through at " << x << ", " << y;
        }
    EXPECT_GT(around, 1000);
    const int stem = 460 + ToInt(0.13f * 200), baseline = 300 - ToInt(10 + font->file.Ascent() * 200);
    // A point inside the stem: equal red and green mean that the outline does not tint the letter
    // itself.
    EXPECT_EQ(picture.At(stem, baseline + 100).r, picture.At(stem, baseline + 100).g);
}

}  // namespace
}  // namespace engine
