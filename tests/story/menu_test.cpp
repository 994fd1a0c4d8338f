#include "game/core/advance_api.h"
#include "game/screens/menu/story_menu.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

/// Between the story, its menu and the title.
struct MenuTest : FolderTest {
    static bool IsMenuOpen() { return WindowManager::IsOpen(1); }
    void OpenMenu() {
        game.Tap(Key::M);
        game.StepUntil([] { return IsMenuOpen() && UiPageManager::IsMenuInputEnabled(); });
        game.Step(20);
    }
    void ExpectStoryGoesOn() {
        game.StepUntil([] { return !IsMenuOpen(); });
        game.Step(5);
        const std::string before = game.CurrentText();
        game.GoOn();
        EXPECT_NE(game.CurrentText(), before);
    }
    /// Where the entries of the menu lie, from the top.
    void Click(int entry) {
        Input::Post(Input::MouseMove{{400, 866.0f - 98 * static_cast<float>(entry)}});
        game.Step(3);
        Input::Post(Input::Press{MouseButton::Left});
        Input::Post(Input::Release{MouseButton::Left});
        game.Step(3);
    }

    GameRun game;
};

TEST_F(MenuTest, TheStoryRestsUnderItsMenu) {
    game.OpenStory();
    const std::string line = game.CurrentText();
    game.Tap(Key::A);
    ASSERT_TRUE(AdvanceApi::IsAutoRunning());
    OpenMenu();
    game.Step(600);
    EXPECT_EQ(game.CurrentText(), line);
    AdvanceApi::SetAutoRunning(false);

    game.Tap(Key::Enter);  // the keys are on "Go on"
    ExpectStoryGoesOn();
    for (const auto key : {Key::M, Key::Escape}) {
        OpenMenu();
        game.Tap(key);
        ExpectStoryGoesOn();
    }
    OpenMenu();
    Click(0);
    ExpectStoryGoesOn();
}

TEST_F(MenuTest, BackToTheTitleAndIntoANewEvening) {
    game.OpenStory();
    const std::string firstLine = game.CurrentText();
    game.GoOn();
    OpenMenu();
    constexpr int toTitle = 4;
    Click(toTitle);
    game.StepUntil([] { return WindowManager::IsOpen(13); });
    game.Step(30);
    for (const auto key : {Key::Enter, Key::Escape}) {
        game.Tap(Key::LeftArrow);
        game.Tap(key);  // no
        game.StepUntil([] { return !WindowManager::IsOpen(13); });
        game.Step(60);
        EXPECT_TRUE(IsMenuOpen());
        game.Tap(Key::Enter);
        game.StepUntil([] { return WindowManager::IsOpen(13); });
        game.Step(30);
    }
    game.Tap(Key::Enter);  // yes
    game.OpenStory();
    EXPECT_FALSE(IsMenuOpen());
    EXPECT_EQ(game.CurrentText(), firstLine);
}

}  // namespace
}  // namespace mirelane
