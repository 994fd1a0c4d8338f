/*
 * Plays through the almanac as a user with a mouse, keys or a pad and checks pages, tabs,
 * scrolling, sounds and hints. The reader opens the screen on construction and lets it settle, so
 * a test begins on page0 with input enabled. Page changes and scrolling take many steps, so the
 * helpers that report the page or the scroll position step the scene first. The last test opens
 * the window itself, as it looks at the transitions in between.
 */
#include <string>
#include <tuple>

#include "game/screens/almanac/menu_e_screen.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/ui/windows/window_registry.h"
#include "tests/screens/last_sound.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

/// Somebody who has the almanac open.
class AlmanacReader : public Walker {
public:
    explicit AlmanacReader(WalkerOptions options = {}) : Walker(std::move(options)) {
        screen = Open("almanac")->GetComponent<MenuEScreen>();
        Settle();
    }
    /// The name of the page, once it has faded in.
    std::string Page() {
        Settle();
        // Just one page may be left after a change; a second one would mean that the old page was
        // not removed after fading out.
        EXPECT_EQ(screen->FindAllBelow<FadePage>().size(), 1u);
        EXPECT_EQ(screen->currentPage->view->alphaFactor, 1);
        return screen->currentPage->gameObject->name;
    }
    float Scrolled() {
        Step(20);
        return RectangleOf(Find("rows")->GetTransform()).AnchoredPosition().y;
    }

    Ref<MenuEScreen> screen;
};

using AlmanacTest = FolderTest;

TEST_F(AlmanacTest, EveryHandHearsWhatItDoes) {
    for (const Hand hand : {Hand::Pointer, Hand::Keys, Hand::Pad}) {
        AlmanacReader reader({.hand = hand});
        reader.Choose("tab2");
        EXPECT_EQ(LastSound(), "confirm");
        // A pointer does not step from item to item, so the sound of moving is expected from keys
        // and pad alone.
        if (!reader.Points()) {
            reader.Press(InputButton::Down);
            EXPECT_EQ(LastSound(), "move");
        }
        reader.Back();
        EXPECT_EQ(LastSound(), "cancel");
    }
}

TEST_F(AlmanacTest, EveryHandTurnsItsPages) {
    for (const Hand hand : {Hand::Pointer, Hand::Keys, Hand::Pad}) {
        AlmanacReader reader({.hand = hand});
        reader.GoTo("tab2");
        EXPECT_EQ(reader.Page(), "page0");
        // Going to a tab raises it to 0 but leaves the page as it is. Once the hand is on the
        // list, the tab of the page shown is the raised one again.
        EXPECT_EQ(RectangleOf(*reader.screen->entries[2]).AnchoredPosition().y, 0);
        EXPECT_EQ(RectangleOf(*reader.screen->entries[0]).AnchoredPosition().y, tabRestY);
        reader.GoTo("list");
        reader.Step(10);
        EXPECT_EQ(RectangleOf(*reader.screen->entries[2]).AnchoredPosition().y, tabRestY);
        EXPECT_EQ(RectangleOf(*reader.screen->entries[0]).AnchoredPosition().y, 0);
        reader.Choose("tab2");
        EXPECT_EQ(reader.Page(), "page2");

        // There are three pages and they wrap around: from page2 forward to page0, back to page2
        // with the shoulder button, then back to page1. Keys and pad work whichever hand the
        // reader started with.
        reader.Hold(Key::E);
        EXPECT_EQ(reader.Page(), "page0");
        reader.Hold(PadButton::LeftShoulder);
        reader.Hold(Key::Q);
        EXPECT_EQ(reader.Page(), "page1");
    }
}

TEST_F(AlmanacTest, NobodyHasToWaitForThePagesBetween) {
    AlmanacReader reader({.hand = Hand::Pointer});
    // A press takes just a moment and the pause after it is chosen by the caller, so the second
    // one can arrive in the middle of a page change.
    const auto press = [&](Input::Button button, int pause) {
        reader.PutDown(button);
        reader.LetGo(button);
        reader.Step(pause);
    };
    for (const int pause : {0, 10}) {  // as the first page goes, and as the next one comes
        // The pairs build on each other: 0, 1, 2, then 2, 0, 2, then 2, 1, 0. The round thus ends
        // on page0, where the next pause starts. The first tuple spells out its type, from which
        // the braces after it take theirs.
        for (const auto& [first, second, page] :
             {std::tuple<Input::Button, Input::Button, std::string>{Key::E, Key::E, "page2"},
              {Key::E, Key::Q, "page2"},
              {PadButton::LeftShoulder, PadButton::LeftShoulder, "page0"}}) {
            press(first, pause);
            press(second, 60);
            EXPECT_EQ(reader.Page(), page);
        }
        for (const int tab : {1, 2, 0}) {
            reader.MovePointer(CanvasToScreen(reader.screen->entries[tab]->transform->Position().XY()), 1);
            press(MouseButton::Left, pause);
        }
        reader.Step(60);
        EXPECT_EQ(reader.Page(), "page0");
    }
}

