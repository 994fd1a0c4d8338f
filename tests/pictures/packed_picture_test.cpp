/*
 * Follows a picture from PNG bytes through a texture to the screen, and checks what a shortened or
 * altered file leads to.
 */
#include "engine/pictures/packed_picture.h"

#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/pictures/encode.h"
#include "engine/tasks/workers.h"
#include "tests/pictures/drawn_test.h"

namespace engine {
namespace {

class PackedPictureTest : public DrawnTest {
protected:
    std::vector<std::uint8_t> file = EncodePng(Picture::Filled(16, 12, red));
};

TEST_F(PackedPictureTest, ItsPixelsComeBackAfterTheCardHasTakenThem) {
    FlatCamera();
    const auto texture = MakeOwned<Texture>(PackedPicture::Of(file));
    // Waits for the work on the picture, so that none can still be under way in the check below.
    Workers::Join();
    EXPECT_FALSE(PackedPicture::IsAnyUnderWay());
    Show(texture);
    EXPECT_EQ(Frame().At(3, 3), red);

    // Only row 3 is written; row 4 has to be red still, so the other pixels mustn't be lost by the
    // change.
    std::ranges::fill(texture->ChangeRows(3, 1), green);
    EXPECT_EQ(Frame().At(3, 3), green);
    EXPECT_EQ(texture->GetPicture().At(3, 3), green);
    EXPECT_EQ(texture->GetPicture().At(3, 4), red);
}

TEST_F(PackedPictureTest, DamageIsToldAndShowsNothing) {
    // A PNG ends in a chunk of 12 bytes, so cutting 20 also reaches into the chunk before it.
    EXPECT_FALSE(PackedPicture::Of({file.begin(), file.end() - 20}));

    file[file.size() - 24] ^= 0xFF;  // among the pixels
    const auto texture = MakeOwned<Texture>(PackedPicture::Of(file));
    EXPECT_EQ(texture->GetPicture().At(15, 11).a, 0);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("damaged")));
}

}  // namespace
}  // namespace engine
