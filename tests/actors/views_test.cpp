/*
 * Checks that views bring sprites, a second texture and lists of numbers to the screen through
 * materials. The sprite case builds a bundle in memory, instantiates a prefab from it and compares
 * what the view holds before and after some frames. The other two cases need no frames: they write
 * through a view and read the result back from the material at once.
 */
#include "engine/assets/bundle.h"
#include "engine/pictures/encode.h"
#include "engine/prefab/prefab.h"
#include "game/actors/views/interface_views.h"
#include "game/actors/views/sprite_view.h"
#include "tests/support/dispatcher_driver.h"
#include "tests/support/engine_test.h"
#include "tests/support/to_bytes.h"

namespace mirelane {
namespace {

class ViewsTest : public EngineTest {
protected:
    ViewsTest() {
        GameObject::New("dispatcher").AddComponent<UpdateDispatcher>();
        GameObject::New("driver").AddComponent<DispatcherDriver>();
    }
};

TEST_F(ViewsTest, ASpriteShowsItsAnimationAtOnce) {
    const Ref<Bundle> bundle = new Bundle(
        "test.bundle",
        {{"moth.png", EncodePng(Picture::Filled(4, 2, {255, 0, 0, 255}))},
         {"fly.clip",
          ToBytes(R"({"SpriteRenderer.sprite": {"0": "moth"}, "position": {"0": [0, 0], "1": [4, 0]}})")},
         {"moth.json", ToBytes(R"({
             "SpriteView": {}, "SpriteRenderer": {},
             "Animator": {"enabled": false, "states": [{"name": "sit"}, {"name": "fly", "clip": "fly"}]}})")}});
    SpriteView& moth = Instantiate(bundle->Load<SpriteView>("moth"));
    EXPECT_EQ(moth.SpriteSize(), Vector2());
    // No frame runs between this call and the checks, so the pose has to be applied inside it,
    // although the animator was loaded disabled. Starting at 0.5 of a clip that goes from 0 to 4
    // in one second gives x = 2.
    moth.PlayAnimation("fly", 0.5f);
    EXPECT_EQ(moth.SpriteSize(), Vector2(4, 2));
    EXPECT_EQ(moth.transform->LocalPosition(), Vector3(2, 0));

    moth.offset = {1, 2, 3};
    moth.SetColour({1, 0, 0, 0.5f});
    moth.ApplyShaderByName("sprite-grey");
    const auto material = moth.GetMaterial();
    moth.ApplyShaderByName("sprite-grey");
    // Neither a repeated name nor an unknown one may replace the material, which is why the
    // instance taken above is compared after the frames.
    moth.ApplyShaderByName("no such shader");
    // Two quarters on top of the 0.5 reach the last key, x = 4.
    Step(2, 0.25f);
    EXPECT_EQ(moth.GetMaterial(), material);
    EXPECT_EQ(moth.materialView->material, material);
    EXPECT_EQ(material->GetVector(MaterialValue::Offset), (Vector4{1, 2, 3, 0}));
    EXPECT_EQ(moth.sprite->color, (Color{1, 0, 0, 0.5f}));
    EXPECT_EQ(moth.transform->LocalPosition(), Vector3(4, 0));
}

TEST_F(ViewsTest, ASecondPictureIsSeenOnItsOwnImageOnly) {
    GameObject& object = GameObject::New("image", nullptr, GameObject::Kind::Rect);
    object.AddComponent<RawImage>();
    const Ref<Texture> snow = new Texture(1, 1);
    auto& view = object.AddComponent<RawImageView>();
    view.SetSecondaryTexture(snow);
    EXPECT_EQ(view.image->GetMaterial()->GetTexture(MaterialValue::SecondTexture), snow);
    // The view has to write to a material of its own, or the texture would show on other images
    // that use the default one.
    EXPECT_FALSE(Material::Default()->GetTexture(MaterialValue::SecondTexture));
}

TEST_F(ViewsTest, ListsReachTheMaterialNumberByNumber) {
    auto& view = GameObject::New("view").AddComponent<MaterialView>();
    const std::vector<Color> none, colours{{1, 0, 0, 0.5f}, {0, 1, 0, 1}};
    view.Set(MaterialValue::RipplePoints, none);  // without a material not even this is an error

    const Owned material = MakeOwned<Material>();
    view.material = material;
    view.Set(MaterialValue::RipplePoints, colours);
    view.Set(MaterialValue::RippleValues, std::vector{3.0f, 4.0f});
    // Each colour becomes four floats in the order r, g, b, a, so two colours fill the first eight
    // numbers.
    EXPECT_TRUE(std::ranges::equal(material->Numbers(MaterialValue::RipplePoints).first(8),
                                   std::vector<float>{1, 0, 0, 0.5f, 0, 1, 0, 1}));
    EXPECT_TRUE(
        std::ranges::equal(material->Numbers(MaterialValue::RippleValues).first(2), std::vector{3.0f, 4.0f}));
    EXPECT_THROW(view.Set(MaterialValue::RipplePoints, none), ArgumentError);
}

}  // namespace
}  // namespace mirelane
