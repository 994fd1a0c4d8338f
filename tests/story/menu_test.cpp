/*
 * Opens the menu over a running story and follows its ways to the saves, the title and back. Each
 * test opens the story itself, moves by keys or clicks, and waits for a window by its number
 * before sending it anything. ExpectStoryGoesOn is the common proof that a visit left the story
 * usable: the menu must be gone and the next step must bring another line. Saves made in a test
 * are loaded again both from the menu and from the title.
 */
#include "game/audio/sound_api.h"
#include "game/core/advance_api.h"
#include "game/platform/message_window_view.h"
#include "game/platform/saves/save_manager.h"
#include "game/screens/menu/side_menu_screen.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

/// Between the story, its menu and the title.
struct MenuTest : FolderTest {
    // These are the numbers the window manager knows the windows by, so they have to match it and
    // can't be renumbered here.
    enum Window { menu = 3, toSave = 4, toLoad = 5, toTitle = 13 };

    /// To the window, once it takes the keys.
    void WaitForWindow(int id) {
        game.StepUntil([&] { return WindowManager::IsOpen(id) && UiPageManager::IsMenuInputEnabled(); });
        // An open window that takes input may still be in the middle of a page change, so that is
        // awaited too, with some frames to settle.
        game.StepUntil([] { return !UiPageManager::IsBusy(); });
        game.Step(20);
    }
    static bool IsMenuOpen() { return WindowManager::IsOpen(menu); }
    void OpenMenu() {
        game.Tap(Key::M);
        WaitForWindow(menu);
    }
    void ExpectStoryGoesOn() {
        game.StepUntil([] { return !IsMenuOpen(); });
        game.Step(5);
        // The text is taken after the menu has closed, and GoOn must change it. Two equal lines in
        // a row would fail here.
        const std::string before = game.CurrentText();
        game.GoOn();
        EXPECT_NE(game.CurrentText(), before);
    }
    // The number is an index into Entries, not a count of key presses: entry 2 closes the menu,
    // while two presses of DownArrow and Enter lead to the load window.
    void Click(std::size_t entry) {
        const Vector3 place = Scene::Find<SideMenuScreen>()->Entries[entry]->transform->Position();
        // Positions in the scene count from the middle of the screen and the pointer from its
        // corner. An entry at {-300, 100} is thus clicked at {660, 640}.
        Input::Post(Input::MouseMove{place.XY() + Vector2{960, 540}});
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
    // The automatic mode is still on, so only the menu can be what holds the line for these 600
    // frames.
    game.Step(600);
    EXPECT_EQ(game.CurrentText(), line);
    // Switched off so that the story moves on later only through GoOn.
    AdvanceApi::SetAutoRunning(false);

    game.Tap(Key::Enter);  // the keys are on "Go on"
    ExpectStoryGoesOn();
    OpenMenu();
    game.Tap(Key::Escape);
    ExpectStoryGoesOn();
    OpenMenu();
    game.Tap(Key::DownArrow);
    // With the selection elsewhere the first M only returns it to the top entry; the second one,
    // from there, closes the menu.
    game.Tap(Key::M);  // back to "Go on"
    game.Step(30);
    EXPECT_TRUE(IsMenuOpen());
    game.Tap(Key::M);
    ExpectStoryGoesOn();
    OpenMenu();
    Click(2);
    ExpectStoryGoesOn();
}

TEST_F(MenuTest, BackToTheTitleAndIntoANewEvening) {
    game.OpenStory();
    const std::string firstLine = game.CurrentText();
    game.GoOn();
    OpenMenu();
    Click(6);
    WaitForWindow(toTitle);
    // Enter means no as well, because the question opens with that answer selected. The menu keeps
    // its selection underneath, so one more Enter asks again.
    for (const auto key : {Key::Enter, Key::Escape}) {
        game.Tap(key);  // no
        game.StepUntil([] { return !WindowManager::IsOpen(toTitle); });
        game.Step(60);
        EXPECT_TRUE(IsMenuOpen());
        game.Tap(Key::Enter);
        WaitForWindow(toTitle);
    }
    game.SayYes();
    game.OpenStory();
    EXPECT_FALSE(IsMenuOpen());
    EXPECT_EQ(game.CurrentText(), firstLine);
}

TEST_F(MenuTest, StraightToOneThing) {
    game.OpenStory();
    game.GoOn();
    game.Tap(Key::K);
    EXPECT_TRUE(AdvanceApi::IsSkipRunning());
    game.Tap(Key::K);
    EXPECT_FALSE(AdvanceApi::IsSkipRunning());

    game.Tap(Key::T);
    WaitForWindow(toTitle);
    game.Tap(Key::Escape);
    game.StepUntil([] { return !WindowManager::IsOpen(toTitle); });
    game.Step(20);
    AdvanceApi::SetScriptOptionFirst(false);  // then these buttons are the scene's own
    game.Tap(Key::T);
    game.Step(60);
    EXPECT_FALSE(WindowManager::IsOpen(toTitle));
    EXPECT_TRUE(UiPageManager::IsMenuInputEnabled());
}

TEST_F(MenuTest, WhoeverKnowsTheWayIsAtTheSavesWithoutWaitingForTheMenu) {
    game.OpenStory();
    game.GoOn();
    // Two frames between the keys are too few for the menu to finish opening. The early presses
    // must be kept and still lead to the save window.
    for (const Key key : {Key::M, Key::DownArrow, Key::Enter}) {
        game.Tap(key);
        game.Step(2);
    }
    WaitForWindow(toSave);
}

TEST_F(MenuTest, NothingOpensOnTheWayOut) {
    game.OpenStory();
    game.Tap(Key::T);
    WaitForWindow(toTitle);
    game.SayYes();
    game.StepUntil([] { return !WindowManager::IsOpen(toTitle); });
    // The way to the title has begun once the question is closed. Keys that would open a window
    // during the story must be ignored from here on.
    for (const auto key : {Key::M, Key::L, Key::T}) game.Tap(key);
    game.WaitForTitle();
    game.Step(60);
    for (const int window : {0, static_cast<int>(menu), static_cast<int>(toTitle)})
        EXPECT_FALSE(WindowManager::IsOpen(window)) << window;
    EXPECT_FALSE(SoundApi::IsBgmPlaying());
    game.OpenStory();
    ExpectStoryGoesOn();
}

TEST_F(MenuTest, FromASaveTheStoryGoesOn) {
    const auto choose = [&](int window, std::initializer_list<Key> keys) {
        for (const auto key : keys) game.Tap(key);
        WaitForWindow(window);
        game.Tap(Key::Enter);  // the first slot
        game.SayYes();
    };
    game.OpenStory();
    game.GoOn();
    const std::string saved = game.CurrentText();
    OpenMenu();
    choose(toSave, {Key::DownArrow, Key::Enter});
    // The message has to be seen to come before its going means anything; waiting only for its
    // absence would pass before the save had begun.
    game.StepUntil([] { return static_cast<bool>(Scene::Find<MessageWindowView>()); });
    game.StepUntil([] { return !Scene::Find<MessageWindowView>(); });
    EXPECT_EQ(SaveApi::GetStatus(), 0);
    WaitForWindow(toSave);
    game.Tap(Key::Escape);
    game.StepUntil([] { return !WindowManager::IsOpen(toSave); });
    WaitForWindow(menu);
    game.Tap(Key::Escape);
    ExpectStoryGoesOn();

    OpenMenu();
    choose(toLoad, {Key::DownArrow, Key::DownArrow, Key::Enter});
    game.StepUntil([] { return !WindowManager::IsOpen(toLoad); });
    game.WaitForLine();
    // The story had moved on since the save, so this text can only be back through loading.
    EXPECT_EQ(game.CurrentText(), saved);
    EXPECT_FALSE(IsMenuOpen());
    ExpectStoryGoesOn();

    game.Tap(Key::T);
    WaitForWindow(toTitle);
    game.SayYes();
    game.WaitForTitle();
    game.Tap(Key::Enter);  // the lantern
    game.WaitForTitle();
    // To the porch, and from there to the saves.
    for (const auto key : {Key::RightArrow, Key::Enter, Key::RightArrow, Key::Enter, Key::Enter}) {
        game.Tap(key);
        // Each key starts a movement or opens a screen, and the pause lets it finish before the
        // next key is sent.
        game.Step(200);
    }
    game.SayYes();
    game.WaitForLine();
    EXPECT_EQ(game.CurrentText(), saved);
    ExpectStoryGoesOn();
}

}  // namespace
}  // namespace mirelane
