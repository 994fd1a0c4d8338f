/*
 * Plays through the start menu with pointer, keys and pad: ringing it awake, moving between its
 * pages, choosing a theme, opening windows and coming back from them. Most tests call Ring first,
 * because the entries slide in only after that, and then alternate input with waits until the
 * title is ready again. Results are read from the open menu itself, from item positions and from
 * the backdrop and effect managers. Several tests alter window records beforehand, so that an
 * entry fails to open or leads to a simpler window.
 */
#include "game/screens/start_menu/start_menu_screen.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "engine/interface/raycaster.h"
#include "engine/interface/rectangle.h"
#include "engine/physics/rigidbody.h"
#include "game/audio/cue_group.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/saves/thumbnail_list_screen.h"
#include "game/screens/start_menu/window_opener.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

struct StartMenuTest : FolderTest {
    // Looks the menu up afresh on each call and dereferences it, so a start menu must be open.
    static StartMenuScreen& Menu() { return *StartMenuScreen::FindOpen(); }
    static float XOf(const std::string& thing) {
        return Walker::Find(thing)->GetTransform().LocalPosition().x;
    }
    static bool IsOn(const std::string& thing) {
        return Walker::Find(thing)->GetComponent<UiMenuItem>()->IsCurrent();
    }

    static void Ring(Walker& walker) {
        walker.WaitForTitle();
        walker.Press(InputButton::South);
        // Waits until the menu is idle, as entries are still sliding in before that.
        walker.StepUntil([] { return Menu().IsMenuIdle(); });
    }
};

TEST_F(StartMenuTest, ATapAnywhereRingsTheLanternAndTheHintGoes) {
    Walker walker({.hand = Hand::Pointer});
    walker.WaitForTitle();
    EXPECT_TRUE(Walker::Find("hint"));
    // Entries of a page that is not shown wait at x = 1920; on the shown page this one stands at
    // 380.
    EXPECT_EQ(XOf("page0/porch"), 1920);
    Ring(walker);
    EXPECT_FALSE(Walker::Find("hint"));
    EXPECT_EQ(XOf("page0/porch"), 380);
    EXPECT_EQ(XOf("page1/people"), 1920);
    EXPECT_TRUE(IsOn("corner/themes"));
}

TEST_F(StartMenuTest, ItsBellIsHeardWhateverRingsIt) {
    for (const Hand hand : {Hand::Pointer, Hand::Keys}) {
        Walker walker({.hand = hand});
        walker.WaitForTitle();
        walker.Press(InputButton::South);
        walker.Step(5);
        const auto sources = Scene::Find<CueGroup>()->FindAllBelow<AudioSource>();
        EXPECT_TRUE(std::ranges::any_of(sources, [](const auto& source) {
            return source->IsPlaying() && source->Clip()->name == "bell";
        }));
    }
}

TEST_F(StartMenuTest, CancellingLeadsBackToTheEntryThatOpenedThePage) {
    Walker walker;
    Ring(walker);
    for (const std::string entry : {"page0/after-dark", "page0/village", "page0/boathouse"}) {
        walker.Choose(entry);
        walker.WaitForTitle();
        EXPECT_NE(Menu().currentPage, 0);
        EXPECT_EQ(XOf(entry), 1920);
        // Moves the focus on the opened page first, so the way back cannot depend on where it was
        // left.
        walker.Press(InputButton::Down);
        walker.Back();
        walker.WaitForTitle();
        EXPECT_EQ(Menu().currentPage, 0);
        EXPECT_TRUE(IsOn(entry)) << entry;
    }

    // The second step back comes just as the entry is there again.
    walker.Choose("page0/village");
    walker.Choose("page1/ties");
    walker.Back();
    // Waits for the slide to begin, so that the second cancel arrives in the middle of the page
    // change.
    walker.StepUntil([] { return Menu().IsAnySlideRunning(); });
    walker.Tap(Key::Escape);
    walker.WaitForTitle();
    EXPECT_EQ(Menu().currentPage, 0);
    EXPECT_FALSE(Walker::Find("page1/ties")->GetComponent<UiButtonItem>()->highlighted);
}

