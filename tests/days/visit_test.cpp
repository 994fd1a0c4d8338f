#include "game/platform/saves/system_data_saver.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/days/extra_builtins.h"
#include "tests/days/lane_walker.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

using VisitTest = FolderTest;

constexpr int teoRoutineVariable = 44;

TEST_F(VisitTest, ASceneIsBookedOnceAndCanBeReadAgainInTheNextRun) {
    {
        LaneWalker walker({.hand = Hand::Pad});
        walker.OpenHub();
        walker.Choose("card-7");
        walker.WaitForLine();
        walker.Step(60);
        EXPECT_EQ(MenuBackdrop::State(), BackdropState::None);
        walker.ReadToTheEnd();
        EXPECT_EQ(walker.Cards(), "ilse_noon pim_noon");
        EXPECT_FALSE(UiPageManager::IsScreenCovered());
        EXPECT_EQ(MenuBackdrop::State(), BackdropState::None);
        walker.StepUntil([] { return !SystemDataSaver::IsBusy(); });
    }
    LaneWalker walker({.hand = Hand::Pointer});
    walker.OpenHub();
    EXPECT_EQ(walker.Cards(), "ilse_noon pim_noon");

    Clock::SetDate(SecondOf(2026'06'11'1200));
    walker.OpenAlbum();
    EXPECT_TRUE(walker.IsCovered("pim_noon"));
    walker.Choose("leaf-teo_noon");
    walker.ReadToTheEnd();
    walker.Album();
    EXPECT_EQ(SystemVariables().GetLong(teoRoutineVariable), 2026'06'10'1400);
    walker.Back();
    EXPECT_EQ(walker.Cards(), "ilse_noon teo_noon pim_noon");
}

TEST_F(VisitTest, LeavingInTheMiddleLeadsToTheTitleAlone) {
    LaneWalker walker;
    walker.OpenHub();
    walker.Choose("card-7");
    walker.WaitForLine();
    walker.Hold(Key::L);
    walker.WaitForWindow("history");
    walker.Back();
    walker.WaitUntilClosed("history");
    walker.Hold(Key::T);
    walker.SayYes();
    walker.WaitForTitle();
    walker.Settle();
    EXPECT_FALSE(Walker::FindWindow("hub"));
    EXPECT_EQ(SystemVariables().GetInt(choiceIndexVariable), 0);
    walker.OpenHub();
    EXPECT_EQ(walker.Cards(), "ilse_noon pim_noon");
}

}  // namespace
}  // namespace mirelane
