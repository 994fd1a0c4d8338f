/*
 * Draws small pictures through shaders and compares the pixels read back with values worked out by
 * hand. Over is the shared path: it fills a target of one pixel, blits one pixel over it with the
 * given material and reads the result. The ripple case needs a row of pixels and so has its own
 * target. Values set on a material stay between draws, so the wipe and ripple cases keep one
 * material and set again just what differs.
 */
#include "tests/pictures/drawn_test.h"

namespace engine {
namespace {

class ShaderTest : public DrawnTest {
protected:
    // One pixel drawn over another one.
    static Color32 Over(Color32 below, const Ref<Material>& material, Color32 above) {
        const auto target = MakeOwned<RenderTexture>(1, 1);
        Graphics::Clear(target, below);
        Graphics::Blit(TextureOf(1, 1, {above}), target, material);
        return Graphics::Read(target).At(0, 0);
    }
    static Color32 Over(Color32 below, std::string_view shader, Color32 above) {
        return Over(below, MakeOwned<Material>(Shader::Find(shader)), above);
    }
};

TEST_F(ShaderTest, AllAreFoundAndRun) {
    for (const std::string_view name : shaderNames) {
        ASSERT_TRUE(Shader::Find(name)) << name;
        EXPECT_NO_THROW(Over(black, name, white)) << name;
    }
    // Names are matched by case: "sprite" is drawn with below, while "Sprite" finds nothing.
    EXPECT_FALSE(Shader::Find("Sprite"));
}

TEST_F(ShaderTest, MaterialsKnowWhatTheirShaderUses) {
    const auto text = MakeOwned<Material>(Shader::Find("text"));
    EXPECT_TRUE(text->Has(MaterialValue::FaceColour));
    EXPECT_TRUE(text->Has(MaterialValue::OutlineAmount));
    EXPECT_FALSE(text->Has(MaterialValue::Mask));
    EXPECT_TRUE(MakeOwned<Material>(Shader::Find("ripple-scene"))->Has(MaterialValue::RipplePoints));
    EXPECT_FALSE(MakeOwned<Material>()->Has(MaterialValue::Colour));
}

TEST_F(ShaderTest, PicturesMeetWhatIsBelow) {
    const Color32 below{200, 100, 0}, above{100, 50, 250, 128};
    // With alpha 128 about half of the upper colour counts: red is 100 * 0.5 + 200 * 0.5 = 150.
    // Adding gives 200 + 50 = 250, and multiplying gives 200 * (0.5 + 0.5 * 100 / 255) = 139.
    EXPECT_EQ(Over(below, "sprite", above), Color32(150, 75, 125));
    EXPECT_EQ(Over(below, "sprite-add", above), Color32(250, 125, 125));
    EXPECT_EQ(Over(below, "sprite-multiply", above), Color32(139, 60, 0));
    EXPECT_EQ(Over(below, "copy", white), white);
}

TEST_F(ShaderTest, AWipeBeginsWithAllAndEndsWithNothing) {
    const auto wipe = MakeOwned<Material>(Shader::Find("wipe"));
    struct Case {
        std::uint8_t mask;
        float progress, softness;
        int left;
    };
    // What is left is 1 - (progress - mask) / softness, held between 0 and 1, with the mask taken
    // as 0 to 1: mask 0 at progress 0.25 and softness 0.5 leaves half, 127. A soft wipe therefore
    // has to run to 1 + softness before the brightest mask is gone. With softness 0 the ends are
    // exact: progress 0 still shows mask 0, and progress 1 hides mask 255.
    for (const auto& [mask, progress, softness, left] : {Case{0, 0, 0, 255},
                                                         {0, 0.1f, 0, 0},
                                                         {255, 0.9f, 0, 255},
                                                         {255, 1, 0, 0},  //
                                                         {0, 0, 0.5f, 255},
                                                         {0, 0.25f, 0.5f, 127},
                                                         {255, 1.25f, 0.5f, 127},
                                                         {255, 1.5f, 0.5f, 0}}) {
        const auto texture = TextureOf(1, 1, {{mask, mask, mask}});
        wipe->SetTexture(MaterialValue::Mask, texture);
        wipe->SetVector(MaterialValue::MaskWipe, {1, 1, progress, softness});
        EXPECT_NEAR(Over(black, wipe, white).r, left, 1) << int{mask} << ' ' << progress << ' ' << softness;
    }
}

TEST_F(ShaderTest, ARingBeginsGentlyAndThenPushesThePicture) {
    constexpr int width = 64;
    // Neighbours differ by 4, so a change of grey tells how far the picture has moved: more than 8
    // means over two pixels. The last grey is 63 * 4 = 252, which still fits a byte.
    std::vector<Color32> greys;
    for (int i = 0; i < width; ++i)
        greys.emplace_back(std::uint8_t(i * 4), std::uint8_t(i * 4), std::uint8_t(i * 4));
    const auto still = TextureOf(width, 1, greys);
    const auto rings = MakeOwned<Material>(Shader::Find("ripple-scene"));
    rings->SetFloat(MaterialValue::RippleCount, 1);
    rings->SetFloat(MaterialValue::RippleA, 6);
    rings->SetFloat(MaterialValue::RippleB, 0.34f);
    rings->SetFloat(MaterialValue::RippleC, 2.6f);
    rings->SetFloat(MaterialValue::RippleAmplitude, 0.07f);
    rings->SetFloat(MaterialValue::RippleAspect, 1);
    rings->SetVector(MaterialValue::RippleVector, {1, 1, 0, 0});
    rings->SetArray(MaterialValue::RippleValues, std::array{0.0f});
    const auto pushedBy = [&](float strength) {
        rings->SetArray(MaterialValue::RipplePoints, std::array{Vector4{0.5f, 0.5f, strength, 1}});
        const auto target = MakeOwned<RenderTexture>(width, 1);
        Graphics::Blit(still, target, rings);
        const Picture seen = Graphics::Read(target);
        int most = 0;
        for (int i = 0; i < width; ++i)
            most = std::max(most, std::abs(seen.At(i, 0).r - greys[static_cast<std::size_t>(i)].r));
        return most;
    };
    EXPECT_LE(pushedBy(0), 1);
    EXPECT_LE(pushedBy(0.003f), 3);  // a frame later
    EXPECT_GT(pushedBy(0.02f), 8);
}

}  // namespace
}  // namespace engine
