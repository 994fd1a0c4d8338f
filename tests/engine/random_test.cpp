/*
 * Checks the bounds and evenness of random ranges, that a seed repeats its draws, and that the
 * noise moves in small steps between 0 and 1. The draws come from one generator that SeedRandom
 * resets, so a test that needs known draws seeds it first.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/random.h"

namespace engine {
namespace {

TEST(Random, RangesKeepTheirEnds) {
    SeedRandom(1);
    std::array<int, 3> seen{};
    for (int i = 0; i < 3000; ++i) {
        // Whole numbers leave out the upper end: only -1, 0 and 1 may come, and adding 1 makes
        // them the indexes 0 to 2.
        const int number = RandomRange(-1, 2);
        ASSERT_TRUE(number >= -1 && number < 2);
        ++seen[static_cast<std::size_t>(number + 1)];
    }
    for (int count : seen) EXPECT_NEAR(count, 1000, 150);
    EXPECT_EQ(RandomRange(5, 5), 5);
    bool low = false, high = false;
    for (int i = 0; i < 1000; ++i) {
        // This span is 2^32 - 1, so a width computed in int would overflow.
        const int wide = RandomRange(INT32_MIN, INT32_MAX);
        (wide < 0 ? low : high) = true;
        const float part = RandomRange(0.3f, 3.5f);
        ASSERT_TRUE(part >= 0.3f && part <= 3.5f);
    }
    EXPECT_TRUE(low && high);
}

TEST(Random, ASeedRepeatsTheDraws) {
    const auto draws = [](int seed) {
        SeedRandom(seed);
        return std::array{RandomRange(0, 1000000), RandomRange(0, 1000000)};
    };
    EXPECT_EQ(draws(7), draws(7));
    EXPECT_NE(draws(7), draws(8));
}

TEST(Random, NoiseIsSmoothAndUsesItsRange) {
    float least = 1, most = 0;
    for (float x = -50; x < 200; x += 0.01f) {
        const float noise = SmoothNoise(x);
        EXPECT_LT(std::abs(noise - SmoothNoise(x + 0.01f)), 0.05f);
        least = std::min(least, noise);
        most = std::max(most, noise);
    }
    EXPECT_TRUE(least >= 0 && least < 0.2f && most > 0.8f && most <= 1) << least << ' ' << most;
}

}  // namespace
}  // namespace engine
