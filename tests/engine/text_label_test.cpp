/*
 * Lays out labels on a canvas and checks entries, letter corners and materials. Style and
 * rectangle are changed directly, and the label has to take up the change when it is next asked.
 * Each letter has plain corners, as laid out, and corners that others may write to; what is
 * written lasts for the frame and has to survive a rebuild within it. The remaining tests load a
 * label from a bundle and count how often a material modifier is asked.
 */
#include "engine/text/text_label.h"
#include "engine/assets/bundle.h"
#include "engine/base/errors.h"
#include "engine/interface/canvas.h"
#include "tests/engine/text_fixture.h"

namespace engine {
namespace {

class TextLabelTest : public TextTest {
protected:
    TextLabelTest() {
        GameObject::New("camera").AddComponent<Camera>().flat = true;
        canvas = &GameObject::New("canvas", nullptr, GameObject::Kind::Rect).AddComponent<Canvas>();
    }

    TextLabel& Label(std::string text) {
        auto& object = GameObject::New("label", canvas->transform, GameObject::Kind::Rect);
        auto& label = object.AddComponent<TextLabel>();
        label.Rectangle().SetSizeDelta({400, 200});
        label.style.font = font;
        label.SetText(std::move(text));
        return label;
    }

    Ref<Canvas> canvas;
};

TEST_F(TextLabelTest, AnswersForWhatItIsNow) {
    TextLabel& label = Label("漢字");
    EXPECT_EQ(label.Entries().size(), 2);
    // Two ideographs, each as wide as the text is large, which is 36 here.
    EXPECT_EQ(label.PreferredWidth(), 72);
    label.SetText("a<size=50>b</size> c");
    // Tags make no entries: a, b, the space and c remain. The space is entry 2 and has no corners,
    // while 4 is past the end.
    EXPECT_EQ(label.Entries().size(), 4);
    EXPECT_TRUE(label.PlainCorners(2).empty());
    EXPECT_THROW(label.PlainCorners(4), IndexError);

    label.SetText("漢字");
    const float x = label.PlainCorners(1)[0].position.x;
    label.style.alignment.x = 1;
    // Called for its effect and not its result, so that the corners read next follow the changed
    // style.
    label.Entries();
    // From left to right aligned, the text moves by the free width: 400 - 72 = 328.
    EXPECT_NEAR(label.PlainCorners(1)[0].position.x, x + 400 - 72, 0.01f);
    label.Rectangle().SetSizeDelta({500, 200});
    label.Entries();
    // The rectangle grows around its centre, so 100 more in width move the right edge by only 50,
    // from 400 to 450.
    EXPECT_NEAR(label.PlainCorners(1)[0].position.x, x + 450 - 72, 0.01f);
}

TEST_F(TextLabelTest, LettersCanBeWrittenAndTheirPlainCornersStay) {
    TextLabel& label = Label("漢字");
    // Copies the corners, because the label's own storage is about to be worked on.
    const std::vector<Vertex> plain(label.PlainCorners(1).begin(), label.PlainCorners(1).end());
    for (Vertex& corner : label.Corners(1)) {
        corner.position.y += 5;
        corner.colour.a = 0;
    }
    EXPECT_EQ(label.PlainCorners(1)[0].position, plain[0].position);
    // Asking again in the same frame must return the written corners and not lay them out afresh.
    EXPECT_EQ(label.Corners(1)[0].position.y, plain[0].position.y + 5);
    EXPECT_EQ(label.Corners(0)[0].colour.a, 255);
}

TEST_F(TextLabelTest, HiddenLettersStayHiddenWhenOtherTextsNeedRoomForGlyphs) {
    TextLabel& label = Label("漢字");
    const auto hide = [&] {
        for (Vertex& corner : label.Corners(0)) corner.colour.a = 0;
    };
    hide();
    Step();  // begins another frame
    // The writing of the previous frame no longer counts, so the letter has to be hidden again in
    // this one.
    hide();
    font->DropGlyphs();
    // The drop took the glyphs out of the texture. Rendering has to draw them again and refresh
    // the letters without losing the alpha of 0 that was written this frame.
    label.Render({});
    EXPECT_EQ(label.Corners(0)[0].colour.a, 0);
    EXPECT_TRUE(font->Find(U'漢').drawn);
    // The next frame, in which nobody hides anything, shows the text as it is.
    Step();
    font->DropGlyphs();
    label.Render({});
    EXPECT_EQ(label.Corners(0)[0].colour.a, 255);
}

TEST_F(TextLabelTest, ComesOutOfABundleWithItsFont) {
    constexpr std::string_view prefab = R"({"size": [100, 100], "TextLabel": {"text": "tea",
        "style": {"font": "sans", "size": 20, "overflow": "Ellipsis", "alignment": [0.5, 0.5]}}})";
    const Ref<Bundle> bundle =
        new Bundle("test.bundle", {{"fonts/sans.ttf", FontBytes("truetype/dejavu/DejaVuSans.ttf")},
                                   {"label.json", {prefab.begin(), prefab.end()}}});
    TextLabel& label = *bundle->Load<TextLabel>("label");
    // The name in the prefab must lead to the same font that the bundle hands out, not to a second
    // copy.
    EXPECT_EQ(label.style.font, bundle->Load<Font>("sans"));
    EXPECT_EQ(label.style.overflow, TextStyle::Overflow::Ellipsis);
    // Three letters of size 20 fit into a width of 100, so the ellipsis must not replace the last
    // one.
    EXPECT_TRUE(label.Entries()[2].visible);
}

/// Gives its label a material of its own.
class Tint final : public Component, public IMaterialModifier {
public:
    Ref<Material> ModifyMaterial(const Ref<Material>& source) override {
        // Notes each request and returns the material unchanged, so the list shows when the label
        // asked and with what.
        sources.push_back(source);
        return source;
    }
    std::vector<Ref<Material>> sources;
};

TEST_F(TextLabelTest, DrawsWithTheFontsMaterialUnlessAModifierKnowsBetter) {
    TextLabel& label = Label("漢字");
    EXPECT_EQ(label.GetMaterial(), font->GetMaterial());
    auto& tint = label.gameObject->AddComponent<Tint>();
    Step(3);
    // Three frames bring a single request: the answer is kept until something changes.
    EXPECT_THAT(tint.sources, testing::ElementsAre(font->GetMaterial()));
    const auto other = LoadFont("truetype/dejavu/DejaVuSans.ttf");
    label.style.font = other;
    Step();
    EXPECT_THAT(tint.sources, testing::ElementsAre(font->GetMaterial(), other->GetMaterial()));
    label.MarkMaterialOld();
    Step();
    // Marking the material old forces another request even though the font's material is the same
    // as before.
    EXPECT_EQ(tint.sources.size(), 3);
}

}  // namespace
}  // namespace engine
