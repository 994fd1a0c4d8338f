/*
 * Checks that materials keep separate values, that renderers tint a copy of a shared material, and
 * that cameras convert between world and screen. Materials are made and owned by the tests, which
 * change one and then look at the others. The camera tests go to the screen and back, so the two
 * directions check each other.
 */
#include "engine/base/errors.h"
#include "engine/pictures/camera.h"
#include "engine/pictures/material.h"
#include "engine/pictures/renderer.h"
#include "engine/scene/transform.h"
#include "tests/support/engine_test.h"

namespace engine {
namespace {

using testing::ElementsAre;

class PicturesTest : public EngineTest {};

TEST_F(PicturesTest, MaterialsKeepTheirValuesApart) {
    const auto texture = MakeOwned<Texture>(2, 1);
    const auto first = MakeOwned<Material>();
    EXPECT_EQ(first->GetColor(MaterialValue::Colour), Color::White());
    // A new material already has values, and they differ from slot to slot.
    EXPECT_EQ(first->GetVector(MaterialValue::DisplayState), Vector4(0, 0, 1, 0));
    first->SetColor(MaterialValue::Colour, {1, 0, 0, 0.5f});
    first->SetTexture(MaterialValue::Mask, texture);
    first->SetArray(MaterialValue::RippleValues, std::array{1.0f, 2.0f});
    first->SetKeyword(Keyword::Outline);

    // The copy takes numbers, textures and keywords as they are now; the Amount set afterwards
    // does not reach it.
    const auto copy = MakeOwned<Material>(*first);
    first->SetFloat(MaterialValue::Amount, 0.25f);
    EXPECT_EQ(copy->GetFloat(MaterialValue::Amount), 1);
    EXPECT_EQ(copy->GetTexture(MaterialValue::Mask), Ref<Texture>(texture));
    EXPECT_TRUE(copy->HasKeyword(Keyword::Outline));

    const auto other = MakeOwned<Material>();
    other->CopyValuesFrom(*first);
    EXPECT_EQ(other->GetColor(MaterialValue::Colour), Color(1, 0, 0, 0.5f));
    // Setting two numbers leaves the third at 0.
    EXPECT_THAT(other->Numbers(MaterialValue::RippleValues).first(3), ElementsAre(1, 2, 0));
    // CopyValuesFrom leaves keywords out, unlike the copy constructor.
    EXPECT_FALSE(other->HasKeyword(Keyword::Outline));

    // A slot takes one kind of value, so a number for a texture slot is refused, as are the
    // reverse and an empty array.
    EXPECT_THROW(first->SetFloat(MaterialValue::Mask, 1), ArgumentError);
    EXPECT_THROW(first->SetTexture(MaterialValue::Colour, texture), ArgumentError);
    EXPECT_THROW(first->SetArray(MaterialValue::RippleValues, std::span<const float>()), ArgumentError);
}

TEST_F(PicturesTest, RenderersTintTheirOwnCopy) {
    const auto shared = MakeOwned<Material>();
    Renderer& one = GameObject::New("one").AddComponent<SpriteRenderer>();
    Renderer& two = GameObject::New("two").AddComponent<SpriteRenderer>();
    one.SetMaterial(Ref<Material>(shared));
    two.SetMaterial(Ref<Material>(shared));
    // Asking for the material gives the renderer its own copy. Asking again must answer the same
    // one, or the tint would be lost.
    const Ref<Material> own = one.GetMaterial();
    own->SetColor(MaterialValue::Colour, Color::Black());
    EXPECT_EQ(one.GetMaterial(), own);
    EXPECT_EQ(shared->GetColor(MaterialValue::Colour), Color::White());
    EXPECT_EQ(two.GetMaterial()->GetColor(MaterialValue::Colour), Color::White());
    Destroy(one.gameObject);
    Step();
    // The renderer's end must not take the shared material with it, which belongs to the test.
    EXPECT_TRUE(shared);
}

TEST_F(PicturesTest, CamerasTurnWorldIntoScreenAndBack) {
    Camera& camera = GameObject::New("camera").AddComponent<Camera>();
    camera.transform->SetPosition({0, 0, -100});
    // The middle of a screen of 1920 by 1080, with the distance from the camera as z.
    EXPECT_EQ(camera.WorldToScreen({0, 0, 0}), Vector3(960, 540, 100));
    // At 60 degrees the upper edge lies at the tangent of 30.
    EXPECT_NEAR(camera.WorldToScreen({0, 57.735f, 0}).y, 1080, 0.01f);

    camera.transform->SetPosition({30, 5, -20});
    camera.LookAt({0, 0, 10});
    const auto target = MakeOwned<RenderTexture>(400, 100);
    camera.target = target;
    // The right half of a target 400 wide runs from 200 to 400, so what the camera looks at
    // appears at 300, and at half the height, 50.
    camera.viewport = {0.5f, 0, 0.5f, 1};
    const Vector3 place = camera.WorldToScreen({0, 0, 10});
    EXPECT_NEAR(place.x, 300, 0.01f);
    EXPECT_NEAR(place.y, 50, 0.01f);
    const Vector3 point{2, -3, 12};
    const Vector3 screen = camera.WorldToScreen(point);
    // The z of the screen point carries the depth, without which the way back would give no single
    // point.
    EXPECT_LT(Length(camera.ScreenToWorld(screen) - point), 1e-3f);
    const Ray ray = camera.ScreenRay(screen.XY());
    // The cross product of parallel directions is zero, so the ray leads through the point.
    EXPECT_LT(Length(Cross(ray.direction, Normalised(point - ray.origin))), 1e-4f);

    const Quaternion turned = camera.transform->Rotation();
    // Its own position gives no direction to look in, so the rotation stays.
    camera.LookAt(camera.transform->Position());
    EXPECT_EQ(camera.transform->Rotation(), turned);
}

}  // namespace
}  // namespace engine
