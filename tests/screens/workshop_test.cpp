/*
 * Drives the workshop and the sea chest through a Walker that presses keys and steps the game on.
 * One test follows a page from its fades back to the bench; the other opens and closes both rooms
 * under hurried input and looks for what stays behind. Settle comes before checks of final values,
 * since a running fade would show something halfway.
 */
#include <set>

#include "engine/motion/tween.h"
#include "game/resources/resource_manager.h"
#include "game/screens/workshop/option_dial_page.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

using WorkshopTest = FolderTest;

TEST_F(WorkshopTest, ALanternIsLitBetweenTwoFadesAndBackLeadsToTheBench) {
    Walker walker;
    const auto screen = walker.Open("workshop")->GetComponent<OptionDialScreen>();
    walker.Press(InputButton::South);
    walker.Settle();
    ASSERT_EQ(screen->currentIndex, 1);
    screen->ChangeSelection(*screen->entries[2], false);
    EXPECT_EQ(screen->currentIndex, 1);

    const auto page = screen->currentPage->GetComponent<OptionDialPage>();
    walker.Tap(Key::E);
    walker.Step(2);
    EXPECT_EQ(page->detailView->image->sprite, page->detailSpritesA[0]);
    EXPECT_NEAR(page->detailView->node->alphaFactor, 0.5f, 0.2f);
    walker.Settle();
    EXPECT_EQ(page->detailView->image->sprite, page->detailSpritesA[1]);
    EXPECT_EQ(page->detailImageB->image->sprite, page->detailSpritesB[1]);
    EXPECT_EQ(page->detailView->node->alphaFactor, 1);
    page->SelectOption1();
    EXPECT_TRUE(page->IsIn(OptionDialPage::Stage::Interactive));
    for (const int pause : {0, 20}) {  // as one picture goes, and as the other one comes
        // E and Q undo each other, so the picture from before must be back whichever fade the
        // second key meets.
        for (const Key key : {Key::E, Key::Q}) {
            walker.Tap(key);
            walker.Step(pause);
        }
        walker.Settle();
        walker.Step(40);
        EXPECT_EQ(page->detailView->image->sprite, page->detailSpritesA[1]) << "out and on again";
    }

    walker.Back();
    walker.Settle();
    EXPECT_EQ(screen->currentIndex, 0);
    EXPECT_TRUE(screen->entries[1]->menuItem->IsCurrent());
    walker.SteerTo("notes");
    walker.SteerTo("tab2");

    const float angle = screen->dialParts[3]->Angles().z;
    screen->SpinParts(0.5f);
    // Adding 360 keeps the difference positive across a full turn: from 350 to 12.5 gives 22.5,
    // not -337.5.
    EXPECT_NEAR(std::fmod(screen->dialParts[3]->Angles().z - angle + 360, 360.0f), 22.5f, 0.01f);
}

TEST_F(WorkshopTest, NeitherItNorTheSeaChestIsLockedByHasteOrLeavesAnythingBehind) {
    constexpr Key keys[] = {Key::DownArrow, Key::Enter,  Key::E,         Key::Enter,
                            Key::Q,         Key::Escape, Key::RightArrow};
    Walker walker;
    for (const std::string room : {"workshop", "sea-chest"}) {
        std::set<int> tweensLeft;
        for (int visit = 0; visit < 10; ++visit) {
            walker.Open(room);
            for (int press = 0; press < visit * 4 && Walker::FindWindow(room); ++press) {
                // Strides of 1, 2 and 3 share no factor with 7, so seven presses in a row reach
                // all seven keys.
                walker.Tap(keys[(press * (visit % 3 + 1) + visit) % 7]);
                walker.Step((press * 11 + visit * 5) % 31);
            }
            // The comma settles the screen before each look for the window, so Back is not pressed
            // into a running change.
            for (int press = 0; press < 2 && (walker.Settle(), Walker::FindWindow(room)); ++press)
                walker.Back();
            walker.WaitUntilClosed(room);
            walker.Settle();
            EXPECT_FALSE(Bundle::FindOpen(room));
            EXPECT_FALSE(ResourceManager::FindHandle("leaves"));
            EXPECT_FALSE(Scene::Find<FadePage>());
            tweensLeft.insert(Tweens::Count());
        }
        // One value in the set means that the tween count was the same after all ten visits; a
        // constant rest is allowed, growth is not.
        EXPECT_EQ(tweensLeft.size(), 1u) << room;
    }
}

}  // namespace
}  // namespace mirelane
