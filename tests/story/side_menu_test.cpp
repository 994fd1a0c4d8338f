/*
 * Plays the story with a simulated player and checks the side menu: what opens and closes it by
 * pointer, finger, key and swipe, and how its jumps through the story leave text, choices and
 * music. Before each test the fixture opens the story, keeps its first line and goes one line on.
 * The tests on opening and closing ask `IsOpen`, which itself steps the game, so each question
 * also lets time pass. Jumps go through `Agree`, which answers the question and waits until the
 * screen is uncovered again.
 */
#include "engine/interface/rectangle.h"
#include "game/actors/indexed_object_registry.h"
#include "game/actors/kinds/movie_actor.h"
#include "game/audio/audio_system.h"
#include "game/audio/sound_api.h"
#include "game/core/game_main.h"
#include "game/core/system_api.h"
#include "game/message/choices/script_window_group.h"
#include "game/message/choices/script_window_option.h"
#include "game/screens/menu/side_menu_screen.h"
#include "tests/screens/last_sound.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

struct SideMenuTest : FolderTest {
    explicit SideMenuTest(Hand hand = Hand::Pointer) : player({.hand = hand}) {
        player.OpenStory();
        firstLine = player.CurrentText();
        player.GoOn();
    }
    // Steps 40 frames before it looks, so that a menu on its way in or out has time to arrive.
    // Calling it twice is therefore not the same as calling it once.
    bool IsOpen() {
        player.Step(40);
        return WindowManager::IsOpen(WindowId::SideMenu);
    }
    // The whole way is made in one move while the button is down. Nothing is stepped after the
    // release; the `IsOpen` that follows does that.
    void Swipe(Vector2 from, Vector2 by) {
        Input::Post(Input::MouseMove{from});
        player.Step(2);
        Input::Post(Input::Press{MouseButton::Left});
        player.Step(2);
        Input::Post(Input::MouseMove{from + by});
        player.Step(2);
        Input::Post(Input::Release{MouseButton::Left});
    }
    /// To the question of that key, and until the story stands again.
    void Agree(Key key) {
        player.Hold(key);
        player.SayYes();
        // Both waits are needed: before the jump begins the screen is uncovered too, so the second
        // alone could be met at once.
        player.StepUntil([] { return UiPageManager::IsScreenCovered(); });
        player.StepUntil([] { return !UiPageManager::IsScreenCovered() && !UiPageManager::IsBusy(); });
        player.Step(300);
    }

    Walker player;
    std::string firstLine;
};
// Needed as a type of its own, because `TEST_F` builds its fixture without arguments.
struct SideMenuByFinger : SideMenuTest {
    SideMenuByFinger() : SideMenuTest(Hand::Finger) {}
};

TEST_F(SideMenuTest, ThePointerOpensItAtTheEdgeAndClosesItByLeaving) {
    player.Brush("menu tab");
    ASSERT_TRUE(IsOpen());
    player.Hover("entries/load");
    player.LeaveWindow();
    player.Hover("entries/load");
    ASSERT_TRUE(IsOpen()) << "it slipped over the window's edge";
    // Unlike a pointer that goes out of the window, one that moves away from the menu inside the
    // window closes it.
    Input::Post(Input::MouseMove{{600, 540}});
    EXPECT_FALSE(IsOpen());

    player.Brush("menu tab");
    ASSERT_TRUE(IsOpen());
    // The 40 frames of the next check are the time in which a resting pointer could wrongly open
    // it again.
    player.Back();
    EXPECT_FALSE(IsOpen()) << "the pointer still rests on the tab";
}

TEST_F(SideMenuTest, APointerThatLeavesTheWindowDoesNotOpenItAndAClickOnTheTabLeavesItOpen) {
    constexpr float tabHeight = 650;
    player.MovePointer({1800, tabHeight});
    player.MovePointer({1919, tabHeight}, 40);
    Input::Post(Input::MouseLeave{});
    EXPECT_FALSE(IsOpen());

    for (const int frames : {2, 30}) {  // before it has opened by itself, and after
        player.MovePointer({1500, tabHeight});
        player.MovePointer({1884, tabHeight});
        player.Step(frames);
        player.PutDown(MouseButton::Left);
        player.LetGo(MouseButton::Left);
        EXPECT_TRUE(IsOpen()) << "clicked after " << frames << " frames";
        player.Hold(Key::Escape);
        ASSERT_FALSE(IsOpen());
    }
}

