#include "game/core/game_state_controller.h"
#include "game/platform/save_manager.h"
#include "game/ui/window_manager.h"
#include "game/ui/window_registry.h"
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

TEST_F(TitleTest, WithASaveTheKeysAreStillOnTheLantern) {
    GameRun game;
    game.OpenStory();
    SaveApi::SaveSlot(1);
    game.StepUntil([] { return !SaveApi::IsBusy(); });
    const auto backToTitle = [&] {
        WindowRegistry::CloseWindow(GameStateController::Instance()->menuGroup);
        game.WaitForTitle();
        game.StepUntil([] { return Scene::Find<TitleScreen>()->goOnEntry->gameObject->IsActive(); });
        game.Step(2);
    };
    constexpr int toLoad = 5;

    backToTitle();
    game.OpenStory();
    EXPECT_FALSE(WindowManager::IsOpen(toLoad));

    backToTitle();
    game.Tap(Key::DownArrow);
    game.Tap(Key::Enter);
    game.StepUntil([] { return WindowManager::IsOpen(toLoad); });
    EXPECT_TRUE(Scene::Find<TitleScreen>());
}

}  // namespace
}  // namespace mirelane
