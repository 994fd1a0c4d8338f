/*
 * Opens the pause window over a running story, by pointer, keys and pad, and checks that the game
 * stands still until the latch is gone. The latch found by OpenPause serves as the sign of the
 * end, since the reference turns empty when its object goes.
 */
#include "game/core/game_main.h"
#include "game/platform/saves/save_thumbnail_service.h"
#include "game/screens/history/ui_step_latch.h"
#include "game/ui/windows/window_registry.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

using PauseTest = FolderTest;

Ref<UiStepLatch> OpenPause(Walker& walker) {
    UiPageOptions window;
    window.prefab = SaveThumbnailService::GetHandle("windows")->GetAsset<GameObject>("pause");
    WindowRegistry::OpenWindow(window, 15);
    walker.WaitFor("go-on");
    walker.Settle();
    return Scene::Find<UiStepLatch>();
}

TEST_F(PauseTest, HoldsTheStageUntilItsButtonOrItsLastStep) {
    for (const Hand hand : {Hand::Pointer, Hand::Keys, Hand::Pad}) {
        Walker walker({.hand = hand});
        walker.OpenStory();
        auto latch = OpenPause(walker);
        EXPECT_TRUE(GameMain::IsPaused());
        EXPECT_THAT(walker.TextOf("panel/text"), testing::HasSubstr("\n"));
        walker.Choose("go-on");
        walker.StepUntil([&] { return !latch; });
        EXPECT_FALSE(GameMain::IsPaused());

        latch = OpenPause(walker);
        // No button is chosen this time: the step written into the latch has to end it.
        latch->steps[0] = 4;
        walker.StepUntil([&] { return !latch; });
    }
}

}  // namespace
}  // namespace mirelane
