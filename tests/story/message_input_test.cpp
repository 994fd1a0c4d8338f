/*
 * Drives the story with raw mouse, touch and key events and checks whether it goes on, goes back,
 * skips or stays. Posted events are followed by frames stepped through GameRun, so the steps
 * between posts shape each gesture. The result is mostly read from EntryStore's record count,
 * which is 1 once the story is open and grows by one with a line gone on.
 */
#include "game/core/advance_api.h"
#include "game/message/window/message_panel.h"
#include "game/message/window/message_window_item.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

struct MessageInputTest : FolderTest {
    MessageInputTest() { game.OpenStory(); }

    void ClickOnThePicture(MouseButton button = MouseButton::Left) {
        Input::Post(Input::MouseMove{{960, 700}});
        Input::Post(Input::Press{button});
        game.Step(2);
        // The release lies 40 pixels right and 30 down of the press, 50 in a straight line, and
        // must still count as a click.
        Input::Post(Input::MouseMove{{1000, 730}});  // no hand is quite still
        Input::Post(Input::Release{button});
        game.Step(40);
    }
    void Finger(int id, TouchPhase phase, Vector2 place) {
        Input::Post(Input::TouchChange{id, phase, place});
        game.Step(2);
    }

    GameRun game;
};

TEST_F(MessageInputTest, AClickAnywhereGoesOnOrBringsTheWindowBack) {
    ClickOnThePicture();
    game.WaitForLine();
    EXPECT_EQ(EntryStore::GetRecordCount(), 2);
    // The first pass brings the window back by a click, the second by Enter. Neither may also go
    // on, so the count stays at 2.
    for (const bool byKey : {false, true}) {
        ClickOnThePicture(MouseButton::Right);
        EXPECT_FALSE(Story::CurrentLine()->IsSlidIn());
        byKey ? game.Tap(Key::Enter) : ClickOnThePicture();
        game.Step(40);
        EXPECT_TRUE(Story::CurrentLine()->IsSlidIn());
        EXPECT_EQ(EntryStore::GetRecordCount(), 2);
    }
    game.GoOn();  // the keys are still heard
}

TEST_F(MessageInputTest, ADragAcrossTheScreenSkipsOrGoesBackAndNeverCountsAsAClick) {
    const auto drag = [&](float way) {
        Input::Post(Input::MouseMove{{960, 500}});
        Input::Post(Input::Press{MouseButton::Left});
        for (int i = 1; i <= 10; ++i) {
            Input::Post(Input::MouseMove{{960 + way * static_cast<float>(i) / 10, 500}});
            game.Step();
        }
        // Both flags belong to the drag under way, so they are read before the release.
        const bool skips = AdvanceApi::IsSkipHeld(), goesBack = AdvanceApi::IsReturnRequested();
        AdvanceApi::SetInputEnabled(false);  // that it skips is enough
        Input::Post(Input::Release{MouseButton::Left});
        game.Step(40);
        AdvanceApi::SetInputEnabled(true);
        return std::pair(skips, goesBack);
    };
    for (int i = 0; i < 3; ++i) game.GoOn();
    // 150 pixels are too far for a click and too short for a skip or a return, so the count stays
    // at 4.
    EXPECT_EQ(drag(150), std::pair(false, false));
    EXPECT_EQ(EntryStore::GetRecordCount(), 4);
    EXPECT_EQ(drag(-300), std::pair(false, true));
    EXPECT_EQ(EntryStore::GetRecordCount(), 3);
    EXPECT_EQ(drag(300), std::pair(true, false));
}

TEST_F(MessageInputTest, FingersThatPinchLeaveTheStoryWhereItIs) {
    using enum TouchPhase;
    for (int i = 0; i < 3; ++i) game.GoOn();
    Finger(1, Began, {800, 600});
    Finger(2, Began, {950, 600});
    Finger(1, Moved, {500, 600});
    Finger(1, Ended, {500, 600});  // and again, while the other one rests
    // Finger 2 has been down since before finger 1 left, so this third finger still belongs to a
    // pinch. Its 300 pixels to the left would ask for a return if it were alone.
    Finger(3, Began, {800, 600});
    Finger(3, Moved, {500, 600});
    EXPECT_FALSE(AdvanceApi::IsReturnRequested());
    Finger(2, Ended, {950, 600});
    Finger(3, Ended, {500, 600});

    Finger(1, Began, {900, 900});
    Finger(2, Began, {900, 750});
    Finger(2, Moved, {900, 500});
    Finger(2, Ended, {900, 500});
    Finger(1, Ended, {900, 900});
    game.Step(40);
    EXPECT_EQ(EntryStore::GetRecordCount(), 4);
    EXPECT_TRUE(Story::CurrentLine()->IsSlidIn());
    // With no finger left down, a single tap must count again: 4 becomes 5.
    Finger(1, Began, {900, 600});
    Finger(1, Ended, {900, 600});
    game.Step(40);
    EXPECT_EQ(EntryStore::GetRecordCount(), 5);
}

TEST_F(MessageInputTest, AThumbThatHoldsTheScreenIsInNobodysWay) {
    using enum TouchPhase;
    const Vector2 edge{20, 600}, picture{900, 600};
    Finger(1, Began, edge);
    Finger(2, Began, picture);
    Finger(2, Ended, picture);
    game.Step(40);
    EXPECT_EQ(EntryStore::GetRecordCount(), 2);
    Finger(2, Began, picture);
    // The thumb leaves in the middle of the other finger's tap. The two releases together may go
    // on only once, from 2 to 3.
    Finger(1, Ended, edge);
    Finger(2, Ended, picture);
    game.Step(40);
    EXPECT_EQ(EntryStore::GetRecordCount(), 3);
}

TEST_F(MessageInputTest, ANameNeverStandsOverAnothersLine) {
    const auto window = Scene::Find<MessageWindowItem>();
    std::string name, text;
    // The limit of 3000 frames ends the loop if the story gets stuck, and the count after it then
    // fails.
    for (int frame = 0; EntryStore::GetRecordCount() < 10 && frame < 3000; ++frame) {
        if (frame % 20 == 0) Input::Post(Input::Press{Key::Enter});
        if (frame % 20 == 1) Input::Post(Input::Release{Key::Enter});
        game.Step();
        // std::exchange hands back the text of the frame before while storing the new one, so the
        // flag is true just in the frame of a change.
        const bool newName = std::exchange(name, window->nameText->Text()) != window->nameText->Text();
        const bool newText = std::exchange(text, window->panel->GetText()) != window->panel->GetText();
        EXPECT_TRUE(!newName || newText || text.empty()) << name << ": " << text;
    }
    EXPECT_EQ(EntryStore::GetRecordCount(), 10);
}

}  // namespace
}  // namespace mirelane
