/*
 * Checks which pixels a camera fills on a screen of 16 by 12, and which of several things on one
 * spot lies in front. The tests place cameras and sprites, let a frame pass and compare single
 * pixels. Two of them read through a lambda that makes a new frame at each call, so a change to
 * the scene shows in the very next check.
 */
#include "tests/pictures/drawn_test.h"

namespace engine {
namespace {

using testing::ElementsAre;

class CameraTest : public DrawnTest {
protected:
    const Owned<Texture> redDot = TextureOf(1, 1, {red}), greenDot = TextureOf(1, 1, {green}),
                         blueDot = TextureOf(1, 1, {blue});
};

TEST_F(CameraTest, SeesWhatStandsBeforeIt) {
    Camera& camera = GameObject::New("camera").AddComponent<Camera>();
    camera.background = {0, 0, 1, 1};
    camera.transform->SetPosition({0, 0, -10});
    SpriteRenderer& dot = Show(redDot, {0, 2, 0});
    dot.transform->SetLocalScale({3, 3, 1});
    const Vector3 place = camera.WorldToScreen(dot.transform->Position());
    EXPECT_GT(place.y, 6);
    // The place is worked out once, while the camera stands at z -10, and isn't followed later.
    // The scale of 3 leaves room for rounding it to whole pixels.
    const auto seen = [&] { return Frame().At(ToInt(place.x), ToInt(place.y)); };
    EXPECT_EQ(seen(), red);
    dot.gameObject->layer = 13;  // cameras leave it out
    EXPECT_EQ(seen(), blue);
    dot.gameObject->layer = 7;
    // From z 10 the camera looks away from the dot at z 0, so its ground shows there.
    camera.transform->SetPosition({0, 0, 10});
    EXPECT_EQ(seen(), blue);
}

TEST_F(CameraTest, WhatIsSortedHigherLiesInFront) {
    FlatCamera();
    SpriteRenderer& first = Show(redDot, {0.5f, 0.5f, 0});
    SpriteRenderer& second = Show(greenDot, {0.5f, 0.5f, 50});
    // One unit centred on 0.5 covers 0 to 1, which is pixel (8, 6) when the middle of the screen
    // is (8, 6).
    const auto inFront = [&] { return Frame().At(8, 6); };
    EXPECT_EQ(inFront(), green);
    first.sortingOrder = 1;
    EXPECT_EQ(inFront(), red);
    first.sortingOrder = 0;
    EXPECT_EQ(inFront(), green);
    second.sortingOrder = -1;
    EXPECT_EQ(inFront(), red);
    // The layer outranks the order, as second still has the order -1.
    second.sortingLayer = SortingLayer::Front;
    EXPECT_EQ(inFront(), green);
    second.SetEnabled(false);
    EXPECT_EQ(inFront(), red);
}

TEST_F(CameraTest, TheFirstHookMayStillChangeTheTarget) {
    Camera& camera = GameObject::New("camera").AddComponent<Camera>();
    camera.background = {1, 0, 0, 1};
    const auto target = MakeOwned<RenderTexture>(1, 1);
    Color32 afterwards;
    camera.beforeDraw = [&] { camera.target = target; };
    camera.afterDraw = [&] {
        EXPECT_EQ(Graphics::Target(), Ref<RenderTexture>(target));
        afterwards = Graphics::Read(target).At(0, 0);
        camera.target = {};
    };
    // The frame has to come first, since its hooks fill `afterwards`.
    EXPECT_EQ(Frame().At(0, 0), black);
    EXPECT_EQ(afterwards, red);
    EXPECT_EQ(Graphics::Target(), nullptr);
}

TEST_F(CameraTest, CanvasesLieOverTheScene) {
    FlatCamera();
    Camera& scene = GameObject::New("scene").AddComponent<Camera>();
    scene.background = {0, 0, 1, 1};
    scene.viewport = {0, 0, 0.5f, 1};
    static Ref<Material> material;
    material = new Material(Shader::Find("interface"));
    // The hook is a plain function pointer, so the lambda can't capture and reaches the material
    // through a static. The former hook is put back, or later tests would draw the band too.
    const auto before = std::exchange(
        Camera::drawCanvases, +[](const Camera&) {
            Mesh band;
            band.AddQuad({-8, -6, 16, 1});
            // What changes between two meshes reaches only the second.
            material->SetColor(MaterialValue::Colour, {1, 0, 0, 1});
            // The cut leaves x from -8 to -5, which are the pixels 0 to 2 of the lowest row.
            Draw(band, {}, material, {}, Rect{-8, -6, 3, 12});
            material->SetColor(MaterialValue::Colour, {0, 1, 0, 1});
            Draw(band, Matrix4::Of({0, 1, 0}, {}, {1, 1, 1}), material);
        });
    const Picture picture = Frame();
    Camera::drawCanvases = before;
    EXPECT_EQ(picture.At(2, 0), red);
    EXPECT_EQ(picture.At(3, 0), blue);  // cut off
    EXPECT_EQ(picture.At(2, 1), green);
    EXPECT_EQ(picture.At(15, 1), green);
    EXPECT_EQ(picture.At(7, 2), blue);
    EXPECT_EQ(picture.At(8, 2), black);
}

}  // namespace
}  // namespace engine
