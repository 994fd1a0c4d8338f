/*
 * Checks where the unseen run stops: at a line that is new, or at a label that asks for it.
 */
#include "game/core/game_variables.h"
#include "tests/builtins/builtin_test.h"

namespace mirelane {
namespace {

TEST_F(BuiltinTest, AnUnseenRunEndsAtWhatIsNew) {
    GameVariables variables;
    // This lets the first line pass, so Note(1) is reached; the second line ends the run before
    // Note(2).
    GameVariables::SetFlag(0);
    Run("en \"Read.\" Note(1) en \"New.\" Note(2)");
    SystemApi::SetTimeScale(8);
    EXPECT_TRUE(GameStateController::Instance()->RunScriptUntilIdle());
    EXPECT_EQ(RunOn(3), "1");
    EXPECT_TRUE(IsRunning());
    EXPECT_FALSE(SystemApi::IsFastForward());
    EXPECT_EQ(core->timeScale, 1);
}

TEST_F(BuiltinTest, AnUnseenRunEndsAtALabelThatSaysSo) {
    for (const auto& [label, noted] :
         {std::pair("SetEntryLabel(\"x\", 0, 0)", "1 2"), std::pair("SetEntryLabel(\"x\", 1, 0)", "1")}) {
        Begin(std::string("Note(1) ") + label + " Note(2) WaitInput()");
        EXPECT_TRUE(GameStateController::Instance()->RunScriptUntilIdle());
        EXPECT_EQ(TakeNotes(), noted);
    }
}

}  // namespace
}  // namespace mirelane
