/*
 * Checks what a TextLabelView does to the letters of its RichTextLabel. The tests set a text,
 * change the states, the view's own colour or its parents, step one frame and then read colours
 * and positions from the label's corners. Alphas from the different sources are multiplied, and
 * the product is cut, not rounded, when it becomes a byte. The last test leaves the view aside and
 * looks at the materials that label effects make from one font.
 */
#include "tests/message/message_fixture.h"

namespace mirelane {
namespace {

class TextLabelViewTest : public MessageTextTest {
protected:
    // The label hangs below a parent of its own, so a test can put a view above it or move it out
    // from under that view.
    TextLabelViewTest() {
        parent = &GameObject::New("parent", canvas.Get(), GameObject::Kind::Rect);
        label = &Label(&parent->GetTransform());
        view = &label->gameObject->AddComponent<TextLabelView>();
    }
    // The first of a letter's corners speaks for the whole letter.
    Color32 ColourOf(std::size_t letter) { return label->Corners(letter)[0].colour; }

    Ref<GameObject> parent;
    Ref<RichTextLabel> label;
    Ref<TextLabelView> view;
};

TEST_F(TextLabelViewTest, LettersAreShownAsTheirStatesSay) {
    view->SetText("a <color=#f9ffff>b</color><color=#fafafa>c</color>");
    // Markup takes no state but the space does: "a bc" makes four, so b is letter 2 and c is
    // letter 3.
    ASSERT_EQ(view->states.size(), 4u);
    EXPECT_FALSE(view->states[1]);  // nobody sees a space
    view->ForEachState([](DisplayObjectState& state) {
        state.colour = {1, 0, 0, 0.5f};
        state.alphaFactor = 0.5f;
        state.scale = {2, 2, 1};
        state.offset = {5, 0};
    });
    Step();
    // The alpha is 0.5 * 0.5 * 255 = 63.75, which becomes 63.
    EXPECT_EQ(ColourOf(0), (Color32{255, 0, 0, 63}));
    EXPECT_EQ(ColourOf(2), (Color32{249, 255, 255, 63}));  // the markup's colour stays
    EXPECT_EQ(ColourOf(3), (Color32{255, 0, 0, 63}));      // nearly white is none
    const Vector3 plain = label->PlainCorners(2)[1].position;
    // The scale of z is 1, so subtracting plain.z undoes the doubling that the product gives z as
    // well.
    EXPECT_EQ(label->Corners(2)[1].position, plain * 2 + Vector3(5, 0, -plain.z));
}

TEST_F(TextLabelViewTest, ItsColourGoesToTheFaceAndTheLetters) {
    view->SetText("a b");
    view->SetColour({1, 0, 0, 1});
    view->SetAlpha(0.5f);
    Step();
    // Half of 255 is 127.5 and becomes 127 in the letter, while the face keeps the exact 0.5.
    EXPECT_EQ(ColourOf(2), (Color32{255, 0, 0, 127}));
    EXPECT_EQ(label->effect->faceColour, (Color{1, 0, 0, 0.5f}));
}

TEST_F(TextLabelViewTest, TextsFadeWithTheirParent) {
    view->SetText("a");
    auto& above = parent->AddComponent<ViewComponent>();
    above.colour.a = 0.5f;
    above.alphaFactor = 0.5f;
    Step();
    EXPECT_EQ(ColourOf(0).a, 63);
    // First both values of the parent count, 0.5 * 0.5, giving 63. With the flag its colour's
    // alpha drops out and 127 is left; below the canvas nothing dims the text.
    view->useParentAlphaFactorOnly = true;
    Step();
    EXPECT_EQ(ColourOf(0).a, 127);
    label->transform->SetParent(canvas.Get());
    Step();
    EXPECT_EQ(ColourOf(0).a, 255);
}

TEST_F(TextLabelViewTest, LabelsOfOneFontHaveTheirOwnLook) {
    auto& effect = *label->effect;
    auto& other = *Label().effect;
    effect.faceColour = {0, 1, 0, 1};
    effect.layerEnabled = false;
    const Ref<Material> source = font->GetMaterial();
    // Both effects start from the same source material, so a change that leaked into it would show
    // in the other label.
    const Ref<Material> own = effect.ModifyMaterial(source), others = other.ModifyMaterial(source);
    EXPECT_EQ(own->GetColor(MaterialValue::FaceColour), effect.faceColour);
    EXPECT_EQ(others->GetColor(MaterialValue::FaceColour), Color::White());
    EXPECT_FALSE(own->HasKeyword(Keyword::Outline));
    EXPECT_TRUE(others->HasKeyword(Keyword::Outline));

    effect.SetEnabled(false);
    // A disabled effect hands back the very material it was given.
    EXPECT_EQ(effect.ModifyMaterial(source), source);
}

}  // namespace
}  // namespace mirelane