TEST_F(SideMenuTest, AClickBesideItClosesItAndIsNotForTheStory) {
    const std::string line = player.CurrentText();
    player.Brush("menu tab");
    player.Click("entries/save");
    player.WaitForWindow("saves");
    player.Settle();
    player.MovePointer({600, 540});
    player.Hold(Key::Escape);
    player.WaitUntilClosed("saves");
    player.Settle();
    // This pointer lies beside the menu and even moves there, yet after the save window the menu
    // stays open. So it is the click that closes it, and the story's line must not change by that
    // click.
    player.MovePointer({500, 540});
    ASSERT_TRUE(IsOpen());
    player.Hold(MouseButton::Left);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(player.CurrentText(), line);
}

TEST_F(SideMenuByFinger, OpensItWorksInItAndClosesIt) {
    const std::string line = player.CurrentText();
    player.Brush("menu tab");
    ASSERT_TRUE(IsOpen());
    player.Choose("entries/save");
    player.WaitForWindow("saves");
    player.Back();
    player.WaitUntilClosed("saves");
    player.Settle();
    ASSERT_TRUE(IsOpen());
    player.MovePointer({600, 540});
    player.Hold(MouseButton::Left);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(player.CurrentText(), line);
}

TEST_F(SideMenuTest, OnlyALongSwipeToTheRightClosesIt) {
    Input::Post(Input::MouseMove{{600, 540}});
    player.Hold(Key::M);
    ASSERT_TRUE(IsOpen());
    // Too short, to the left, and too steep. With 300 to the right, a drift of 120 is refused and
    // one of 100, below, is taken, so at this length the limit lies between the two.
    for (const Vector2 way : {Vector2{120, 0}, {-300, 0}, {300, 120}}) {
        Swipe({600, 540}, way);
        EXPECT_TRUE(IsOpen()) << way.x << ", " << way.y;
    }
    Swipe({600, 540}, {300, 100});
    EXPECT_FALSE(IsOpen());
}

TEST_F(SideMenuTest, AnEnterThatComesBeforeItStandsDoesNotSoundAsIfItWereTaken) {
    player.Tap(Key::M);
    player.StepUntil([] { return Walker::FindWindow("side-menu") && UiPageManager::IsMenuInputEnabled(); });
    player.Tap(Key::Enter);
    EXPECT_NE(LastSound(), "confirm");
    // Asking steps 40 frames, in which the menu comes to stand; so the second Enter is taken where
    // the first was not.
    EXPECT_TRUE(IsOpen());
    player.Tap(Key::Enter);
    EXPECT_EQ(LastSound(), "confirm");
}

TEST_F(SideMenuTest, OptionsThatCannotBeBuiltLeaveItUsable) {
    At(WindowManager::Instance()->windows, WindowId::Options).assetName = "gone";
    player.Brush("menu tab");
    player.Choose("entries/options");
    player.ReadNotice();
    // Taking the errors also tells the fixture that they were expected; otherwise its destructor
    // would fail the test.
    EXPECT_FALSE(TakeErrors().empty());
    player.Choose("entries/go on");
    EXPECT_FALSE(IsOpen());
    player.GoOn();
}

