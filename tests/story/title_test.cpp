/*
 * Counts the frames until the title hears the player, with quick and with late loads, and reads
 * the question that comes when somebody quits at the title or inside the story.
 */
#include "engine/app/application.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

using TitleTest = FolderTest;

TEST_F(TitleTest, ItComesInTheSameFrameEachTimeAndLaterFromASlowDisk) {
    const auto frameOfTitle = [](int lateFrames) {
        GameRun game(lateFrames);
        game.WaitForTitle();
        return Clock::Frame();
    };
    const auto first = frameOfTitle(0);
    EXPECT_EQ(frameOfTitle(0), first);
    EXPECT_GE(frameOfTitle(30), first + 30);
}

TEST_F(TitleTest, WhoeverLeavesIsOnlyWarnedWhereSomethingCanBeLost) {
    GameRun game;
    // `ReadNotice` answers with Enter, which lies on "no", so the game runs on after the question.
    const auto askedOnLeaving = [&] {
        application.Quit();
        return game.ReadNotice();
    };
    game.WaitForTitle();
    EXPECT_EQ(askedOnLeaving(), "Leave the lane and go home?");
    game.OpenStory();
    EXPECT_THAT(askedOnLeaving(), testing::HasSubstr("haven't saved"));
}

}  // namespace
}  // namespace mirelane
