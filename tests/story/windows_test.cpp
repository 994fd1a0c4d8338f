/*
 * Checks the windows around the story while their content loads 20 frames late: that the story
 * stands still from the key press on, that a window or story which cannot be built leaves a notice
 * and a usable game, and that closing, returning and pausing leave the right state. Tests change
 * the manager's entries through `Window` before a window is asked for, and wait for it with
 * `WaitForWindow`.
 */
#include "game/core/game_main.h"
#include "game/core/scene/controller_link.h"
#include "game/core/scene/ui_launcher_group.h"
#include "game/core/scene/ui_screen_d.h"
#include "game/core/system_api.h"
#include "game/message/window/object_display_manager.h"
#include "game/platform/saves/save_manager.h"
#include "game/screens/menu/menu_hotkey_handler.h"
#include "game/ui/windows/window_manager.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

/// The story and the windows around it, on a slow disk.
struct StoryWindowsTest : FolderTest {
    // A reference into the manager's own table, so a change counts for the next opening.
    static UiPageOptions& Window(int id) { return At(WindowManager::Instance()->windows, id); }
    void WaitForWindow(int id) {
        game.StepUntil([&] { return WindowManager::IsOpen(id) && !UiPageManager::IsBusy(); });
        game.Step(60);
    }

    GameRun game{20};
};

TEST_F(StoryWindowsTest, TheStoryRestsFromTheMomentAWindowIsAskedFor) {
    game.OpenStory();
    game.GoOn();
    const int lines = EntryStore::GetRecordCount();
    // Five keys at two frames each take ten frames, fewer than the 20 of the load, so the last
    // four fall into the gap before the window is there.
    for (const Key key : {Key::L, Key::T, Key::M, Key::Enter, Key::Enter}) {  // in haste
        Input::Post(Input::Press{key});
        Input::Post(Input::Release{key});
        game.Step(2);
    }
    ASSERT_TRUE(WindowRegistry::IsWindowComing());
    WaitForWindow(WindowId::History);
    for (int id = 1; id < WindowId::Count; ++id) EXPECT_FALSE(WindowManager::IsOpen(id)) << id;
    EXPECT_EQ(EntryStore::GetRecordCount(), lines);
}

TEST_F(StoryWindowsTest, AWindowThatCannotBeBuiltTakesItsCoverAway) {
    game.OpenStory();
    const auto expectNoHarm = [&] {
        EXPECT_EQ(game.ReadNotice(), SystemApi::GetTextByKey("error.content"));
        game.Step(100);
        EXPECT_FALSE(UiPageManager::IsScreenCovered() || UiPageManager::IsBusy() ||
                     SystemApi::IsOverlayOpen());
        // Each call empties the list, so the second round needs an error of its own.
        EXPECT_FALSE(TakeErrors().empty());
        game.GoOn();
    };
    Window(WindowId::History).assetName = Window(WindowId::Save).assetName = "gone";
    game.Tap(Key::L);
    expectNoHarm();
    ASSERT_TRUE(MenuHotkeyHandler::Instance()->OpenWindow4());
    expectNoHarm();
}

TEST_F(StoryWindowsTest, AStoryBeginsWithoutAComplaint) {
    game.OpenStory();
    // Looks through the whole log, as the fixture by itself fails only on errors.
    EXPECT_THAT(log, testing::Not(testing::Contains(testing::HasSubstr("is not in the scene"))));
}

TEST_F(StoryWindowsTest, AStoryWithoutItsMessageWindowLeadsBack) {
    game.WaitForTitle();
    ObjectDisplayManager::Instance()->itemPrefabs = {"gone"};
    MarkerMenuScreen::OpenStory("evening");
    EXPECT_EQ(game.ReadNotice(), SystemApi::GetTextByKey("error.story"));
    game.WaitForTitle();
    EXPECT_FALSE(TakeErrors().empty());
}

TEST_F(StoryWindowsTest, TheRightButtonCancelsOverAWindowsPictures) {
    game.OpenStory();
    Input::Post(Input::MouseMove{{960, 540}});
    for (const auto& [key, id] : {std::pair{Key::T, WindowId::Confirm}, {Key::L, WindowId::History}}) {
        game.Tap(key);
        WaitForWindow(id);
        Input::Post(Input::Press{MouseButton::Right});
        game.Step(3);
        Input::Post(Input::Release{MouseButton::Right});
        game.Step(200);
        EXPECT_FALSE(WindowManager::IsOpen(id)) << id;
        // The cancel must end with the window and not take the story's scene as well.
        EXPECT_TRUE(SystemApi::HasScene());
    }
}

TEST_F(StoryWindowsTest, AReturnSavesAndClosesTheSystemScreenWithoutItsCallback) {
    game.OpenStory();
    game.GoOn();
    const std::string line = game.CurrentText();
    bool told = false;
    GameMain::GetMainScreen()->closedCallback = [&](GameObject&) { told = true; };
    game.Tap(Key::T);
    WaitForWindow(WindowId::Confirm);
    game.SayYes();
    game.WaitForTitle();
    EXPECT_FALSE(told || SystemApi::GetScreenComponent());

    // Nothing was saved by hand, so status 0 here shows that the return itself wrote this slot.
    SaveApi::LoadSlot(999);
    game.StepUntil([] { return !SaveApi::IsBusy(); });
    ASSERT_EQ(SaveApi::GetStatus(), 0);
    game.OpenStory();
    EXPECT_EQ(game.CurrentText(), line);
}

TEST_F(StoryWindowsTest, ALauncherGroupPlaysItsSceneOverAndOver) {
    game.WaitForTitle();
    StartMenuScreen::Dismiss();
    const Owned<GameObject> prefab(&GameObject::NewAsleep("launcher", GameObject::Kind::Rect));
    prefab->AddComponent<UiLauncherGroup>().startName = "evening";
    UiPageOptions options;
    // Only a pointer is handed over; the object still belongs to `prefab`.
    options.prefab = &*prefab;
    UiPageManager::OpenPage(1, options);
    game.WaitForLine();

    const auto first = SystemApi::GetScreenComponent();
    first->RequestClose();
    // `first` turns false when its screen is destroyed, so a scene found together with that
    // belongs to a new screen.
    game.StepUntil([&] { return !first && SystemApi::HasScene(); });
    EXPECT_TRUE(SystemApi::GetScreenComponent());
}

TEST_F(StoryWindowsTest, ALinkPanelPausesTheStoryUntilItHasFinished) {
    game.OpenStory();
    const Owned<GameObject> prefab(&GameObject::NewAsleep("panel", GameObject::Kind::Rect));
    prefab->AddComponent<ControllerLinkGroup>();
    prefab->AddComponent<ControllerLinkPanel>();
    Window(WindowId::RecordRestore).prefab = &*prefab;
    WindowManager::Open(WindowId::RecordRestore);
    WaitForWindow(WindowId::RecordRestore);
    EXPECT_TRUE(GameMain::IsPaused());
    WindowManager::Find(WindowId::RecordRestore).As<ControllerLinkGroup>()->panel->Finish();
    game.Step(5);
    EXPECT_FALSE(WindowManager::IsOpen(WindowId::RecordRestore));
    // Raises an error after 100 taps without a new line, so it also proves that the pause is over.
    game.GoOn();
}

}  // namespace
}  // namespace mirelane
