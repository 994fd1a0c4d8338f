/*
 * Clicks, taps or presses on and on at one spot, to check that input meant for one thing does not
 * answer the next thing that appears there. The tests share a pattern: reach a change of screen
 * while pressing, press on and see that nothing happens, then pause and see that a press counts
 * again. Others take a press back or press just as input returns. Saves are counted as files on
 * the disk, so an unwanted save shows even if no window does.
 */
#include <map>
#include <string>
#include <vector>

#include "game/screens/saves/thumbnail_list_screen.h"
#include "tests/days/lane_walker.h"
#include "tests/screens/last_sound.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

/// Somebody who clicks on and on at one spot, and somebody who thinks better of it.
struct ClicksTest : FolderTest {
    static void Click(Walker& walker, int times = 1) {
        while (times-- > 0) {
            walker.PutDown(MouseButton::Left);
            walker.LetGo(MouseButton::Left);
        }
    }
    static int CountSaves() {
        // The iterator throws if there is no "save" folder, so something must have been saved
        // before this is called.
        const auto files = std::filesystem::directory_iterator("save");
        return static_cast<int>(std::ranges::count_if(
            files, [](const auto& file) { return file.path().filename().string().starts_with("slot"); }));
    }
};

TEST_F(ClicksTest, WhoeverGoesOnAfterASaveLosesNone) {
    Walker walker({.hand = Hand::Pointer});
    walker.OpenStory();
    walker.Tap(Key::M);
    walker.Choose("entries/save");
    walker.Choose("slot-2");
    const auto question = walker.WaitForNotice();
    walker.Choose("yes");
    // These clicks land where the answer was, just after the question closed. None of them may
    // bring up another one.
    Click(walker, 30);
    EXPECT_FALSE(question);
    EXPECT_FALSE(Walker::FindWindow("notice"));

    walker.Step(60);
    Click(walker, 30);  // the first one is meant, but the others don't answer the question that it brings
    EXPECT_TRUE(Walker::FindWindow("notice"));
    EXPECT_EQ(CountSaves(), 1);
    // The count goes from 1 to 2 here, so the second save adds a file instead of replacing the
    // first.
    walker.Choose("yes");
    walker.WaitUntilClosed("notice");
    walker.Settle();
    EXPECT_EQ(CountSaves(), 2);
}

/// By mouse and by finger.
struct QuestionClicksTest : ClicksTest, testing::WithParamInterface<Hand> {};
// Runs the TEST_P cases below twice, once for each hand.
INSTANTIATE_TEST_SUITE_P(Hands, QuestionClicksTest, testing::Values(Hand::Pointer, Hand::Finger));

TEST_P(QuestionClicksTest, AQuestionIsSeenBeforeItIsAnswered) {
    Walker walker({.hand = GetParam()});
    walker.OpenStory();
    // This is where an answer will appear, so the clicks that lead through the story go on right
    // on top of it.
    walker.MovePointer({960, 660});
    while (!Story::AreChoicesOpen()) Click(walker);
    // The answers are open but have not been there long enough, so these clicks are ignored. After
    // a pause of 60 steps, a single one is taken.
    Click(walker, 15);
    EXPECT_TRUE(Story::AreChoicesOpen());
    walker.Step(60);
    Click(walker);
    walker.StepUntil([] { return !Story::AreChoicesOpen(); });
}

TEST_P(QuestionClicksTest, AnAnswerIsSeenBeforeItIsTaken) {
    Walker walker({.hand = GetParam()});
    walker.OpenStory();
    walker.MovePointer({960, 800});
    while (!Story::AreChoicesOpen()) Click(walker);
    // The pointer waits below the answers and moves onto one while input is off. The click then
    // comes at the first moment at which input is on again, and must still be too early.
    walker.StepUntil([] { return !UiPageManager::IsMenuInputEnabled(); });  // as they begin to come
    walker.MovePointer({960, 660});                                         // onto one
    walker.StepUntil(&UiPageManager::IsMenuInputEnabled);
    Click(walker);
    walker.Step(60);
    EXPECT_TRUE(Story::AreChoicesOpen());
}

TEST_F(ClicksTest, TheHeelOfTheHandAnswersNothing) {
    Walker walker({.hand = Hand::Finger});
    walker.OpenStory();
    // Numbers for three touches that overlap, as when a hand rests on the screen.
    enum { Finger = 1, Heel, Edge };
    const std::map<int, Vector2> places{{Finger, {960, 660}}, {Heel, {1100, 300}}, {Edge, {1400, 60}}};
    auto tap = [&, taps = 0]() mutable {
        std::vector<int> order{Finger, Heel};
        // The edge joins in at the third, sixth and further multiples of three, and even taps
        // reverse the order. Tap 1 is finger, heel; tap 2 is heel, finger; tap 6 is edge, heel,
        // finger.
        if (++taps % 3 == 0) order.push_back(Edge);
        if (taps % 2 == 0) std::ranges::reverse(order);
        // The touches begin one after the other before the first one ends, so they are down
        // together. With two of them a tap takes 12 steps, with three 18.
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
            for (const int id : order) {
                Input::Post(Input::TouchChange{id, phase, places.at(id)});
                walker.Step(3);
            }
    };
    while (!Story::AreChoicesOpen()) tap();
    for (int more = 0; more < 15; ++more) tap();
    EXPECT_TRUE(Story::AreChoicesOpen());
}

