#include "engine/pictures/display.h"
#include "game/audio/sound_api.h"
#include "game/core/game_main.h"
#include "game/message/notice/notice_widget.h"
#include "game/screens/history/history_screen.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

struct HistoryTest : FolderTest {
    GameRun game;

    HistoryTest() {
        game.OpenStory();
        while (EntryStore::GetRecordCount() < 10) game.GoOn();
    }
    Ref<HistoryScreen> OpenHistory() {
        game.Tap(Key::L);
        game.StepUntil([] {
            return Scene::Find<HistoryScreen>() && UiPageManager::IsMenuInputEnabled() &&
                   !UiPageManager::IsBusy();
        });
        return Scene::Find<HistoryScreen>();
    }
    void WaitUntilClosed() {
        game.StepUntil([] { return !Scene::Find<HistoryScreen>() && !UiPageManager::IsBusy(); });
        game.Step(5);
    }
};

TEST_F(HistoryTest, GoesBackToALineAndOnFromThere) {
    const std::string third = EntryStore::GetEntryAt(2).text, fourth = EntryStore::GetEntryAt(3).text;
    const auto history = OpenHistory();
    EXPECT_EQ(history->SelectedEntry(), 9);
    EXPECT_TRUE(GameMain::IsPaused());
    for (int i = 0; i < 7; ++i) game.Tap(Key::UpArrow);
    ASSERT_EQ(history->SelectedEntry(), 2);
    game.Tap(Key::J);
    game.StepUntil([] {
        const auto notice = Scene::Find<NoticeWidgetController>();
        return notice && notice->IsWaiting();
    });
    game.Tap(Key::RightArrow);
    game.Tap(Key::Enter);
    WaitUntilClosed();
    game.WaitForLine();
    game.StepUntil([] { return !UiPageManager::IsScreenCovered() && !UiPageManager::IsBusy(); });

    EXPECT_EQ(EntryStore::GetRecordCount(), 3);
    EXPECT_EQ(game.CurrentText(), third);
    EXPECT_TRUE(SoundApi::IsBgmPlaying());
    EXPECT_FALSE(GameMain::IsPaused());
    game.Step(10);
    game.GoOn();
    EXPECT_EQ(game.CurrentText(), fourth);
    EXPECT_TRUE(OpenHistory());  // it opens again
}

}  // namespace
}  // namespace mirelane
