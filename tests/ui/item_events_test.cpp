/*
 * Checks which item hears of an event, and in what order, when pages lie over one another, close,
 * or have their input switched off. Events come in two ways: as mouse and touch input, which has
 * to be matched to the item under the pointer, or through Post, which reports them straight to an
 * item's owner. Both are worked off in the next Step, and the items write down what arrives.
 * Several tests deal with series of clicks at one place, which stay with the item that got the
 * first; others cover press codes and their sounds.
 */
#include "engine/app/screen.h"
#include "engine/base/clock.h"
#include "engine/base/json.h"
#include "engine/input/input.h"
#include "engine/prefab/prefab.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum UiEventKind;

class ItemEventTest : public UiTest {
protected:
    /// Opens a page that others can be seen and used through, and answers its item.
    TestItem& OpenItem(int sortOrder, bool isModal = false) {
        TestGroup& prefab = Prefab();
        prefab.showsPagesBelow = prefab.letsInputThrough = true;
        prefab.isModal = isModal;
        return *Opened(sortOrder, prefab)->content->FindBelow<TestItem>();
    }
    static void Post(const UiButtonItem& item, UiEventKind kind) { item.pageOwner->Report(kind); }

    // A full click, with press and release in separate frames; true if this very item got the
    // Click. It also counts for the manager's series of clicks, so a call influences the calls
    // after it, even when it answers false.
    bool IsClicked(TestItem& item, Vector2 at) {
        item.events.clear();
        Input::Post(Input::MouseMove{at});
        Input::Post(Input::Press{MouseButton::Left});
        Step();
        Input::Post(Input::Release{MouseButton::Left});
        Step();
        return std::ranges::count(item.events, Click) > 0;
    }
    const Vector2 middle = Screen::Size() / 2;
};

TEST_F(ItemEventTest, AClickReachesTheItemUnderThePointer) {
    TestItem& item = OpenItem(6);
    Input::Post(Input::MouseMove{Screen::Size() / 2});
    Step();
    Input::Post(Input::Press{MouseButton::Left});
    Step();
    EXPECT_TRUE(UiPageManager::IsPointerHeld());
    Input::Post(Input::Release{MouseButton::Left});
    Step();
    EXPECT_FALSE(UiPageManager::IsPointerHeld());
    EXPECT_THAT(item.events, ElementsAre(PointerEnter, Select, PointerDown, PointerUp, Click));
}

TEST_F(ItemEventTest, ClicksThatGoOnAreMeantForWhatLayThereFirst) {
    TestItem& first = OpenItem(6);
    EXPECT_TRUE(IsClicked(first, middle));
    TestItem& second = OpenItem(7);
    // Refused clicks keep the series going: each comes some 50 frames after the last, too soon for
    // the second item, though the hand drifts by 10 units a time. The 15 frames added after the
    // loop make the pause long enough.
    for (int drift = 0; drift < 4; ++drift) {
        EXPECT_FALSE(IsClicked(second, middle + Vector2{0, static_cast<float>(drift) * 10}));
        Step(50);
    }
    Step(15);
    EXPECT_TRUE(IsClicked(second, middle)) << "a second has passed without a click";

    TestItem& arrow = OpenItem(8);
    // A repeating item hears clicks in the middle of a series and does not take the series over:
    // once it is closed, the second item is heard at once.
    arrow.repeats = true;
    EXPECT_TRUE(IsClicked(arrow, middle));
    UiPageManager::ClosePage(arrow.group);
    Step(5);
    EXPECT_TRUE(IsClicked(second, middle)) << "it is still what they are meant for";
}

TEST_F(ItemEventTest, AClickElsewhereIsMeantForWhatLiesThereButAHandThatDriftsIsAtItsPlace) {
    const auto openAt = [this](int sortOrder, float x) -> TestItem& {
        TestItem& item = OpenItem(sortOrder);
        item.transform->SetLocalPosition({x, 0, 0});
        return item;
    };
    EXPECT_TRUE(IsClicked(openAt(6, 0), middle));
    EXPECT_TRUE(IsClicked(openAt(7, 100), middle + Vector2{100, 0}));
    // The clicks at 100, 140 and 180 lie 40 units from one to the next, so the series goes on. The
    // 100 units between the first two clicks were enough for a new place.
    TestItem& last = openAt(8, 160);
    EXPECT_FALSE(IsClicked(last, middle + Vector2{140, 0}));
    EXPECT_FALSE(IsClicked(last, middle + Vector2{180, 0}));
}