TEST_F(SideMenuTest, OnToTheNextPartAndBackToItsStart) {
    player.GoOn();
    // Three lines are read by now. The key leads back to the first, and Tab then runs over the
    // read ones to the fourth.
    Agree(Key::H);
    EXPECT_EQ(player.CurrentText(), firstLine);

    Agree(Key::Tab);
    EXPECT_THAT(player.CurrentText(), testing::StartsWith("Four.")) << "the first line that was not read yet";

    while (!player.CurrentText().starts_with("He holds out")) player.GoOn();
    // The jump keeps the marks of what was read.
    SystemApi::ReleaseScene(false, false);
    EntryStore::JumpToEntry(1);
    player.Step(300);
    Agree(Key::Tab);
    EXPECT_THAT(player.CurrentText(), testing::StartsWith("He holds out a bundle"));
    EXPECT_TRUE(SoundApi::IsBgmPlaying());
    EXPECT_TRUE(IndexedObjectRegistry::FindActorByKey(1) && IndexedObjectRegistry::FindActorByKey(2));
    EXPECT_FALSE(GameMain::IsPaused());

    player.WaitForAnswers();
    player.Tap(Key::DownArrow);
    player.GoOn();
    // Now the same key stops at the question just answered instead of going back to the first
    // line.
    Agree(Key::H);
    EXPECT_THAT(player.CurrentText(), testing::StartsWith("He holds out a bundle"));
    EXPECT_TRUE(SoundApi::IsBgmPlaying());
    player.WaitForAnswers();

    // A save from behind the question leads back to it, too, and it is among the lines so far.
    player.Tap(Key::DownArrow);
    player.GoOn();
    const Bytes save = EntryStore::WriteAll();
    SystemApi::ReleaseScene(false, false);
    SystemApi::RequestRestore(save, RestoreKind::Load, false);
    player.Step(300);
    Agree(Key::H);
    EXPECT_THAT(player.CurrentText(), testing::StartsWith("He holds out a bundle"));
    player.WaitForAnswers();

    // The pointer lies on one answer, and the keys choose another. A menu that comes and goes changes
    // nothing.
    const auto answers = Scene::Find<ScriptWindowGroup>();
    const auto first = answers->FindAllBelow<ScriptWindowOption>().front();
    player.MovePointer(CanvasToScreen(first->transform->Position().XY()));
    player.Step(5);
    const int pointedAt = answers->focusedPosition;
    player.Tap(Key::DownArrow);
    player.Step(5);
    const int lit = answers->focusedPosition;
    // Without two different positions the last check would prove nothing, as pointer and keys
    // would agree.
    ASSERT_NE(lit, pointedAt);
    player.Hold(Key::M);
    ASSERT_TRUE(IsOpen());
    player.Hold(Key::Escape);
    ASSERT_FALSE(IsOpen());
    EXPECT_EQ(answers->focusedPosition, lit);
}

TEST_F(SideMenuTest, OnTheWayToAnotherPartOrLineTheMusicFades) {
    player.GoOn();
    player.Step(120);
    const auto level = [] {
        const auto channel = AudioSystem::FindChannel(0);
        const auto source = channel ? channel->GetComponent<AudioSource>() : nullptr;
        // Silence counts as 0, be it that the channel is missing, has no source or isn't playing.
        return source && source->IsPlaying() ? source->volume : 0;
    };
    float before = level(), jump = 0, least = 1;
    // Replaces the player's frame, so the steps inside `Agree` are measured too. A fall from 1 to
    // 0 must take more than ten frames to keep each change below 0.1.
    player.runFrame = [&] {
        RunFrame(1.0f / 60);
        jump = std::max(jump, std::abs(level() - before));
        before = level();
        least = std::min(least, before);
    };
    for (const Key key : {Key::H, Key::Tab, Key::J}) {
        if (key == Key::J) {  // among the lines so far
            player.Hold(Key::L);
            player.WaitForWindow("history");
            player.Settle();
        }
        least = 1;
        Agree(key);
        EXPECT_EQ(least, 0);
        EXPECT_LT(jump, 0.1f);
    }
}

TEST_F(SideMenuTest, ThePartThatARunAheadPassedIntoBeginsWithItsOwnLine) {
    while (!player.CurrentText().starts_with("I wrote every week")) player.GoOn();
    constexpr int slot = 30;
    // Looks into the slot afresh at each call, as the jump may have changed what stands there.
    const auto movie = [] { return IndexedObjectRegistry::GetActorAt(slot).As<MovieActor>(); };
    IndexedObjectRegistry::ReplaceAt(slot, DisplayKind::Movie, "", false);
    movie()->PrepareMovie("", "lanterns.webm");
    player.StepUntil([&] { return movie()->PlayMovie(true, false); });

    Agree(Key::Tab);
    EXPECT_TRUE(movie() && movie()->IsMoviePlaying()) << "the scene hasn't ended it";
    player.WaitForAnswers();
    player.Tap(Key::DownArrow);
    player.GoOn();
    Agree(Key::H);
    EXPECT_THAT(player.CurrentText(), testing::StartsWith("He holds out a bundle"));
    EXPECT_TRUE(Story::AreChoicesOpen());
}

}  // namespace
}  // namespace mirelane
