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
    for (const auto& [size, corner, rest] : labels) label = &Label("L" + std::string(rest), size, corner);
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
        for (int x = left; x < left + ToInt(size / 3); ++x) {
            const int green = picture.At(x, baseline + ToInt(size / 2)).g;
            (green > 230 ? bright : soft) += green > 25;
        }
        EXPECT_LE(soft, 2) << size;
        EXPECT_NEAR(bright + soft, 0.09f * size, 1.5f) << size;

        const auto at = [&, size = size](float x, float y) {
            return picture.At(left + ToInt(x * size), baseline + ToInt(y * size));
        };
        EXPECT_GT(at(0.4f, 0.04f).g, 128) << size;  // its foot stands on the line
        EXPECT_LT(at(0.4f, 0.5f).g, 25) << size;
        EXPECT_LT(at(0.2f, -0.1f).g, 25) << size;
        if (size == 60) {
            EXPECT_EQ(at(0.07f, 0.5f), red);
        }
    }
}

}  // namespace
}  // namespace engine
