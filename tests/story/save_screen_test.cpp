#include "game/core/system_api.h"
#include "game/message/notice/notice_widget.h"
#include "game/platform/system_manager.h"
#include "game/screens/saves/thumbnail_list_screen.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

using ScreenMode = SaveManager::ScreenMode;

/// The player at the slots.
struct SaveScreenTest : FolderTest {
    GameRun game;
    bool loaded = false;

    static Ref<ThumbnailListScreen> Screen() { return Scene::Find<ThumbnailListScreen>(); }
    static Ref<NoticeWidgetController> Notice() { return Scene::Find<NoticeWidgetController>(); }
    static std::string Detail(int label) { return Screen()->detail->labels[label]->label->RawText(); }

    void Open(ScreenMode mode) {
        SaveApi::SetScreenMode(mode);
        UiPageManager::FadeOut(-1);
        WindowManager::Open(mode == ScreenMode::Save ? 4 : 5, [this](GameObject& window) {
            loaded = window.GetComponent<UiScreenF>()->controller->loadDone;
        });
        game.StepUntil([] { return Screen() && UiPageManager::IsMenuInputEnabled(); });
        game.StepUntil([] { return !UiPageManager::IsScreenCovered() && !UiPageManager::IsBusy(); });
        game.Step(5);
    }
    /// The save that has the cursor.
    void WaitUntilRead() {
        game.StepUntil([] { return !Detail(1).empty(); });
    }
    /// The question's text.
    std::string WaitForQuestion() {
        game.StepUntil([] { return Notice() && Notice()->IsWaiting(); });
        game.Step(2);
        return Notice()->label->RawText();
    }
    /// Confirms the question, and waits until all is done.
    void Confirm() {
        WaitForQuestion();
        game.Tap(Key::Enter);
        game.StepUntil([] { return !Notice(); });
        game.StepUntil([] { return !Screen() || UiPageManager::IsMenuInputEnabled(); });
        game.Step(10);
    }
    void Leave() {
        game.Tap(Key::Escape);
        game.StepUntil([] { return !Screen() && !UiPageManager::IsScreenCovered(); });
        game.Step(60);
    }
};

TEST_F(SaveScreenTest, Road) {
    game.OpenStory();
    game.GoOn();
    game.GoOn();
    const std::string savedText = game.CurrentText();
    Open(ScreenMode::Save);
    game.Tap(Key::RightArrow);
    game.Tap(Key::DownArrow);
    EXPECT_EQ(Detail(0), "No. 7");
    game.Tap(Key::Enter);
    Confirm();
    WaitUntilRead();
    EXPECT_THAT(Detail(0), testing::StartsWith("No. 7   "));
    EXPECT_THAT(Detail(2), testing::EndsWith("Four. Five. Six."));
    Leave();
    EXPECT_EQ(game.CurrentText(), savedText);
    game.GoOn();
    EXPECT_NE(game.CurrentText(), savedText);

    Open(ScreenMode::Load);
    WaitUntilRead();
    game.Tap(Key::Enter);
    Confirm();
    game.StepUntil([] { return !Screen(); });
    EXPECT_TRUE(loaded);
    SystemApi::RequestRestore(SaveManager::Instance()->loadedBody, RestoreKind::Load, false);
    game.StepUntil([] { return !UiPageManager::IsScreenCovered() && !UiPageManager::IsBusy(); });
    game.WaitForLine();
    EXPECT_EQ(game.CurrentText(), savedText);
}

}  // namespace
}  // namespace mirelane