TEST_F(ClicksTest, NobodyVisitsTheNextOneUnseen) {
    for (const Hand hand : {Hand::Pointer, Hand::Keys}) {
        // Without the saves of the first hand, the second one starts from the same state.
        std::filesystem::remove_all("save");
        LaneWalker walker({.hand = hand});
        const auto press = [&] { hand == Hand::Keys ? walker.Tap(Key::Enter) : Click(walker); };
        const auto before = walker.OpenHub();
        // The first visit is chosen properly; from then on the same press leads through its lines
        // and back to the hub.
        walker.Choose(before->shownViews.front()->gameObject->name);
        walker.WaitForLine();
        while (!Walker::FindWindow("hub")) press();
        const auto hub = walker.WaitForWindow("hub")->GetComponent<ScheduleScreen>();
        // The hub is there again with a visit under the pointer or selected, but these presses
        // must not start it. The one after the pause does.
        for (int times = 0; times < 30; ++times) press();
        EXPECT_TRUE(hub->IsIn(ScheduleScreen::Stage::Interactive));
        walker.Step(60);
        press();
        EXPECT_FALSE(hub->IsIn(ScheduleScreen::Stage::Interactive));
    }
}

TEST_F(ClicksTest, BackArrowsLeadOutOfOneWindowAfterTheOther) {
    Walker walker({.hand = Hand::Pointer});
    walker.WaitForTitle();
    walker.Open("people");
    walker.Open("person-0");
    walker.Hover("person-0/back");
    // Both back arrows are at the same spot, so the second click would close "people" too if it
    // counted.
    Click(walker, 2);  // a double click leaves only the first
    walker.WaitUntilClosed("person-0");
    walker.StepUntil([] { return UiPageManager::IsMenuInputEnabled() && !UiPageManager::IsBusy(); });
    walker.Step(20);
    EXPECT_TRUE(Walker::FindWindow("people"));
    Click(walker);
    walker.WaitUntilClosed("people");
}

TEST_F(ClicksTest, WhoeverClicksToAndFroIsHeardEachTime) {
    Walker walker({.hand = Hand::Pointer});
    walker.WaitForTitle();
    walker.Choose("lantern");
    const auto click = [&](const char* thing) {
        walker.Click(thing);
        return Input::Now().mouse->position;
    };
    // These two clicks open the question and close it again, and they record where the pointer has
    // to be for the rounds below.
    const Vector2 leave = click("leave"), no = click("no");
    for (int times = 0; times < 8; ++times) {
        const bool isAsked = times % 2 == 1;
        // Even rounds wait until the question is gone, odd ones until it is there. A click that
        // went unheard would leave the next round waiting in vain. The double negation turns the
        // window into a bool for the comparison.
        walker.StepUntil(
            [&] { return UiPageManager::IsMenuInputEnabled() && isAsked == !!Walker::FindWindow("quit"); });
        // A short pause, far below the 60 steps used elsewhere, as moving to another spot shows
        // that the click is meant.
        walker.Step(6);
        walker.MovePointer(isAsked ? no : leave);
        Click(walker);
    }
    // Round 7, the last, answers "no", so the question has to close.
    walker.WaitUntilClosed("quit");
}

TEST_F(ClicksTest, APressOnABackArrowCanBeTakenBack) {
    Walker walker({.hand = Hand::Pointer});
    walker.WaitForTitle();
    for (const std::string window :
         {"options", "places", "people", "ties", "panorama", "lore", "chapter", "hub"}) {
        SCOPED_TRACE(window);
        const std::string back = window == "lore" ? "dials-back" : "back";
        walker.Open(window);
        walker.Settle();
        // Pressed on the arrow but let go 300 away from it in both directions, which must neither
        // close the window nor leave the arrow's prompt behind.
        walker.Drag(back, {-300, -300});
        walker.Step(60);
        EXPECT_TRUE(Walker::FindWindow(window) && UiPageManager::IsMenuInputEnabled());
        EXPECT_FALSE(Walker::Find(back + "/prompt"));
        // The window still has to close in the usual way after the press that was taken back.
        walker.Hold(Key::Escape);
        EXPECT_EQ(LastSound(), "cancel");
        walker.WaitUntilClosed(window);
    }
}

}  // namespace
}  // namespace mirelane