TEST_F(StartMenuTest, AWindowThatCannotBeOpenedIsToldOnceAndTheMenuComesBack) {
    // A window to break, and the entries that lead to it from the first page.
    struct Case {
        std::string window;
        std::vector<std::string> way;
    };
    const Case cases[] = {{"hub", {"page0/hub"}},
                          {"options", {"page0/options"}},
                          {"ties", {"page0/village", "page1/ties"}},
                          {"shadows-0", {"page0/after-dark", "page3/shadows"}}};
    for (const auto& [window, way] : cases)
        for (const bool hasRecord : {true, false}) {
            SCOPED_TRACE(window);
            Walker walker({.lateFrames = 3});
            // A reference into the registry, so the change below takes effect. A wrong asset name
            // lets the record be found but not loaded, which brings a notice; a wrong record name
            // means that no record is found, and no notice is awaited.
            WindowRecord& record = Walker::Record(window);
            (hasRecord ? record.assetName : record.name) = "gone";
            Ring(walker);
            for (const std::string& entry : way) walker.Choose(entry);
            if (hasRecord) walker.ReadNotice();
            walker.WaitForTitle();
            walker.Step(100);
            EXPECT_THAT(TakeErrors(), testing::SizeIs(testing::AnyOf(1, 2)));  // the bundle, and its prefab
            EXPECT_FALSE(UiPageManager::IsScreenCovered());
            EXPECT_EQ(MenuBackdrop::State(), BackdropState::None);
            EXPECT_TRUE(IsOn(way.back()));
            // The focus must move again, which shows that the menu has really got its input back.
            walker.Press(InputButton::Down);
            EXPECT_FALSE(IsOn(way.back()));
        }
}

TEST_F(StartMenuTest, LanternsTumbleAndComeToRestAndTheChosenOneIsKept) {
    {
        Walker walker({.hand = Hand::Pad});
        Ring(walker);
        walker.Choose("corner/themes");
        const Transform& first = *Menu().themeItems[0]->transform;
        const float dropped = first.LocalPosition().y;
        // Many quick moves along the shelf before the real choice, to see that the theme chosen
        // last is the one that plays.
        for (int i = 0; i < 30; ++i) walker.Press(InputButton::Right);
        walker.Choose("theme-4");
        EXPECT_EQ(EffectManager::GetPlayingCueName(), "ALDERFALL");
        EXPECT_TRUE(EffectManager::HasEffect());

        walker.Step(300);
        EXPECT_LT(first.LocalPosition().y, dropped - 100);
        for (const auto& item : Menu().themeItems) {
            EXPECT_LT(Length(item->GetComponent<Rigidbody>()->Velocity()), 1) << item->index;
            // The resting places are 216 apart: index 0 near -648, index 3 near 0. The tolerance
            // of 40 leaves room for the tumbling.
            EXPECT_NEAR(item->transform->LocalPosition().x, -648 + 216 * item->index, 40);
        }
        walker.Back();
        walker.Choose("corner/themes");
        // Checked without waiting: had the lanterns been hung up again, the first would still be
        // near its starting height.
        EXPECT_LT(first.LocalPosition().y, dropped - 100) << "they fall only once";
        walker.Step(120);
        walker.Back();
        walker.Choose("page0/porch");
        walker.WaitForWindow("porch");
        walker.Settle();
    }
    // A new walker after the first has gone, so the theme has to come from what was kept and not
    // from the running menu.
    Walker walker;
    walker.WaitForTitle();
    EXPECT_EQ(EffectManager::GetPlayingCueName(), "ALDERFALL");
}

TEST_F(StartMenuTest, ThePointerLetsTheShelfDownChoosesAndSendsItUpAgain) {
    Walker walker({.hand = Hand::Pointer});
    Ring(walker);
    walker.Click("corner/themes");
    walker.Step(120);
    walker.Click("theme-5");
    EXPECT_EQ(EffectManager::GetSelectedName(), "STARWATER");
    // The same button closes the shelf, and the pages must then take clicks again.
    walker.Click("corner/themes");
    EXPECT_FALSE(Menu().selectorOpen);
    walker.Click("page0/village");
    walker.WaitForTitle();
    EXPECT_EQ(Menu().currentPage, 1);
}

