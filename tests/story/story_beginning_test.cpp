/*
 * Opens the story twice, once with quick loads and once with loads 42 frames late, and looks at
 * each frame until the first line is there: the menu tab may not show before it, and the lights
 * may show only in the slow run.
 */
#include <gtest/gtest.h>

#include "game/animation/looks/view_component.h"
#include "game/core/game_api.h"
#include "game/core/story/story.h"
#include "game/screens/porch/marker_menu_screen.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

using StoryBeginningTest = FolderTest;

TEST_F(StoryBeginningTest, TheMenusTabComesWithTheFirstLineAndLightsOnlyWhereLoadingTakesLong) {
    for (const int lateFrames : {0, 42}) {
        Walker player({.lateFrames = lateFrames});
        player.WaitForTitle();
        MarkerMenuScreen::OpenStory("evening");
        // A thing that doesn't exist counts as unseen, with 0.
        const auto seen = [](std::string_view thing) {
            const auto object = Walker::Find(thing);
            return object ? object->GetComponent<ViewComponent>()->alphaFactor : 0;
        };
        float brightest = 0;
        player.StepUntil([&] {
            const bool hasLine = GameApi::IsStarted() && Story::history->CountLines() > 0;
            brightest = std::max(brightest, seen("lights"));
            EXPECT_TRUE(hasLine || seen("menu tab") == 0);
            return hasLine;
        });
        // The highest value of all frames, so lights that were gone again by now still count.
        EXPECT_EQ(brightest, lateFrames > 0 ? 1 : 0);
        player.Step(30);
        EXPECT_EQ(seen("menu tab"), 1);
        EXPECT_EQ(seen("lights"), 0);
    }
}

}  // namespace
}  // namespace mirelane
