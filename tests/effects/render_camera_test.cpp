/*
 * Checks how a camera's picture reaches the screen or a texture, by reading back single pixels.
 * The fixture builds a camera with a red background whose RenderCamera has an image as its target;
 * a test asks for a capture or sets a mode, lets a frame pass and reads the result. Letterbox
 * bars, scaled copies between textures and the scaling of a canvas are tried on objects of their
 * own.
 */
#include "game/effects/render_camera.h"

#include "engine/app/screen.h"
#include "engine/interface/canvas.h"
#include "game/platform/system_manager.h"
#include "tests/pictures/drawn_test.h"

namespace mirelane {
namespace {

class RenderCameraTest : public DrawnTest {
protected:
    RenderCameraTest() {
        // Made asleep so that the background and the target are set before the components enter
        // the scene.
        GameObject& object = GameObject::NewAsleep("camera");
        object.AddComponent<Camera>().background = {1, 0, 0, 1};
        render = &object.AddComponent<RenderCamera>();
        render->target = &GameObject::New("view", nullptr, GameObject::Kind::Rect).AddComponent<RawImage>();
        object.EnterScene();
    }
    RenderCamera* render;
};

TEST_F(RenderCameraTest, KeepsAFrameThatIsSeenAllTheSame) {
    render->RequestCapture();
    Step();
    ASSERT_TRUE(render->captured);
    EXPECT_EQ(Graphics::Read(render->captureTexture.GetRenderTexture()).At(5, 5), (Color32{255, 0, 0, 255}));
    EXPECT_EQ(Display::Read().At(5, 5), (Color32{255, 0, 0, 255}));
    EXPECT_FALSE(render->GetComponent<Camera>()->target);
}

TEST_F(RenderCameraTest, CopiesWithTheMaterialOfItsCopier) {
    const auto dim = MakeOwned<Material>(Shader::Find("copy"));
    // The copy is multiplied by this colour: red times (0, 1, 1) is black, which shows that the
    // copier's material was used.
    dim->SetColor(MaterialValue::Colour, {0, 1, 1, 1});
    render->copier->material = dim;
    render->RequestCapture();
    Step();
    EXPECT_EQ(Graphics::Read(render->captureTexture.GetRenderTexture()).At(5, 5), (Color32{0, 0, 0, 255}));
}

TEST_F(RenderCameraTest, DrawsIntoAPictureWhenTold) {
    render->SetMode(true);
    Step();
    EXPECT_EQ(Graphics::Read(render->ScreenTexture().GetRenderTexture()).At(5, 5), (Color32{255, 0, 0, 255}));
    EXPECT_EQ(render->target->texture, render->ScreenTexture().GetTexture());
}

TEST_F(RenderCameraTest, BarsKeepTheShape) {
    GameObject& object = GameObject::NewAsleep("letterbox");
    auto& camera = object.AddComponent<Camera>();
    auto& letterbox = object.AddComponent<LetterboxCamera>();
    Screen::SetSize({1024, 768});
    GameObject::New("dispatcher").AddComponent<UpdateDispatcher>();
    object.EnterScene();
    // A 16:9 picture 1024 wide needs 576 of the 768 lines, which is 0.75, and the rest is split
    // into two bars of 0.125. On the wider screen below it takes 1920 of 2560 columns, again 0.75.
    EXPECT_EQ(camera.viewport, Rect(0, 0.125f, 1, 0.75f));
    Screen::SetSize({2560, 1080});
    letterbox.UpdateRect();
    EXPECT_FLOAT_EQ(camera.viewport.width, 0.75f);
    EXPECT_FLOAT_EQ(camera.viewport.x, 0.125f);
}

TEST_F(RenderCameraTest, APartOfAPictureFillsAnother) {
    RenderTextureHandle halves, part;
    halves.CreateFrom(TextureOf(4, 1, {red, red, blue, blue}));
    part.Create(1, 1);
    // The first pair is the size of the part and the second its corner, both as shares of the
    // source: the right half holds the two blue pixels.
    part.BlitScaled(halves.GetTexture(), {0.5f, 1}, {0.5f, 0});
    EXPECT_EQ(Graphics::Read(part.GetRenderTexture()).At(0, 0), blue);
    halves.BlitToScaled(part.GetRenderTexture(), {0.5f, 1}, {});
    EXPECT_EQ(Graphics::Read(part.GetRenderTexture()).At(0, 0), red);
}

TEST_F(RenderCameraTest, ACanvasIsMadeToGrowWithTheScreen) {
    GameObject& object = GameObject::New("canvas", nullptr, GameObject::Kind::Rect);
    object.AddComponent<Canvas>();
    auto& scaler = object.AddComponent<CanvasScaler>();
    object.AddComponent<CanvasScalerSetup>();
    EXPECT_EQ(scaler.mode, CanvasScaler::Mode::WithScreenSize);
    EXPECT_EQ(scaler.referenceSize, SystemManager::GetWindowSize());
}

}  // namespace
}  // namespace mirelane
