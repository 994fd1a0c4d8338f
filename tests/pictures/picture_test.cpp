#include "tests/pictures/drawn_test.h"

namespace engine {
namespace {

class PictureTest : public DrawnTest {};

TEST_F(PictureTest, NothingIsUpsideDownAndColoursAreExact) {
    const Color32 odd{1, 77, 254};
    const auto texture = TextureOf(2, 2, {red, green, blue, odd});
    FlatCamera();
    Show(texture, {-7, -5, 0});  // the lower left corner
    const Picture picture = Frame();
    EXPECT_EQ(picture.width, 16);
    EXPECT_EQ(picture.At(0, 0), red);
    EXPECT_EQ(picture.At(1, 0), green);
    EXPECT_EQ(picture.At(0, 1), blue);
    EXPECT_EQ(picture.At(1, 1), odd);
    EXPECT_EQ(picture.At(2, 0), black);
    EXPECT_EQ(std::ranges::count(picture.pixels, black), 16 * 12 - 4);
}

}  // namespace
}  // namespace engine
