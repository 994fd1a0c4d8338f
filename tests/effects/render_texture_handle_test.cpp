/*
 * Checks who owns a texture while it passes between a handle and the registry, and what can be
 * loaded or captured through a handle. The references held by the tests turn false once their
 * texture is destroyed. That takes a frame, so a test steps before it expects a texture to be
 * gone.
 */
#include "game/effects/render_texture_registry.h"

#include "engine/pictures/decode.h"
#include "engine/pictures/encode.h"
#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

class RenderTextureHandleTest : public EngineTest {
protected:
    RenderTextureHandle handle;
    Bytes image = EncodePng(Picture::Filled(300, 200, {255, 0, 0, 255}));
};

TEST_F(RenderTextureHandleTest, HoldsOneTextureAndDestroysIt) {
    handle.Create(256, 144);
    const Ref<Texture> first = handle.GetTexture();
    handle.CreateTexture(10, 10);
    const Ref<Texture> second = handle.GetTexture();
    // Wrapping the texture the handle already holds must neither destroy it nor give up its
    // ownership, since CreateFrom below still has to destroy it.
    handle.Wrap(second);
    Step();
    EXPECT_FALSE(first);
    EXPECT_TRUE(second);
    EXPECT_FALSE(handle.GetRenderTexture());
    handle.CreateFrom({});
    Step();
    EXPECT_FALSE(second);
    EXPECT_THROW(RenderTextureHandle(""), ArgumentError);
}

TEST_F(RenderTextureHandleTest, TakesPicturesFromFiles) {
    EXPECT_FALSE(handle.SetPixels({image.data(), 50}));
    EXPECT_TRUE(handle.SetPixels(image));
    EXPECT_EQ(handle.GetTexture()->Width(), 300);
    EXPECT_FALSE(handle.GetRenderTexture());
    // A handle that holds a render texture keeps that kind when a picture is loaded, but takes the
    // picture's size: 200 high instead of 5.
    handle.Create(5, 5);
    EXPECT_TRUE(handle.SetPixels(image));
    EXPECT_EQ(handle.GetRenderTexture()->Height(), 200);
}

TEST_F(RenderTextureHandleTest, CapturesOnlyWhatIsDrawnInto) {
    EXPECT_TRUE(ScreenshotCapture::CaptureToJpg(handle, 75).empty());
    handle.CreateTexture(16, 9);
    EXPECT_TRUE(ScreenshotCapture::CaptureToPng(handle).empty());
    handle.Create(256, 144);
    const auto picture = DecodePicture(ScreenshotCapture::CaptureToJpg(handle, 75));
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->width, 256);
    EXPECT_THROW(ScreenshotCapture::SaveToPngFile(handle, "../outside.png"), ArgumentError);
}

TEST_F(RenderTextureHandleTest, LeavesItsTextureToTheRegistry) {
    handle.Create(5, 5);
    // Without a registry in the scene the handle keeps its texture. With one it is emptied, and
    // adopting an empty handle throws.
    RenderTextureRegistry::Adopt(handle);
    EXPECT_TRUE(handle.GetTexture());
    GameObject& object = GameObject::New("registry");
    object.AddComponent<RenderTextureRegistry>();
    const Ref<Texture> texture = handle.GetTexture();
    RenderTextureRegistry::Adopt(handle);
    EXPECT_FALSE(handle.GetTexture());
    EXPECT_THROW(RenderTextureRegistry::Adopt(handle), ArgumentError);
    EXPECT_TRUE(texture);
    Destroy(&object);
    Step(4);
    EXPECT_FALSE(texture);
}

TEST_F(RenderTextureHandleTest, ARegistryThatIsClearedDestroysNothing) {
    auto& registry = GameObject::New("registry").AddComponent<RenderTextureRegistry>();
    handle.Create(5, 5);
    EXPECT_THROW(handle.CheckReleased(), StateError);
    const Ref<Texture> texture = handle.GetTexture();
    RenderTextureRegistry::Adopt(handle);
    EXPECT_EQ(handle.Kind(), HandleKind::None);
    EXPECT_TRUE(registry.handles.front().IsOwned());
    // Clear forgets the handles without destroying what they own, so the texture is left to the
    // test, which destroys it at the end.
    registry.Clear();
    Step();
    EXPECT_TRUE(texture && registry.handles.empty());
    Destroy(texture);
}

}  // namespace
}  // namespace mirelane
