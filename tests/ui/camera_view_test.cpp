/*
 * Adds cameras one by one and checks that a view stays without a texture until the fourth is
 * there, and then shows that camera's.
 */
#include "game/effects/render_camera.h"
#include "game/platform/system_manager.h"
#include "game/ui/groups/camera_view_group.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

TEST_F(UiTest, APageShowsWhatTheFourthCameraSees) {
    const auto picture = [this] {
        GameObject& object =
            GameObject::New("view", &manager->mainRoot->GetTransform(), GameObject::Kind::Rect);
        // The texture is read as soon as the group is added, with no frame between.
        auto& image = object.AddComponent<RawImage>();
        object.AddComponent<CameraViewGroup>();
        return image.texture;
    };
    // It lacks most of what a system manager needs, but not its cameras.
    auto& system = GameObject::New("system").AddComponent<SystemManager>();
    TakeErrors();
    for (int i = 0; i < 4; ++i) {
        // Checked before each camera is added, so with none, one, two and three.
        EXPECT_FALSE(picture());
        GameObject& camera = GameObject::New("camera");
        camera.AddComponent<Camera>();
        camera.AddComponent<RenderCamera>();
        system.cameraSet.emplace_back(&camera);
    }
    const Ref<Texture> seen = system.cameraSet[3]->GetComponent<RenderCamera>()->ScreenTexture().GetTexture();
    // Keeps the comparison below from passing with two empty textures.
    EXPECT_TRUE(seen);
    EXPECT_EQ(picture(), seen);
}

}  // namespace
}  // namespace mirelane
