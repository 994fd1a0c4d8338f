/*
 * Opens the list of past lines over a running story and works it by keys, wheel, pointer and
 * direct calls. The fixture first plays until ten lines are recorded, so that indexes run from 0
 * to 9 and the newest line is selected when the list opens. A jump drops the records after the
 * chosen line, which is why the tests read its outcome from the record count: going back to index
 * 2 leaves 3. OpenHistory and WaitUntilClosed enclose most visits, and checks on the story come
 * after the latter.
 */
#include "engine/app/screen.h"
#include "game/audio/sound_api.h"
#include "game/core/game_main.h"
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
        // The screen exists before it can be used, so this also waits until menu input is on and
        // no page change is running. Keys sent earlier would meet a screen that is still coming.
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
    // The texts are copied before the jump, because the jump removes the record at index 3.
    const std::string third = EntryStore::GetEntryAt(2).text, fourth = EntryStore::GetEntryAt(3).text;
    const auto history = OpenHistory();
    EXPECT_EQ(history->SelectedEntry(), 9);
    EXPECT_TRUE(GameMain::IsPaused());
    // Seven steps up from the newest line at index 9 lead to index 2, the third line.
    for (int i = 0; i < 7; ++i) {
        game.Tap(Key::UpArrow);
        game.Step(3);  // the list follows
    }
    ASSERT_EQ(history->SelectedEntry(), 2);
    game.Tap(Key::J);
    game.SayYes();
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

TEST_F(HistoryTest, GoesAgainWhenEscapeIsPressedWhileItComes) {
    game.Tap(Key::L);
    game.Step(20);
    game.Tap(Key::Escape);
    // No further key follows. The Escape sent during the opening has to be remembered until the
    // screen takes input, and then close it.
    game.StepUntil([] { return Scene::Find<HistoryScreen>() && UiPageManager::IsMenuInputEnabled(); });
    WaitUntilClosed();
}

TEST_F(HistoryTest, IsWorkedByMouse) {
    const std::string newest = game.CurrentText();
    const auto history = OpenHistory();
    const UiScrollView& bar = *history->scrollView;
    // Takes an offset from the middle of the screen and leaves the button down, so that a test can
    // hold or drag before it calls release.
    const auto press = [&](Vector2 fromMiddle) {
        Input::Post(Input::MouseMove{Screen::Size() / 2 + fromMiddle});
        Input::Post(Input::Press{MouseButton::Left});
        game.Step(2);
    };
    const auto release = [&] {
        Input::Post(Input::Release{MouseButton::Left});
        game.Step(3);
    };
    // With ten rows and five in view, five rows are hidden, and that is how far the list can
    // scroll. It opens at this end because the newest line is the last.
    const float end = 5 * history->rowPitch;  // five of the ten lines can be seen
    EXPECT_EQ(bar.Position().y, end);

    Input::Post(Input::WheelTurn{{0, 1}});
    game.Step(10);
    EXPECT_EQ(bar.Position().y, end - 240);
    EXPECT_EQ(history->SelectedEntry(), 7);  // the last one that is still in full sight
    // Quicker than the list.
    for (int notch = 0; notch < 2; ++notch) {
        // The second notch arrives while the list is still moving from the first. Both have to
        // count in full: with the notch before them that makes 3 * 240.
        Input::Post(Input::WheelTurn{{0, 1}});
        game.Step(2);
    }
    game.Step(10);
    EXPECT_EQ(bar.Position().y, end - 3 * 240);

    press({806, -100});  // the track, until the handle is there
    game.Step(60);
    release();
    EXPECT_NEAR(bar.Position().y, end * 0.642f, 2);

    // Taking the handle beside its middle and pulling it far beyond the track must stop at
    // position 0. There rows 0 to 4 are in view, and the selection rests on the last of them.
    press({806, -100 + 20});  // the handle, beside its middle
    Input::Post(Input::MouseMove{Screen::Size() / 2 + Vector2(806, 600)});
    game.Step(3);
    release();
    EXPECT_EQ(bar.Position().y, 0);
    EXPECT_EQ(history->SelectedEntry(), 4);

    // Silence beforehand proves that the voice heard next comes from the bell.
    EXPECT_FALSE(SoundApi::IsVoicePlaying(-1));
    press({674, -164});  // the bell of the fourth line
    release();
    game.StepUntil([] { return SoundApi::IsVoicePlaying(-1); });

    press({-900, 0});
    release();
    WaitUntilClosed();
    EXPECT_FALSE(GameMain::IsPaused());
    EXPECT_EQ(game.CurrentText(), newest);
    EXPECT_EQ(EntryStore::GetRecordCount(), 10);
}