TEST_F(ItemEventTest, WhoeverClicksAMomentTooEarlyGetsWhatComes) {
    // Each round takes 31 frames: 8 rounds make 248 and still count as early, 11 make 341 and do
    // not.
    const auto clickOnNothing = [this](int times) {
        while (times-- > 0) {
            Input::Post(Input::MouseMove{middle});
            Input::Post(Input::Press{MouseButton::Left});
            Step();
            Input::Post(Input::Release{MouseButton::Left});
            Step(30);
        }
    };
    OpenItem(5);
    UiPageManager::SetMenuInputEnabled(false);  // what lies there hears nothing any more
    clickOnNothing(8);
    TestItem& item = OpenItem(6);
    EXPECT_TRUE(IsClicked(item, middle)) << "the mist on the way to the lane takes four seconds";
    EXPECT_FALSE(IsClicked(OpenItem(7), middle)) << "only the first thing";
    Step(60);

    UiPageManager::SetMenuInputEnabled(false);
    clickOnNothing(11);
    EXPECT_FALSE(IsClicked(OpenItem(8), middle)) << "nobody is early for so long";
}

TEST_F(ItemEventTest, AClickOfASeriesThatBeginsWhileTheMenusAreDeafIsNotMeantForWhatLiesThere) {
    TestItem& text = OpenItem(6);
    EXPECT_TRUE(IsClicked(text, middle));
    UiPageManager::ClosePage(text.group);
    TestItem& next = OpenItem(7);
    // The press falls while the menus are deaf, and the release after they hear again. The pointer
    // has stayed in the middle, over the next item, so the missing Click is due to the press.
    UiPageManager::SetMenuInputEnabled(false);
    Input::Post(Input::Press{MouseButton::Left});
    Step();
    UiPageManager::SetMenuInputEnabled(true);
    Input::Post(Input::Release{MouseButton::Left});
    Step();
    EXPECT_THAT(next.events, testing::Not(testing::Contains(Click)));
}

TEST_F(ItemEventTest, AnItemCanAskForTimeToBeRead) {
    TestItem& item = OpenItem(6);
    item.clicksFrom = Clock::Now() + 0.2f;
    EXPECT_FALSE(IsClicked(item, middle));
    Step(12);
    EXPECT_TRUE(IsClicked(item, middle));
}

TEST_F(ItemEventTest, ADragOfWhatHasJustComeIsMeantAndATapThatSlipsIsNone) {
    const auto tap = [&](float slip) {
        Input::Post(Input::TouchChange{1, TouchPhase::Began, middle});
        Step();
        Input::Post(Input::TouchChange{1, TouchPhase::Moved, middle + Vector2{0, slip}});
        Step();
        Input::Post(Input::TouchChange{1, TouchPhase::Ended, middle + Vector2{0, slip}});
        Step(2);
    };
    TestItem& before = OpenItem(6);
    tap(0);
    EXPECT_EQ(std::ranges::count(before.events, Click), 1);
    TestItem& item = OpenItem(7);
    // The item is new, so its PointerDown is held back until the finger has moved far enough: 40
    // units are not, 55 are. Such a press is a drag and gives no Click, but afterwards the item
    // takes a plain tap.
    tap(40);
    EXPECT_THAT(item.events, testing::Not(testing::Contains(PointerDown)));
    tap(55);
    EXPECT_EQ(std::ranges::count(item.events, PointerDown), 1);
    EXPECT_EQ(std::ranges::count(item.events, Click), 0) << "though it ends on the item";
    tap(0);
    EXPECT_EQ(std::ranges::count(item.events, Click), 1) << "what a drag has brought is known";
}

TEST_F(ItemEventTest, AnItemThatVanishesUnderThePointerDoesNotHoldIt) {
    TestItem& item = OpenItem(6);
    Input::Post(Input::MouseMove{Screen::Size() / 2});
    Input::Post(Input::Press{MouseButton::Left});
    Step();
    ASSERT_TRUE(UiPageManager::IsPointerHeld());
    Destroy(item.gameObject);
    Input::Post(Input::Release{MouseButton::Left});
    Step(2);
    EXPECT_FALSE(UiPageManager::IsPointerHeld());
}

TEST_F(ItemEventTest, AnItemThatIsSwitchedOffUnderThePointerIsLetGo) {
    TestItem& item = OpenItem(6);
    Input::Post(Input::MouseMove{Screen::Size() / 2});
    Input::Post(Input::Press{MouseButton::Left});
    Step();
    item.events.clear();
    // Switching off brings exit and up without a Click; the button's own release, a frame later,
    // adds nothing.
    item.gameObject->SetActive(false);
    Step();
    Input::Post(Input::Release{MouseButton::Left});
    Step();
    EXPECT_THAT(item.events, ElementsAre(PointerExit, PointerUp));
}

