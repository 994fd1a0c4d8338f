/*
 * Plays through the handbook's image viewer and the postcard screen with posted input, the way a
 * player would, and reads the outcome from their public fields. The handbook cases share a fixture
 * that has the window open and settled before the test body runs; a Walker posts input and steps
 * the frames. Input only takes effect as frames are stepped, so how many steps lie between a press
 * and a release is part of what is tested.
 */
#include "engine/assets/bundle.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/steam/steam_launch_bootstrap.h"
#include "game/screens/handbook/image_viewer.h"
#include "game/screens/postcard/timed_picture_screen.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

struct HandbookTest : FolderTest {
    HandbookTest() {
        viewer = reader.Open("handbook")->GetComponent<ImageViewer>();
        reader.Settle();
    }
    /// Once it lies in the middle of the window.
    int Page() {
        // Forty steps give a turn time to finish. The position check fails if the page is still on
        // its way, so every call also proves that the turn was completed.
        reader.Step(40);
        EXPECT_NEAR(At(viewer->pageObjects, viewer->pageIndex)->GetTransform().Position().x, 0, 0.01f);
        return viewer->pageIndex;
    }

    // Built before the constructor's body runs, which opens the window through it.
    Walker reader{{.hand = Hand::Pointer}};
    Ref<ImageViewer> viewer;
};

// There are three pages, 0 to 2: going back from 0 and on from 2 must change nothing, and at the
// end the next button goes dead as well.
TEST_F(HandbookTest, ButtonsKeysAndSwipesTurnThePagesAsFarAsThereAreAny) {
    reader.Hold(Key::Q);
    EXPECT_EQ(Page(), 0);
    reader.Click("next");
    EXPECT_EQ(Page(), 1);
    reader.Hold(Key::E);
    EXPECT_EQ(Page(), 2);
    reader.Hold(PadButton::Right);
    EXPECT_EQ(Page(), 2);
    EXPECT_FALSE(viewer->buttons[ImageViewer::Next]->interactable);
    reader.Hold(PadButton::LeftShoulder);
    EXPECT_EQ(Page(), 1);
}

TEST_F(HandbookTest, AButtonThatIsLetGoWhileNobodyListensStillHearsItsKey) {
    reader.Hover("close");
    Input::Post(Input::Press{MouseButton::Left});
    reader.Step(2);
    // The release falls into the time without menu input. If the button still counted as held
    // afterwards, Escape would not close the window and the last wait would fail.
    UiPageManager::SetMenuInputEnabled(false);
    Input::Post(Input::Release{MouseButton::Left});
    reader.Step(2);
    UiPageManager::SetMenuInputEnabled(true);
    reader.Hold(Key::Escape);
    reader.WaitUntilClosed("handbook");
}

TEST_F(HandbookTest, WithTheStoresClientTheOtherButtonsTurnThePages) {
    // The fixture opened the handbook before the flag was set, so it is closed and opened again,
    // and viewer is pointed at the new window.
    reader.Back();
    reader.WaitUntilClosed("handbook");
    SteamLaunchBootstrap::Instance()->steamEnabled = true;
    viewer = reader.Open("handbook")->GetComponent<ImageViewer>();
    reader.Click("pad controls/next");
    EXPECT_EQ(Page(), 1);
    EXPECT_FALSE(viewer->defaultControls->IsActive());
    reader.Click("pad controls/previous");
    EXPECT_EQ(Page(), 0);
    EXPECT_FALSE(viewer->steamIndicators[ImageViewer::Previous]->interactable);
}

