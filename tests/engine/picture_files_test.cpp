#include <gtest/gtest.h>

#include <algorithm>

#include "engine/pictures/decode.h"
#include "engine/pictures/encode.h"

using namespace engine;

namespace {

constexpr Color32 red{255, 0, 0, 255}, blue{0, 0, 255, 255};

/// Red below, blue above.
Picture Flag() {
    Picture flag = Picture::Filled(16, 16, red);
    std::fill(flag.pixels.begin() + 128, flag.pixels.end(), blue);
    return flag;
}

TEST(PictureFilesTest, BothFormatsKeepTheirRows) {
    const auto png = DecodePicture(EncodePng(Flag()));
    ASSERT_TRUE(png);
    EXPECT_EQ(png->width, 16);
    EXPECT_EQ(png->pixels, Flag().pixels);

    for (const int quality : {0, 75, 100}) {
        const auto jpeg = DecodePicture(EncodeJpeg(Flag(), quality));
        ASSERT_TRUE(jpeg);
        EXPECT_GT(jpeg->At(8, 2).r, 150) << quality;
        EXPECT_GT(jpeg->At(8, 13).b, 150) << quality;
    }
    EXPECT_LT(EncodeJpeg(Flag(), 10).size(), EncodeJpeg(Flag(), 100).size());
}

TEST(PictureFilesTest, CutAndBentFilesGiveNoPicture) {
    for (const auto& file : {EncodePng(Flag()), EncodeJpeg(Flag(), 90)}) {
        // Behind the last pixel a PNG has 16 bytes more, which nobody misses.
        for (std::size_t size = 0; size + 20 < file.size(); size += 7)
            EXPECT_FALSE(DecodePicture(std::span(file).first(size))) << size;
        for (std::size_t i = 0; i < file.size(); ++i) {  // whatever comes of it, it must not crash
            auto bent = file;
            bent[i] ^= 0x55;
            DecodePicture(bent);
        }
    }
    // A header that promises 16384 x 16384 pixels and nothing behind it.
    auto liar = EncodeJpeg(Flag(), 90);
    const std::uint8_t frame[] = {0xFF, 0xC0};
    const auto at = std::search(liar.begin(), liar.end(), std::begin(frame), std::end(frame));
    at[5] = at[7] = 0x40;
    at[6] = at[8] = 0;
    EXPECT_FALSE(DecodePicture(liar));
}

}  // namespace