TEST_F(ItemEventTest, AModalPageKeepsEventsFromThoseBelow) {
    TestItem& below = OpenItem(6);
    TestItem& modal = OpenItem(11, true);
    TestItem& above = OpenItem(16);
    for (TestItem* item : {&below, &modal, &above}) {
        Post(*item, Click);
        // One frame for each event: in a shared frame the first owner to take one would keep the
        // others from theirs.
        Step();
    }
    EXPECT_THAT(below.events, IsEmpty());
    EXPECT_THAT(modal.events, ElementsAre(Click));
    EXPECT_THAT(above.events, ElementsAre(Click));
}

TEST_F(ItemEventTest, OnlyAnOpenAndReachablePageHears) {
    TestItem& item = OpenItem(6);
    // One barrier is raised at a time and lowered before the next, so a refusal has a single
    // cause. The exception is ignoresShield, which is tried with the shield still up.
    const auto hears = [&] {
        item.events.clear();
        Post(item, Click);
        Step();
        return !item.events.empty();
    };
    EXPECT_TRUE(hears());
    UiPageManager::SetMenuInputEnabled(false);
    EXPECT_FALSE(hears());
    UiPageManager::SetMenuInputEnabled(true);

    const auto page = item.pageOwner->page;
    page->SetShielded(true);
    EXPECT_FALSE(hears());
    item.pageOwner->ignoresShield = true;
    EXPECT_TRUE(hears());
    page->SetShielded(false);

    UiPageManager::SetPageInputEnabled(page, false);
    EXPECT_FALSE(hears());
    UiPageManager::SetPageInputEnabled(page, true);
    item.pageOwner->eventFlags.Set(Click, false);
    EXPECT_FALSE(hears());
}

TEST_F(ItemEventTest, WhatOneOwnerTookIsNotOfferedToOthers) {
    TestItem& first = OpenItem(6);
    TestItem& second = OpenItem(6);
    // The first owner takes its PointerDown and with it the frame: its own Click is still heard,
    // the second item's Click between them is lost. With passesThrough the next event goes on to
    // others.
    Post(first, PointerDown);
    Post(second, Click);
    Post(first, Click);
    Step();
    EXPECT_THAT(first.events, ElementsAre(PointerDown, Click));
    EXPECT_THAT(second.events, IsEmpty());

    first.pageOwner->passesThrough = true;
    Post(first, Submit);
    Post(second, Submit);
    Step();
    EXPECT_THAT(second.events, ElementsAre(Submit));
}

TEST_F(ItemEventTest, ADragCapturesItsFrame) {
    TestItem& first = OpenItem(6);
    TestItem& second = OpenItem(6);
    second.pageOwner->passesThrough = true;
    // The drag takes the whole frame as soon as it is reported: even the Click posted before it is
    // dropped, though its owner passes events through. Reported by the owner that passes through,
    // a drag captures nothing, and the first item's Click is heard.
    Post(second, Click);
    Post(first, Drag);
    Post(second, Swipe);
    EXPECT_TRUE(UiPageManager::HasCapturedEvent());
    Step();
    EXPECT_FALSE(UiPageManager::HasCapturedEvent());
    EXPECT_THAT(first.events, ElementsAre(Drag));
    EXPECT_THAT(second.events, IsEmpty());  // the drag was taken before the gesture came

    Post(second, Drag);
    Post(first, Click);
    EXPECT_FALSE(UiPageManager::HasCapturedEvent());
    Step();
    EXPECT_THAT(first.events, ElementsAre(Drag, Click));
}

TEST_F(ItemEventTest, WhoHearsOfADragFindsItsFrameCaptured) {
    struct Asking : TestGroup {
        bool HandleEvent(const UiItemEventRecord&) override {
            // Assigns and returns: the question is asked from within the delivery, so the capture
            // may end after it and not before.
            return captured = UiPageManager::HasCapturedEvent();
        }
        bool captured = false;
    };
    const auto page = Opened(6, Prefab<Asking>());
    Post(*page->content->FindBelow<TestItem>(), Drag);
    Step();
    EXPECT_TRUE(Content<Asking>(page).captured);
}

TEST_F(ItemEventTest, TheHighestPressOfAFrameIsHeard) {
    TestItem& item = OpenItem(6);
    // 5 stands in the middle, so neither the first nor the last press of the frame can win by its
    // place.
    item.Press(3);
    item.Press(5);
    item.Press(4);
    Step();
    EXPECT_THAT(sounds->played, ElementsAre("cue 5"));

    item.locked = true;
    item.Press(6);
    Step();
    // Press was stopped by the lock, PressIfEnabled is stopped by a press already made in this
    // frame. The flag no longer counts after a Step, and 8 is heard although the test has not
    // lifted the lock.
    item.pressedThisFrame = true;
    item.PressIfEnabled(7);
    Step();
    EXPECT_EQ(sounds->played.size(), 1u);
    item.PressIfEnabled(8);
    Step();
    EXPECT_EQ(sounds->played.back(), "cue 8");
}