TEST_F(HistoryTest, AVoiceIsReplayedWithoutMovingTheSelection) {
    const auto history = OpenHistory();
    history->scrollView->ScrollTo({}, 0);
    game.Step(3);
    ASSERT_EQ(history->SelectedEntry(), 4);
    history->ReplayVoiceAt(3);
    game.StepUntil([] { return SoundApi::IsVoicePlaying(-1); });
    EXPECT_EQ(history->SelectedEntry(), 4);
}

TEST_F(HistoryTest, RowsThatComeBackTakeClicks) {
    const auto history = OpenHistory();
    // A page is five rows, which takes the selection from 9 to 4. Scrolling to the end and up
    // again then makes rows leave and return before one is clicked.
    game.Tap(Key::PageUp);
    game.Step(10);
    EXPECT_EQ(history->SelectedEntry(), 4);
    history->scrollView->ScrollTo(history->scrollView->MaxScroll(), 0);
    game.Step(3);
    for (int notch = 0; notch < 2; ++notch) {
        Input::Post(Input::WheelTurn{{0, 1}});
        game.Step(10);
    }
    Input::Post(Input::MouseMove{{900, 860}});  // the top row
    Input::Post(Input::Press{MouseButton::Left});
    game.Step(2);
    Input::Post(Input::Release{MouseButton::Left});
    game.SayYes();
    // The page closes first and the window later. In between the handle to the screen must still
    // be valid.
    game.StepUntil([] { return !Story::messages->IsPageOpen(); });
    EXPECT_TRUE(history);  // the scene goes before the window does
    WaitUntilClosed();
    game.WaitForLine();
    EXPECT_EQ(EntryStore::GetRecordCount(), 3);
}

TEST_F(HistoryTest, ActionsGoThroughTheirButtonsAndTheCursorFollows) {
    const auto history = OpenHistory();
    const auto button = history->scrollView->trackItem;  // any button will do
    button->index = static_cast<int>(HistoryScreen::Action::Jump);
    history->actionButtons = {button};
    history->cursor =
        &GameObject::New("cursor", history->rowViews[0]->GetGameObject()->GetTransform().Parent());
    game.Tap(Key::UpArrow);
    // The bottom row holds entry 9, so one step up puts the cursor one row pitch above the bottom.
    EXPECT_EQ(history->cursor->GetTransform().LocalPosition().y, history->bottom + history->rowPitch);

    game.Tap(Key::J);  // the button tells nobody yet
    game.Step(30);
    EXPECT_FALSE(Scene::Find<NoticeWidgetController>());
    button->menuHandler = history;
    game.Tap(Key::J);
    game.SayYes();
    WaitUntilClosed();
    game.WaitForLine();
    // The selection had moved to index 8, so nine records remain after the jump.
    EXPECT_EQ(EntryStore::GetRecordCount(), 9);
}

TEST_F(HistoryTest, KeysGoRowByRowAndTheOneThatOpenedItClosesIt) {
    // A volume of its own on one channel would show if opening or closing the list reset the
    // volumes.
    SoundApi::SetSeVolume(5, 0.25f, 0);
    const std::vector<float> volumes = SoundApi::GetSeVolumes();
    const auto history = OpenHistory();
    Input::Post(Input::Press{Key::UpArrow});
    for (int frame = 0, before = 9; frame < 240; ++frame) {
        game.Step();
        // A held key may move the selection by one row or none in a frame. At index 0 it has to
        // stay, since a wrap to the end would give a difference of -9.
        EXPECT_THAT(before - history->SelectedEntry(), testing::AnyOf(0, 1));
        before = history->SelectedEntry();
    }
    Input::Post(Input::Release{Key::UpArrow});
    EXPECT_EQ(history->SelectedEntry(), 0);
    game.Tap(Key::DownArrow);
    game.Tap(Key::DownArrow);
    game.Tap(Key::Enter);
    game.StepUntil([] { return SoundApi::IsVoicePlaying(-1); });

    game.Tap(Key::J);
    game.Step(30);
    game.Tap(Key::Enter);  // no
    game.Step(30);
    game.Tap(Key::L);
    WaitUntilClosed();
    // The L that closed the list must not open it again, so there is time for that to happen
    // before the check.
    game.Step(60);
    EXPECT_FALSE(Scene::Find<HistoryScreen>());
    EXPECT_EQ(EntryStore::GetRecordCount(), 10);
    EXPECT_EQ(SoundApi::GetSeVolumes(), volumes);
}

}  // namespace
}  // namespace mirelane