TEST_F(StartMenuTest, AVeilComesAndGoesWithTheQuestionWhetherToLeave) {
    Walker walker({.hand = Hand::Pointer});
    Ring(walker);
    walker.Choose("leave");
    walker.WaitForNotice();
    EXPECT_TRUE(Walker::Find("veil"));
    walker.Choose("no");
    walker.WaitUntilClosed("quit");
    walker.Step(2);
    EXPECT_TRUE(Walker::Find("veil"));
    // The veil is still there but on its way out, so a hit test at an entry beneath it has to find
    // the entry. The position goes from canvas to screen coordinates, which the raycaster expects.
    const Vector3 entry = Walker::Find("page0/options")->GetTransform().Position();
    const auto hit = Raycaster::HitTest(CanvasToScreen(entry.XY())).object;
    EXPECT_EQ(hit ? hit->name : "", "options") << "it takes no click as it goes";
    walker.Step(30);
    EXPECT_FALSE(Walker::Find("veil"));
}

TEST_F(StartMenuTest, TwoSelectionsInOneFrameEndOnTheLaterOne) {
    Walker walker;
    Ring(walker);
    for (const char* entry : {"page0/hub", "page0/options"})
        Walker::Find(entry)->GetComponent<UiButtonItem>()->OnMenuSelect();
    walker.Step(2);
    // Looks at several frames in a row, so that a focus jumping back and forth would be noticed.
    for (int frame = 0; frame < 4; ++frame) {
        walker.Step();
        EXPECT_TRUE(IsOn("page0/options"));
        EXPECT_FALSE(IsOn("page0/hub"));
    }
}

TEST_F(StartMenuTest, AWindowOpenerKnowsItsWindowByName) {
    Walker walker;
    // Assigning through the base reference copies just the UiPageOptions part; the rest of the
    // handbook's record stays as it was. Its entry therefore still finds the record, but opens the
    // porch.
    static_cast<UiPageOptions&>(Walker::Record("handbook")) = Walker::Record("porch");
    Ring(walker);
    walker.Choose("how-to-play");
    walker.WaitForWindow("porch");
    walker.Back();
    walker.WaitUntilClosed("porch");
    walker.Choose("page0/village");
    walker.WaitForTitle();
    EXPECT_EQ(Menu().currentPage, 1);
}

TEST_F(StartMenuTest, AnOpenerThatGoesWhileItWaitsOpensNothing) {
    Walker walker;
    walker.WaitForTitle();
    // The second round is the control: the same opener, left alive, must open its window within
    // the same 120 frames.
    for (const bool goes : {true, false}) {
        auto& opener = GameObject::New("opener").AddComponent<WindowOpener>();
        opener.request.target.name = "handbook";
        opener.OpenWhenReady();
        if (goes) DestroyNow(opener.gameObject);
        walker.Step(120);
        EXPECT_EQ(static_cast<bool>(Walker::FindWindow("handbook")), !goes);
    }
}

TEST_F(StartMenuTest, ThePagesHearNoKeysWhileTheThemesHaveThem) {
    Walker walker;
    Ring(walker);
    walker.GoTo("page0/hub");
    Menu().EnableThemeMenuItems();
    walker.Press(InputButton::Down);
    EXPECT_FALSE(IsOn("page0/village"));
    Menu().EnablePageMenuItems();
    walker.GoTo("page0/village");
    EXPECT_EQ(Menu().selectedEntry, StartMenuDoors::village);
}