TEST_F(HandbookTest, AnEnlargedPageIsPushedAboutButAlwaysCoversTheWindow) {
    // Starts at (960, 540) and holds for the given frames after the move: 30 make a slow push, 3 a
    // quick one, which can count as a swipe.
    const auto drag = [&](Vector2 by, int frames) {
        Input::Post(Input::MouseMove{{960, 540}});
        reader.Step();
        Input::Post(Input::Press{MouseButton::Left});
        reader.Step();
        Input::Post(Input::MouseMove{Vector2{960, 540} + by});
        reader.Step(frames);
        Input::Post(Input::Release{MouseButton::Left});
        reader.Step(3);
    };
    drag({300, 200}, 30);
    EXPECT_EQ(viewer->pan, Vector2());
    reader.TurnWheel(1);
    EXPECT_FLOAT_EQ(viewer->scale, 1.12f);
    drag({-50, 400}, 30);
    EXPECT_NEAR(viewer->pan.x, -50, 0.01f);
    // At a scale of 1.12 the page reaches 540 * 0.12 = 64.8 beyond the window at the top and
    // bottom, so the push of 400 is cut to that, while the -50 across goes through whole.
    EXPECT_NEAR(viewer->pan.y, 540 * 0.12f, 0.01f);
    reader.TurnWheel(20);
    // Twenty more notches would lead beyond 3, where the scale stops.
    EXPECT_EQ(viewer->scale, 3);

    drag({-300, 100}, 3);
    EXPECT_EQ(viewer->pageIndex, 0) << "a quick push turns no enlarged page";
    reader.Hold(Key::E);
    EXPECT_EQ(Page(), 1);
    EXPECT_EQ(viewer->pageObjects[0]->GetTransform().LocalScale(), Vector3(1, 1, 1));
    // At normal size a quick push of 100 is too short to turn the page; one of 300 is enough.
    drag({-100, 0}, 3);
    EXPECT_EQ(Page(), 1);
    drag({-300, 100}, 3);
    EXPECT_EQ(Page(), 2);
}

TEST_F(HandbookTest, APinchedPageKeepsItsSizeForOneFingerForTheNextPinchAndForTheWheel) {
    const auto touch = [&](int id, TouchPhase phase, float x) {
        Input::Post(Input::TouchChange{id, phase, {x, 540}});
        reader.Step(2);
    };
    touch(1, TouchPhase::Began, 900);
    touch(2, TouchPhase::Began, 1000);
    // The gap grows from 100 to 200, which doubles the page.
    touch(2, TouchPhase::Moved, 1100);
    touch(2, TouchPhase::Ended, 1100);
    touch(1, TouchPhase::Moved, 880);
    touch(1, TouchPhase::Moved, 820);
    // The pan equals the way from 880 to 820, not the 80 from where the finger first went down.
    EXPECT_EQ(viewer->pan.x, -60);
    // The new gap is 180. The scale must stay at 2, since a pinch is measured against the gap it
    // began with and the scale it found.
    touch(2, TouchPhase::Began, 1000);
    EXPECT_FLOAT_EQ(viewer->pageObjects[0]->GetTransform().LocalScale().x, 2);
    touch(2, TouchPhase::Ended, 1000);
    touch(1, TouchPhase::Ended, 820);
    EXPECT_FLOAT_EQ(viewer->scale, 2);
    reader.TurnWheel(-1);
    // A notch adds or takes 0.12 whatever the scale: 2 - 0.12 = 1.88.
    EXPECT_FLOAT_EQ(viewer->scale, 1.88f);
}

using PostcardTest = FolderTest;

TEST_F(PostcardTest, EachPictureWaitsForThePlayerUnlessItHasATime) {
    const ScopedValue three(TimedPictureScreen::PictureCount, 3);
    Walker reader({.hand = Hand::Pointer});
    const auto screen = reader.Open("postcard")->GetComponent<TimedPictureScreen>();
    const auto sprite = [](std::string_view name) { return Bundle::FindOpen("common")->Load<Sprite>(name); };
    screen->sprites = {nullptr, sprite("emblem-cat"), sprite("emblem-pike")};
    // A long wait without input must not move on. The press then brings the entry at index 1, and
    // 900 further steps leave it there.
    reader.Step(900);
    Input::Post(Input::MouseMove{{960, 540}});
    reader.Hold(MouseButton::Left);
    reader.Step(900);
    // The reference is empty once the screen is gone, and the lines below go through it, so the
    // test stops here if it closed by itself.
    ASSERT_TRUE(screen);
    EXPECT_EQ(screen->picture->image->sprite, sprite("emblem-cat"));

    screen->displayTime = 2;
    reader.Hold(Key::Enter);
    reader.Step(120);
    EXPECT_EQ(screen->picture->image->sprite, sprite("emblem-pike"));
    // Nothing is pressed any more: with a display time set, the last picture ends on its own and
    // the window closes.
    reader.WaitUntilClosed("postcard");
}

}  // namespace
}  // namespace mirelane
