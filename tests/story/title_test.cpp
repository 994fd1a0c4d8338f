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

}  // namespace
}  // namespace mirelane
