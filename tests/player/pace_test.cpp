/*
 * Checks that frame times stay even under a jittery timer, and how the pace recovers from delays.
 */
#include <gtest/gtest.h>

#include "player/pace.h"

namespace {

constexpr double frame = 1.0 / 60;

TEST(Pace, FramesAreEvenWhateverTheTimerDoes) {
    player::Pace pace(10);
    for (int i = 0; i < 600; ++i)
        EXPECT_FLOAT_EQ(pace.Begin(pace.Due() + (i % 3) * 0.3 * frame, 60), static_cast<float>(frame));
    // 600 frames of 1/60 second lead from 10 to 20.
    EXPECT_NEAR(pace.Due(), 20, 1e-6);
}

TEST(Pace, ADelayIsMadeUpForAtOnce) {
    player::Pace pace(10);
    // Being 4.5 frames late is rounded up to five whole frames.
    EXPECT_FLOAT_EQ(pace.Begin(10 + 4.5 * frame, 60), static_cast<float>(5 * frame));
    EXPECT_NEAR(pace.Due(), 10 + 5 * frame, 1e-9);
}

TEST(Pace, ALongSleepIsForgotten) {
    player::Pace pace(10);
    EXPECT_LT(pace.Begin(1000, 60), 0.4f);
    EXPECT_GE(pace.Due(), 1000);
    EXPECT_LT(pace.Due(), 1000 + 2 * frame);
}

}  // namespace
