/*
 * Checks when a graphic rebuilds its mesh, which material it answers, when a material modifier is
 * asked, how a sprite sets the size and what stops a fade. The graphics hang on the fixture's
 * canvas; a test changes one, runs frames with Step and compares a count or a value with the one
 * before.
 */
#include "engine/interface/graphic_tweens.h"
#include "tests/engine/interface_fixture.h"

using namespace engine;

namespace {

// Counts its builds and still delivers a quad over its own rectangle, so it goes through the frame
// like a graphic that shows something.
struct CountingGraphic : Graphic {
    void BuildMesh(Mesh& mesh) override {
        ++built;
        mesh.AddQuad(GetRect());
    }
    int built = 0;
};

}  // namespace

TEST_F(InterfaceTest, MeshIsBuiltOnlyAfterAChange) {
    auto& object = GameObject::New("graphic", canvas->transform, GameObject::Kind::Rect);
    auto& graphic = object.AddComponent<CountingGraphic>();
    // Counts over three frames, so a graphic that wrongly rebuilt in each frame would answer 3
    // instead of 1.
    const auto builtBy = [&](auto change) {
        const int before = graphic.built;
        change();
        Step(3);
        return graphic.built - before;
    };
    // A new graphic owes its first mesh without any change.
    EXPECT_EQ(builtBy([] {}), 1);
    EXPECT_EQ(builtBy([] {}), 0);
    EXPECT_EQ(builtBy([&] { graphic.transform->SetLocalPosition({5, 5}); }), 0) << "the same shape elsewhere";
    EXPECT_EQ(builtBy([&] { graphic.Rectangle().SetSizeDelta({5, 5}); }), 1);
    EXPECT_EQ(builtBy([&] { graphic.color.a = 0.5f; }), 1);
    EXPECT_EQ(builtBy([&] { graphic.MarkMeshOld(); }), 1);
    // Marking is not enough: while the graphic is disabled, nothing is built.
    EXPECT_EQ(builtBy([&] { graphic.SetEnabled(false), graphic.MarkMeshOld(); }), 0);
}

TEST_F(InterfaceTest, GraphicWithoutALivingMaterialAnswersTheDefaultOne) {
    Image& image = Box("image", {0, 0, 10, 10});
    const auto standard = image.GetMaterial();
    ASSERT_TRUE(standard);
    auto own = MakeOwned<Material>();
    image.SetMaterial(own);
    EXPECT_EQ(image.GetMaterial(), Ref<Material>(own));
    // Resetting the owner ends the material although the image still refers to it, so the image
    // must fall back to the default.
    own.Reset();
    Step();
    EXPECT_EQ(image.GetMaterial(), standard);
}

TEST_F(InterfaceTest, ModifierIsAskedOnceForEachMarkedMaterial) {
    struct Modifier : Component, IMaterialModifier {
        Ref<Material> ModifyMaterial(const Ref<Material>& source) override {
            sources.push_back(source);
            return source;
        }
        std::vector<Ref<Material>> sources;
    };
    Image& image = Box("image", {0, 0, 10, 10});
    auto& modifier = image.gameObject->AddComponent<Modifier>();
    // The second frame shows that an unmarked material is not asked about again.
    Step(2);
    EXPECT_EQ(modifier.sources.size(), 1u);
    image.MarkMaterialOld();
    Step(2);
    EXPECT_EQ(modifier.sources.size(), 2u);
}

TEST_F(InterfaceTest, NativeSizeIsThatOfTheSpriteInPixels) {
    const auto texture = MakeOwned<Texture>(64, 64);
    const auto sprite = MakeOwned<Sprite>(texture, Rect{8, 8, 40, 20});
    Image& image = Box("image", {0, 0, 10, 10});
    image.Rectangle().Fill();
    image.SetNativeSize();
    EXPECT_EQ(image.Rectangle().Size(), Vector2(1920, 1080)) << "nothing to take it from";
    image.sprite = sprite;
    image.SetNativeSize();
    EXPECT_EQ(image.Rectangle().Size(), Vector2(40, 20));
    // A size delta equal to the size means that the anchors no longer span the canvas, as Fill had
    // left them.
    EXPECT_EQ(image.Rectangle().SizeDelta(), Vector2(40, 20));
}

TEST_F(InterfaceTest, FadeIsKilledByItsGraphicNotByTheTransform) {
    Image& image = Box("image", {0, 0, 10, 10});
    // Runs from 1 to 0 in one second: a quarter of a second leaves 0.75, and without the second
    // KillOn the next quarter would leave 0.5.
    Tweens::Alpha(image, 0, 1).SetEase(Ease::Linear);
    Tweens::KillOn(image.transform);
    Step(1, 0.25f);
    EXPECT_FLOAT_EQ(image.color.a, 0.75f);
    Tweens::KillOn(&image);
    Step(1, 0.25f);
    EXPECT_FLOAT_EQ(image.color.a, 0.75f);
}

TEST_F(InterfaceTest, CanvasInCameraModeNeedsACamera) {
    auto& object = GameObject::New("second canvas", nullptr, GameObject::Kind::Rect);
    object.AddComponent<Canvas>().mode = Canvas::Mode::Camera;
    Step();
    EXPECT_EQ(TakeErrors().size(), 1u);
}
