/*
 * Checks that a capture scales a picture to its own size and keeps the encoded PNG until another
 * picture is really taken.
 */
#include "game/platform/saves/texture_capture.h"

#include "engine/interface/image.h"
#include "engine/pictures/decode.h"
#include "engine/pictures/display.h"
#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

class TextureCaptureTest : public EngineTest {
protected:
    static void SetUpTestSuite() { Display::Open(); }
    static void TearDownTestSuite() { Display::Close(); }
};

TEST_F(TextureCaptureTest, KeepsItsFileUntilAnotherPictureComes) {
    constexpr Color32 colour{255, 0, 0, 255};
    // One red pixel has to fill all of the 8 by 4 capture; (7, 3) is its last corner.
    const auto red = MakeOwned<Texture>(Picture{1, 1, {colour}});
    TextureCapture capture({8, 4});
    capture.CaptureFrom(red);
    const auto picture = DecodePicture(capture.EncodePng());
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->width, 8);
    EXPECT_EQ(picture->At(7, 3), colour);

    GameObject& holder = GameObject::New("holder", nullptr, GameObject::Kind::Rect);
    // Capturing nothing must not throw away the PNG; the next real capture clears it, or an old
    // picture would be saved.
    capture.CaptureImageOf(holder.AddComponent<Image>());  // it has no picture
    EXPECT_FALSE(capture.encoded.empty());
    capture.CaptureFrom(red);
    EXPECT_TRUE(capture.encoded.empty());
}

}  // namespace
}  // namespace mirelane
