/*
 * Checks fades by giving them time by hand and reading the values that reach their materials.
 * FadeIn or FadeOut starts a transition, Update moves it on and passes its state to the material,
 * and fading stops when the time is used up. The last test covers which materials a transition
 * destroys.
 */
#include "game/effects/screen_transition.h"

#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

class ScreenTransitionTest : public EngineTest {
protected:
    /// The values after each of four quarters of a second.
    static std::vector<float> Fade(TransitionMaterial& transition, const std::function<float()>& value) {
        std::vector<float> values;
        // Floats hold quarters exactly, so a fade of one second must end with the fourth update
        // and not one later.
        for (int i = 0; i < 4; ++i) {
            EXPECT_TRUE(transition.IsFading());
            transition.Update(0.25f);
            values.push_back(value());
        }
        EXPECT_FALSE(transition.IsFading());
        return values;
    }
};

TEST_F(ScreenTransitionTest, AColourFadesItsAlpha) {
    ColourFadeMaterial transition;
    const auto shown = [&] { return transition.GetMaterial()->GetColor(MaterialValue::Colour).a; };
    transition.FadeIn(0);
    EXPECT_EQ(transition.colour.a, 1);
    EXPECT_FALSE(transition.IsFading());
    transition.FadeIn(1);
    // Time that runs backwards must not push the alpha below zero.
    transition.Update(-3);
    EXPECT_EQ(shown(), 0);
    transition.FadeOut(1);
    EXPECT_THAT(Fade(transition, shown), ElementsAre(0.75f, 0.5f, 0.25f, 0));
}

TEST_F(ScreenTransitionTest, ASavedFadeGoesOn) {
    ColourFadeMaterial transition, restored;
    transition.colour = {1, 0.5f, 0, 1};
    transition.FadeOut(2);
    // A quarter of the two seconds passes before saving and a quarter after, so an alpha of 0.5
    // needs the elapsed time to be saved along with the colour.
    transition.Update(0.5f);
    ByteStreamWriter writer(1000);
    writer.Value(transition);
    ByteStreamReader reader(writer.Written());
    reader.Value(restored);
    restored.Update(0.5f);
    EXPECT_EQ(restored.colour, Color(1, 0.5f, 0, 0.5f));
    EXPECT_TRUE(restored.IsFading());
}

TEST_F(ScreenTransitionTest, AWipePassesTheMaskAndItsSoftEdge) {
    ScreenFadeMaterial transition;
    const auto told = [&] { return transition.GetMaterial()->GetVector(MaterialValue::MaskWipe); };
    const auto mask = MakeOwned<Texture>(8, 4);
    transition.SetTexture(mask);
    transition.SetSoftness(0.5f);
    transition.FadeOut(0);
    transition.Update(0);
    // These are the mask's width and height, the progress and the softness. A wipe ends at 1 plus
    // the softness, here 1.5, which takes its soft edge past the end.
    EXPECT_EQ(told(), Vector4(8, 4, 1.5f, 0.5f));
    transition.SetSoftness(0);
    transition.FadeOut(1);
    EXPECT_EQ(transition.Progress(), 1.5f);  // until the first update
    EXPECT_THAT(Fade(transition, [&] { return told().z; }), ElementsAre(0.25f, 0.5f, 0.75f, 1));
    transition.SetSoftness(2);
    transition.SetProgress(9);
    EXPECT_EQ(transition.Progress(), 2);
}

TEST_F(ScreenTransitionTest, KeepsOnlyItsOwnMaterial) {
    const auto others = MakeOwned<Material>(Shader::Find("fade"));
    Ref<Material> own;
    {
        ColourFadeMaterial first, second{Ref<Material>(others)};
        // The first made this material and takes it along when the block ends. The second was
        // given one from outside and must leave it alone, even when released.
        own = first.GetMaterial();
        EXPECT_THROW(first.CheckReleased(), StateError);
        second.FadeIn(1);
        second.Release();
        EXPECT_FALSE(second.IsFading());
        EXPECT_THROW(second.Update(0), NullReference);
    }
    Step();
    EXPECT_FALSE(own);
    EXPECT_TRUE(others);
    EXPECT_THROW(ColourFadeMaterial("no-such-shader"), ArgumentError);
    EXPECT_THROW(ScreenFadeMaterial{Ref<Material>()}, ArgumentError);
}

}  // namespace
}  // namespace mirelane
