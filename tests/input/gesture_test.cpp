/*
 * Feeds made-up pointer events to the gesture relays and the pinch tracker and checks what they
 * report. The relay tests run a frame before they count, while the pinch tracker calls back
 * without one. The fixture keeps a single counter that the relays' callbacks raise and
 * TakeGestures empties, so each check sees just the gestures since the last one. Most tests call
 * the handlers directly; two go through the event system.
 */
#include "engine/interface/event_system.h"
#include "engine/interface/event_trigger.h"
#include "game/input/pinch_tracker.h"
#include "game/input/ui_item_event_relay.h"
#include "game/platform/system_manager.h"
#include "tests/input/input_fixture.h"

namespace mirelane {
namespace {

class GestureTest : public GameInputTest {
protected:
    template <class Relay>
    Relay& Add() {
        // The callback is set before the first frame runs, and a frame passes before any pointer
        // event.
        auto& relay = GameObject::New("surface").AddComponent<Relay>();
        relay.callback = [this](UiItemEventRelay&) { ++gestures; };
        Frame();
        return relay;
    }
    static PointerEvent At(Vector2 position, int pointer = 0) {
        return {.position = position, .pointerId = pointer};
    }
    int TakeGestures() { return std::exchange(gestures, 0); }

    int gestures = 0;
};

TEST_F(GestureTest, ASwipeIsLongAndQuick) {
    auto& swipe = Add<UiItemEventRelayA>();
    // The time between press and release is one long frame, so its length decides whether the pull
    // was quick enough.
    const auto pull = [&](Vector2 to, float seconds) {
        swipe.OnPress(At({}));
        Frame({}, seconds);
        swipe.OnRelease(At(to));
        Frame();
        Frame();
        return TakeGestures();
    };
    EXPECT_EQ(pull({25, 0}, 0.2f), 1);
    EXPECT_EQ(pull({15, 0}, 0.2f), 0);
    EXPECT_EQ(pull({25, 0}, 0.35f), 0);
    EXPECT_EQ(pull({0, 40}, 0.2f), 1);
    EXPECT_FLOAT_EQ(swipe.GetAngleDegrees(), 90);
    EXPECT_EQ(swipe.axisDelta, Vector2(0, 40));
    pull({-5, 5}, 0.2f);
    // Of the two directions the longer stays and the other becomes zero; a tie goes to the
    // vertical. This is kept even for a pull too short for a swipe.
    EXPECT_EQ(swipe.axisDelta, Vector2(0, 5));
}

TEST_F(GestureTest, DistancesAreThoseOfTheLayout) {
    GameObject::New("manager").AddComponent<SystemManager>().scale = {0.5f, 0.5f};
    TakeErrors();  // it misses the rest of the game
    auto& swipe = Add<UiItemEventRelayA>();
    // Pixels are multiplied by the scale: 30 becomes 15, which is too short, and 40 becomes 20,
    // which is enough.
    for (const auto& [pixels, swipes] : {std::pair(30.0f, 0), std::pair(40.0f, 1)}) {
        swipe.OnPress(At({}));
        swipe.OnRelease(At({pixels, 0}));
        Frame();
        EXPECT_EQ(TakeGestures(), swipes) << pixels;
    }
    EXPECT_EQ(swipe.currentPosition, Vector2(20, 0));
}

TEST_F(GestureTest, ATapDoesNotSlip) {
    auto& tap = Add<UiItemEventRelayC>();
    // A slip of 10 is still a tap, 11 is not.
    for (const auto& [slip, taps] : {std::pair(10.0f, 1), std::pair(11.0f, 0)}) {
        tap.OnPress(At({100, 100}));
        tap.OnRelease(At({100 + slip, 100}));
        Frame();
        EXPECT_EQ(TakeGestures(), taps) << slip;
    }
    tap.OnPress(At({}));
    // Once cancelled, the press is forgotten and its release does nothing.
    tap.Cancel();
    tap.OnRelease(At({}));
    Frame();
    EXPECT_EQ(TakeGestures(), 0);
}

TEST_F(GestureTest, AHoldGoesOnUntilTheRelease) {
    auto& hold = Add<UiItemEventRelayB>();
    hold.OnPress(At({10, 0}));
    Frame();
    Frame();
    hold.OnDragStep(At({30, 0}));
    hold.OnDragStep(At({50, 0}));
    // Measured from the press at 10, not from the previous step at 30.
    EXPECT_EQ(hold.delta, Vector2(40, 0));
    Frame();
    // One report for each of the three frames while held.
    EXPECT_EQ(TakeGestures(), 3);
    hold.OnRelease(At({50, 0}));
    Frame();
    hold.OnPress(At({}));
    // Disabling it in the middle of a press ends the hold just as a release does.
    hold.SetEnabled(false);
    Frame();
    EXPECT_EQ(TakeGestures(), 0);
}

TEST_F(GestureTest, ARelayMayListenToItsOwnObject) {
    GameObject& surface = GameObject::NewAsleep("surface");
    auto& tap = surface.AddComponent<UiItemEventRelayC>();
    // Set while the object is asleep, so that it already holds when the object enters the scene.
    tap.useEventTrigger = true;
    tap.callback = [this](UiItemEventRelay&) { ++gestures; };
    surface.EnterScene();
    Frame();
    EventSystem::Send(Ref(&surface), &IPointerPressHandler::OnPointerDown, At({5, 5}));
    EventSystem::Send(Ref(&surface), &IPointerPressHandler::OnPointerUp, At({5, 5}));
    Frame();
    EXPECT_EQ(TakeGestures(), 1);
}

TEST_F(GestureTest, SoMayAPinchTracker) {
    GameObject& surface = GameObject::NewAsleep("surface");
    auto& pinch = surface.AddComponent<PinchTracker>();
    pinch.useEventTrigger = true;
    surface.EnterScene();
    EventSystem::Send(Ref(&surface), &IPointerPressHandler::OnPointerDown, At({0, 0}, 1));
    EventSystem::Send(Ref(&surface), &IPointerPressHandler::OnPointerDown, At({10, 0}, 2));
    EventSystem::Send(Ref(&surface), &IPointerPressHandler::OnPointerUp, At({30, 0}, 2));
    // No drag was sent: the release itself moves the pointer, from 10 apart to 30.
    EXPECT_EQ(pinch.GetRatio(), 3);
}

TEST_F(GestureTest, TwoPointersPinch) {
    auto& pinch = GameObject::New("surface").AddComponent<PinchTracker>();
    std::vector<float> ratios;
    pinch.callback = [&](PinchTracker& p) { ratios.push_back(p.GetRatio()); };
    pinch.OnPointerDown(At({0, 0}, 7));
    // The same pointer again is no second finger, so no pinch starts yet.
    pinch.OnPointerDown(At({0, 0}, 7));  // with its other button
    pinch.OnPointerDrag(At({0, 0}, 7));
    pinch.OnPointerDown(At({100, 0}, 8));
    // A third pointer is ignored while two are pinching, or the distance would jump to 500.
    pinch.OnPointerDown(At({500, 0}, 9));
    pinch.OnPointerDrag(At({200, 0}, 8));
    EXPECT_EQ(pinch.center, Vector2(100, 0));
    EXPECT_EQ(pinch.GetStepChange(), 100);
    // The release counts as a last move, 400 / 100 = 4. Its repetition finds no such pointer and
    // reports nothing.
    pinch.OnPointerUp(At({400, 0}, 8));
    pinch.OnPointerUp(At({400, 0}, 8));
    EXPECT_THAT(ratios, testing::ElementsAre(1, 2, 4));
    EXPECT_EQ(pinch.GetTotalChange(), 300);
    // Pointer 7 is still down, so one more is enough, and 50 becomes the new starting distance.
    pinch.OnPointerDown(At({0, 50}, 9));  // a new pinch
    EXPECT_EQ(pinch.GetRatio(), 1);
}

}  // namespace
}  // namespace mirelane
