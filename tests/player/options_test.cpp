/*
 * Checks how the command line is divided: known options are read, other words are passed on to the
 * game in their order, and an unknown word with two dashes is an error.
 */
#include "player/options.h"

#include <gmock/gmock.h>

#include "engine/base/errors.h"

namespace {

TEST(Options, WhatIsNotForThePlayerIsForTheGame) {
    const auto options = player::ReadOptions({"--frames", "120", "-borderless", "--clock", "1970-01-02 00:01",
                                              "--picture", "p.png", "--headless", "extra"});
    EXPECT_TRUE(options.headless);
    EXPECT_EQ(options.frames, 120);
    // Seconds since the start of 1970: one day of 86400 and one minute.
    EXPECT_EQ(options.clock, 86400 + 60);
    EXPECT_EQ(options.picture, "p.png");
    EXPECT_THAT(options.forGame, testing::ElementsAre("-borderless", "extra"));
}

TEST(Options, AWrongValueIsAnError) {
    const std::vector<std::string> cases[] = {{"--frames"},          {"--frames", "-1"},
                                              {"--frames", "12x"},   {"--seed", "99999999999"},
                                              {"--clock", "monday"}, {"--clock", "2024-01-01 10:00 pm"},
                                              {"--frame", "10"}};
    for (const auto& arguments : cases)
        EXPECT_THROW(player::ReadOptions(arguments), engine::ArgumentError) << arguments.back();
    EXPECT_EQ(player::ReadOptions({"--clock", "1970-01-02"}).clock, 86400);
}

}  // namespace
