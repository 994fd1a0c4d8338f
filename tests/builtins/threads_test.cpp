/*
 * Checks in which frame a waiting thread goes on, and how threads pause, resume and stop one
 * another. The notes taken after each RunOn show how far thread 0 has come.
 */
#include "tests/builtins/builtin_test.h"

namespace mirelane {
namespace {

TEST_F(BuiltinTest, WaitsTakeTheirTime) {
    // YieldFrame(9) holds for one frame just as WaitFrame does; the 9 does not lengthen it.
    EXPECT_EQ(Run("Note(1) WaitFrame() Note(2) YieldFrame(9) Note(3) WaitTime(0.5, 0) Note(4)"), "1");
    EXPECT_EQ(RunOn(), "2");
    EXPECT_EQ(RunOn(), "3");
    EXPECT_EQ(RunOn(4, 0.125f), "");  // what is left is 0, not yet below
    EXPECT_EQ(RunOn(1, 0.125f), "4");
}

TEST_F(BuiltinTest, ConditionsHoldAThread) {
    // Conditions 2 and 7 let go after a frame, while 3 still holds after fifty more.
    EXPECT_EQ(
        Run("WaitThreadCondition(2) Note(1) WaitThreadCondition(7) Note(2) WaitThreadCondition(3) Note(3)"),
        "");
    EXPECT_EQ(RunOn(), "1");
    EXPECT_EQ(RunOn(), "2");
    EXPECT_EQ(RunOn(50), "");
    EXPECT_TRUE(IsRunning());
}

TEST_F(BuiltinTest, TheLogNamesWhatNeverComes) {
    const auto told = testing::Contains(testing::HasSubstr("still waits in WaitObjectActive"));
    Run("WaitObjectActive(3) Note(1)");
    RunOn(500);
    EXPECT_THAT(log, testing::Not(told));
    RunOn(500);
    EXPECT_THAT(log, told);
}

TEST_F(BuiltinTest, ThreadsStopAndPauseEachOther) {
    // Thread 1 stays paused, while thread 0, named in the resume, goes on after its frame.
    EXPECT_EQ(Run("PauseScriptThread(-1) ResumeScriptThread(0) WaitFrame() Note(1)"), "");
    EXPECT_EQ(RunOn(), "1");
    EXPECT_TRUE(GameApi::GetRuntime()->IsThreadPaused(1));

    // A thread that paused itself needs ResumeThread from outside. Stopping with -1 ends thread 0
    // too, so Note(3) is not reached.
    EXPECT_EQ(Run("Note(1) PauseScriptThread(0) WaitFrame() Note(2) StopScriptThread(-1) Note(3)"), "1");
    EXPECT_EQ(RunOn(3), "");
    GameApi::GetRuntime()->ResumeThread(0);
    EXPECT_EQ(RunOn(3), "2");
    EXPECT_FALSE(IsRunning());
}

}  // namespace
}  // namespace mirelane