/// Takes the presses of its item itself.
class TestPressHandler final : public Component, public IUiPressHandler {
public:
    std::string GetCueName(int) override { return cueName; }
    bool AcceptsPress() override { return true; }
    void HandlePress(int code) override { handled.push_back(code); }
    int GetPressCode() override { return 9; }
    void AfterPress() override { handled.push_back(-1); }

    std::string cueName = "own";
    std::vector<int> handled;
};

TEST_F(ItemEventTest, APressHandlerTakesThePressesOfItsItem) {
    GameObject& object = GameObject::New("item");
    auto& handler = object.AddComponent<TestPressHandler>();
    auto& item = object.AddComponent<TestItem>();
    item.Press(2);
    EXPECT_THAT(handler.handled, IsEmpty());  // a new item is locked
    item.ResetState();
    item.Press(2);
    Step();
    // With no cue name from the handler the sound is "cue 9", made from GetPressCode and not from
    // the pressed 3. AfterPress follows each HandlePress, hence the -1 after each code.
    handler.cueName.clear();
    item.Press(3);
    Step();
    EXPECT_THAT(handler.handled, ElementsAre(2, -1, 3, -1));
    EXPECT_THAT(sounds->played, ElementsAre("own", "cue 9"));
}

TEST_F(ItemEventTest, SoundsOfPressesStandInTheirPrefab) {
    const Json file = Json::Parse(R"({"UiPressSounds": {"cueNames": ["", "move"]}})", "pages.json");
    const auto prefab = BuildPrefab(file, "pages", {});
    const auto known = prefab->GetComponent<IUiPressHandler>();
    EXPECT_EQ(known->GetCueName(1), "move");
    EXPECT_EQ(known->GetCueName(2) + known->GetCueName(-1), "");
}

TEST_F(ItemEventTest, ItemsChooseTheirPointerButtons) {
    struct Case {
        int accepted;
        MouseButton button;
        PointerType type;
        bool isAccepted;
    };
    auto& item = GameObject::New("item").AddComponent<TestItem>();
    // The accepted buttons are a set of bits: 1 lets the left button in, 6 = 2 + 4 the right and
    // the middle one. The touch comes as the left button and is let in although 2 lacks that bit.
    for (const auto& [accepted, button, type, isAccepted] :
         {Case{1, MouseButton::Left, PointerType::Mouse, true},
          {1, MouseButton::Right, PointerType::Mouse, false},
          {6, MouseButton::Right, PointerType::Mouse, true},
          {6, MouseButton::Middle, PointerType::None, true},
          {2, MouseButton::Left, PointerType::Touch, true}}) {
        item.acceptedButtons = accepted;
        PointerEvent event;
        event.button = button;
        event.type = type;
        EXPECT_EQ(item.AcceptsPointerButton(event), isAccepted) << accepted;
    }
}

TEST_F(ItemEventTest, AClickArrivesThoughTheMouseStillMoves) {
    TestItem& item = OpenItem(6);
    Input::Post(Input::MouseMove{Screen::Size() / 2});
    Input::Post(Input::Press{MouseButton::Left});
    Step(3);
    item.events.clear();
    Input::Post(Input::MouseMove{Screen::Size() / 2 + Vector2(20, 0)});
    // Move and release fall in one frame; the drag is told first, and its 20 units do not cost the
    // Click.
    Input::Post(Input::Release{MouseButton::Left});
    Step();
    EXPECT_THAT(item.events, ElementsAre(Drag, PointerUp, Click));
}

TEST_F(ItemEventTest, AClickArrivesThoughAWindowCloses) {
    const auto window = WindowRegistry::OpenWindow(Showing(Prefab()), 5);
    Step(5);
    TestItem& item = OpenItem(6);
    Input::Post(Input::MouseMove{middle});
    Input::Post(Input::Press{MouseButton::Left});
    Step();
    // The close and the release meet in one frame, and the change of pages must not lose the press
    // begun before it.
    window->content->RequestClose();
    Input::Post(Input::Release{MouseButton::Left});
    Step();
    EXPECT_THAT(item.events, testing::Contains(Click));
    EXPECT_FALSE(window);
}

TEST_F(ItemEventTest, AButtonThatTheItemDoesNotAcceptLeavesTheLinksFree) {
    TestItem& item = OpenItem(6);
    Input::Post(Input::MouseMove{Screen::Size() / 2});
    Input::Post(Input::Press{MouseButton::Right});
    Step();
    EXPECT_THAT(item.events, testing::Contains(PointerDown));
    EXPECT_FALSE(UiPageManager::IsPointerHeld());
}

}  // namespace
}  // namespace mirelane