TEST_F(StartMenuTest, TheExtraButtonsComeAfterTheSavesUnlessOneWasLoaded) {
    Walker walker;
    Ring(walker);
    // Borrows a button of another page, whose sliding shows whether the menu brought the extra
    // buttons in.
    Menu().extraButtons = {Menu().pages[1].buttons[0]};
    WindowManager::Open(5);
    const auto saves = walker.WaitForWindow("saves");
    // The loaded case comes first, because a slide started by the other one would still be running
    // and spoil the check.
    for (const bool loaded : {true, false}) {
        saves->GetComponent<ThumbnailListScreen>()->loadDone = loaded;
        Menu().ReturnFromExtraWindow(*saves->gameObject);
        EXPECT_EQ(Menu().extraButtons[0]->IsSliding(), !loaded);
    }
    // The menu's own object has no list of saves to ask, and that is reported as an error instead
    // of being passed over.
    EXPECT_THROW(Menu().ReturnFromExtraWindow(*Menu().gameObject), NullReference);
}

TEST_F(StartMenuTest, ItLeavesItsPlaceToTheHubBehindTheMist) {
    Walker walker;
    // The hub's entry leads to the porch here, so the test covers the handover without the hub
    // itself.
    static_cast<UiPageOptions&>(Walker::Record("hub")) = Walker::Record("porch");
    Ring(walker);
    StartMenuScreen::ApplyTheme(Menu(), 1);
    walker.Choose("page0/hub");
    walker.WaitForWindow("porch");
    EXPECT_TRUE(Walker::FindWindow("backdrop-5"));
    EXPECT_FALSE(MenuBackdrop::IsTransitioning() || EffectManager::HasEffect());
    walker.WaitUntilClosed("start-menu");
}

TEST_F(StartMenuTest, ResumedItBeginsWithTheMenuOnTheHub) {
    Walker walker;
    walker.WaitForTitle();
    StartMenuScreen::Dismiss();
    walker.WaitUntilClosed("start-menu");
    // The callback sets the flag on the new window's screen, so that the menu comes up already
    // rung, on the hub's entry and without the hint.
    WindowRegistry::Open("start-menu", 11, [](GameObject& window) {
        window.GetComponent<StartMenuScreen>()->SetResumeAtEntryOne(true);
    });
    walker.WaitForTitle();
    EXPECT_TRUE(Menu().IsMenuIdle());
    EXPECT_TRUE(IsOn("page0/hub"));
    EXPECT_FALSE(Walker::Find("hint"));
    walker.Press(InputButton::Up);
    walker.Press(InputButton::South);
    walker.WaitForWindow("porch");
}

TEST_F(StartMenuTest, NoHailOfKeysLocksIt) {
    Walker walker;
    Ring(walker);
    // Escape is listed twice and so is drawn twice as often as any other key.
    constexpr Key keys[] = {Key::Enter,   Key::Escape,    Key::Escape,    Key::LeftArrow,
                            Key::UpArrow, Key::DownArrow, Key::RightArrow};
    const auto menu = StartMenuScreen::FindOpen();
    for (unsigned i = 0, chance = 1; i < 3000; ++i) {
        // A fixed start gives the same keys in each run, and unsigned overflow simply wraps. The
        // upper bits pick the key: the first value is 1103527590, shifted 16838, and modulo 7 that
        // is 3, the left arrow.
        chance = chance * 1103515245 + 12345;
        const Key key = keys[(chance >> 16) % std::size(keys)];
        // It stays in the menu: the rooms have tests of their own.
        const bool leaves = menu->stripFocus
                                ? IsOn("how-to-play") || IsOn("leave")
                                : StartMenuDoors::Find(menu->currentPage, menu->selectedEntry) != nullptr;
        if (key != Key::Enter || !leaves) walker.Tap(key);
    }
    walker.Step(200);
    // Brings the menu back from wherever the keys left it, in this order: first the shelf is
    // closed, then the focus leaves the strip, then the page is left. The porch must then open as
    // usual.
    if (menu->selectorOpen) walker.Back();
    walker.Step(200);
    if (menu->stripFocus) walker.Press(InputButton::Right);
    walker.Back();
    walker.Choose("page0/porch");
    walker.WaitForWindow("porch");
}

}  // namespace
}  // namespace mirelane