TEST_F(AlmanacTest, ItsListScrollsByWheelKeysPadAndDrags) {
    AlmanacReader reader({.takesPictures = true});
    reader.Hold(Key::DownArrow);
    EXPECT_EQ(reader.Scrolled(), 128);
    reader.TurnWheel(1);
    // Rows are 128 high. One notch up leads from 128 to 0 and two down lead to 256, so the sum is
    // right only if the second turn counts from where the first was heading.
    reader.TurnWheel(-2);  // the second notch comes before the first has come to its end
    EXPECT_EQ(reader.Scrolled(), 256);
    reader.Hold(PadButton::Up);
    EXPECT_EQ(reader.Scrolled(), 128);
    reader.Drag("list", {0, -300});
    EXPECT_LT(reader.Scrolled(), 128);
    reader.Drag("handle", {0, -700});
    EXPECT_EQ(reader.Scrolled(), 384) << "whole rows at the end, too";
    reader.TakePicture("almanac-scrolled");

    // Turning away and back builds the page anew, with its list at the top.
    reader.Hold(Key::E);
    reader.Hold(Key::Q);
    EXPECT_EQ(reader.Page(), "page0");
    EXPECT_EQ(reader.Scrolled(), 0);
}

TEST_F(AlmanacTest, TheKeysGoFromTheTabsToThePageAndBack) {
    AlmanacReader reader;
    const auto tab = reader.screen->entries[0]->menuItem;
    reader.Press(InputButton::Down);
    EXPECT_FALSE(tab->IsCurrent());
    reader.Press(InputButton::Right);
    // Back on the tabs, the page must let go of its own item, or two things would be current at
    // once.
    EXPECT_TRUE(tab->IsCurrent());
    EXPECT_FALSE(reader.screen->currentPage->menuGroup->currentItem);
    // Left from the first tab wraps around to the last, which South then opens.
    reader.Press(InputButton::Left);
    reader.Press(InputButton::South);
    EXPECT_EQ(reader.Page(), "page2");
}

TEST_F(AlmanacTest, ItsHintsNameTheButtonsInThePlayersHand) {
    Walker walker;
    walker.Open("almanac");
    const auto expectHint = [&](const char* back) {
        // The end of one tag and the start of the next enclose the name, so a "B" elsewhere in the
        // hints does not match.
        EXPECT_THAT(walker.TextOf("hints"), testing::HasSubstr(std::string(">") + back + "</color>"));
    };
    expectHint("Esc");
    walker.Hold(PadButton::Down);
    expectHint("B");
    // Moving the mouse takes over from the pad, and the mouse shares its hint with the keys.
    walker.Hover("back");
    expectHint("Esc");
}

TEST_F(AlmanacTest, ItComesAndGoesBehindABackdrop) {
    Walker walker({.hand = Hand::Pointer});
    walker.Open("almanac");
    walker.Click("back");
    walker.WaitUntilClosed("almanac");
    // The backdrop stays up after the window has closed, so the next opening has something to
    // hide.
    EXPECT_EQ(MenuBackdrop::State(), BackdropState::Shown);
    EXPECT_FALSE(MenuBackdrop::IsTransitioning());

    WindowRegistry::Open("almanac", 11);
    walker.WaitForWindow("almanac");
    walker.Step(10);
    EXPECT_EQ(MenuBackdrop::State(), BackdropState::Hiding);
    // While the backdrop goes away, the menus must not react yet.
    EXPECT_FALSE(UiPageManager::IsMenuInputEnabled());
    walker.Settle();
    EXPECT_EQ(MenuBackdrop::State(), BackdropState::None);

    // Nothing else counts while the way out is held.
    Input::Post(Input::Press{Key::Escape});
    // Press and release are posted separately so that another key can be tapped in between. The
    // tap on E would turn the page if it were heard.
    walker.Step(5);
    walker.Tap(Key::E);
    EXPECT_TRUE(Walker::Find("prompt"));
    EXPECT_EQ(Scene::Find<MenuEScreen>()->currentIndex, 0);
    Input::Post(Input::Release{Key::Escape});
    walker.WaitUntilClosed("almanac");
}

}  // namespace
}  // namespace mirelane
