/*
 * Checks which interface objects hear of pointer, touch and selection events, and in what order.
 * Small listener components append their object's name and the event to one shared list; a test
 * moves the pointer in canvas units, frame by frame, and compares what Heard returns. Heard also
 * empties the list, so a comparison covers only what came since the last call. The final two tests
 * leave events aside and ask which object a point hits and where on a rectangle it lies.
 */
#include "engine/app/screen.h"
#include "engine/interface/event_trigger.h"
#include "engine/interface/selectable.h"
#include "tests/engine/interface_fixture.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// This outlives the single test, so the fixture's constructor has to clear it, or a test could
// begin with leftovers.
std::vector<std::string> heard;

struct OverListener : Component, IPointerOverHandler {
    void OnPointerEnter(const PointerEvent&) override { heard.push_back(gameObject->name + " enter"); }
    void OnPointerExit(const PointerEvent&) override { heard.push_back(gameObject->name + " exit"); }
};
struct PressListener : Component, IPointerPressHandler, IPointerClickHandler {
    void OnPointerDown(const PointerEvent& event) override {
        heard.push_back(gameObject->name + " down");
        // Only a press is kept here; up and click leave it unchanged.
        last = event;
    }
    void OnPointerUp(const PointerEvent&) override { heard.push_back(gameObject->name + " up"); }
    void OnPointerClick(const PointerEvent&) override { heard.push_back(gameObject->name + " click"); }
    PointerEvent last;
};
struct DragListener : Component, IDragHandler {
    void OnBeginDrag(const PointerEvent&) override { heard.push_back(gameObject->name + " begin"); }
    void OnDrag(const PointerEvent& event) override {
        heard.push_back(gameObject->name + " drag");
        moved += event.movement;
    }
    void OnEndDrag(const PointerEvent&) override { heard.push_back(gameObject->name + " end"); }
    Vector2 moved;
};
struct SelectListener : Component, ISelectHandler {
    void OnSelect() override { heard.push_back(gameObject->name + " select"); }
    void OnDeselect() override { heard.push_back(gameObject->name + " deselect"); }
};

class InterfaceEvents : public InterfaceTest {
protected:
    InterfaceEvents() { heard.clear(); }

    std::vector<std::string> Heard() { return std::exchange(heard, {}); }
};

// Reaches from -50 to 50 both ways, with (0, 0) at its centre.
constexpr Rect middle{-50, -50, 100, 100};

}  // namespace

TEST_F(InterfaceEvents, EnterAndExitReachAllAboveAndLeaveOutWhatStaysUnderThePointer) {
    Image& panel = Box("panel", {-200, -200, 400, 400});
    Image& left = Box("left", {-100, -50, 100, 100}, &panel);
    Image& right = Box("right", {0, -50, 100, 100}, &panel);
    for (Image* image : {&panel, &left, &right}) image->gameObject->AddComponent<OverListener>();

    Mouse({-20, 0});
    // The pointer lies on left, and panel is entered as its parent; the inner object comes first.
    EXPECT_THAT(Heard(), ElementsAre("left enter", "panel enter"));
    Mouse({20, 0});
    // panel is the parent of both the old and the new object, so it hears nothing.
    EXPECT_THAT(Heard(), ElementsAre("left exit", "right enter"));
    right.gameObject->SetActive(false);  // the pointer stands still, but not what is under it
    Mouse({20, 0});
    EXPECT_THAT(Heard(), ElementsAre("right exit"));
    Input::Post(Input::Unplug{Input::Device::Mouse});
    Step();
    EXPECT_THAT(Heard(), ElementsAre("panel exit"));
}

TEST_F(InterfaceEvents, WhatAppearsUnderARestingPointerIsEnteredWhenThatStirsOrPresses) {
    Image& button = Box("button", middle);
    button.gameObject->AddComponent<OverListener>();
    // Makes the button appear under a pointer that does not move: it is off while the pointer goes
    // to (0, 0) and on when the same place is reported again. The call to Heard in between drops
    // the exit that an earlier round can leave.
    const auto appear = [&] {
        button.gameObject->SetActive(false);
        Mouse({0, 0});
        Heard();
        button.gameObject->SetActive(true);
        Mouse({0, 0});
        EXPECT_THAT(Heard(), IsEmpty());
        EXPECT_FALSE(EventSystem::IsPointedAt(button.gameObject));
    };
    appear();
    Mouse({1, 0});
    EXPECT_THAT(Heard(), ElementsAre("button enter"));
    EXPECT_TRUE(EventSystem::IsPointedAt(button.gameObject));
    appear();
    Mouse({0, 0}, true);
    EXPECT_THAT(Heard(), ElementsAre("button enter"));
    Mouse({0, 0});

    Input::Post(Input::MouseLeave{});
    Step();
    EXPECT_THAT(Heard(), ElementsAre("button exit")) << "the last place that is known lies on it";
    Mouse({0, 1});
    EXPECT_THAT(Heard(), ElementsAre("button enter"));
}

TEST_F(InterfaceEvents, PressGoesToTheNearestObjectThatTakesIt) {
    Image& button = Box("button", middle);
    Image& label = Box("label", middle, &button);
    auto& listener = button.gameObject->AddComponent<PressListener>();
    Mouse({10, 20}, true);
    // label covers the button and is what the pointer hits, but it handles no press, so the event
    // goes up to its parent.
    EXPECT_EQ(listener.last.hit.object, Ref(label.gameObject));
    EXPECT_EQ(listener.last.pressPosition, CanvasToScreen({10, 20}));
    EXPECT_EQ(listener.last.clickCount, 1);
    Mouse({12, 20}, false);
    // Moving by 2 units between down and up does not spoil the click.
    EXPECT_THAT(Heard(), ElementsAre("button down", "button up", "button click"));
    Mouse({12, 20}, true);
    EXPECT_EQ(listener.last.clickCount, 2);
}

TEST_F(InterfaceEvents, UpComesWhereverThePointerIsAndAlsoToWhatWasSwitchedOff) {
    Image& button = Box("button", middle);
    button.gameObject->AddComponent<PressListener>();
    Mouse({0, 0}, true);
    Mouse({300, 0}, true);
    Mouse({300, 0}, false);
    EXPECT_THAT(Heard(), ElementsAre("button down", "button up"));

    Mouse({0, 0}, true);
    button.gameObject->SetActive(false);
    Mouse({0, 0}, false);
    // The up still arrives after the switch-off, so a listener can end what it began on down; only
    // the click is left out.
    EXPECT_THAT(Heard(), ElementsAre("button down", "button up"));
}

TEST_F(InterfaceEvents, PressBecomesADragAfterTenUnitsAndTakesTheClickFromTheButtonOnIt) {
    Image& board = Box("board", {-500, -500, 1000, 1000});
    Image& button = Box("button", middle, &board);
    auto& drags = board.gameObject->AddComponent<DragListener>();
    button.gameObject->AddComponent<PressListener>();

    Mouse({0, 0}, true);
    Mouse({9, 0}, true);
    EXPECT_THAT(Heard(), ElementsAre("button down"));
    Mouse({10, 0}, true);
    // The press went to button and the drag goes to board, each the nearest object that handles
    // it. The button gets its up as soon as the drag begins, and no click follows on release.
    EXPECT_THAT(Heard(), ElementsAre("board begin", "button up", "board drag"));
    Mouse({10, 0}, true);
    EXPECT_THAT(Heard(), IsEmpty()) << "a pointer that stands still drags nothing";
    Mouse({15, 5}, false);
    EXPECT_THAT(Heard(), ElementsAre("board drag", "board end"));
    // Movement is counted by frame once the drag has begun: (1, 0) from 9 to 10, then (5, 5),
    // together (6, 5). The first 9 units are not reported.
    EXPECT_EQ(drags.moved, Vector2(6, 5));
}

TEST_F(InterfaceEvents, ObjectThatTakesPressAndDragIsClickedAfterTheDrag) {
    Image& thumb = Box("thumb", middle);
    thumb.gameObject->AddComponent<PressListener>();
    thumb.gameObject->AddComponent<DragListener>();
    Mouse({0, 0}, true);
    Mouse({20, 0}, true);
    Mouse({20, 0}, false);
    // Here one object takes both press and drag, so the drag does not end the press early: up
    // waits for the release, and the click still follows.
    EXPECT_THAT(Heard(), ElementsAre("thumb down", "thumb begin", "thumb drag", "thumb up", "thumb end",
                                     "thumb click"));
}

TEST_F(InterfaceEvents, SelectionTellsTheOldOneThenTheNewOneInsideTheCall) {
    Image& a = Box("a", {-100, 0, 50, 50});
    Image& b = Box("b", {100, 0, 50, 50});
    for (Image* image : {&a, &b}) {
        image->gameObject->AddComponent<SelectListener>();
        image->gameObject->AddComponent<Selectable>();
    }
    b.gameObject->AddComponent<PressListener>();
    EventSystem::Select(a.gameObject);
    EventSystem::Select(a.gameObject);
    // Selecting what is selected already tells nobody. No frame runs before this check, so the
    // handlers are called from inside Select.
    EXPECT_THAT(Heard(), ElementsAre("a select"));

    Mouse({125, 25}, true, MouseButton::Right);
    Mouse({125, 25}, false, MouseButton::Right);
    EXPECT_EQ(EventSystem::Selected(), Ref(a.gameObject)) << "only the left button selects";
    Heard();
    Mouse({125, 25}, true);
    // The selection changes before the down is delivered, so a handler of the press already finds
    // its object selected.
    EXPECT_THAT(Heard(), ElementsAre("a deselect", "b select", "b down"));
    Mouse({125, 25}, false);
    // This place lies on neither box, and a press on nothing clears the selection.
    Mouse({0, 200}, true);
    EXPECT_EQ(EventSystem::Selected(), nullptr);
    EXPECT_THAT(Heard(), ElementsAre("b up", "b click", "b deselect"));
}

TEST_F(InterfaceEvents, TouchEntersPressesAndLeaves) {
    Image& button = Box("button", middle);
    button.gameObject->AddComponent<OverListener>();
    auto& listener = button.gameObject->AddComponent<PressListener>();
    Input::Post(Input::TouchChange{7, TouchPhase::Began, CanvasToScreen({0, 0})});
    Step();
    EXPECT_EQ(listener.last.touchId, 7);
    EXPECT_EQ(listener.last.type, PointerType::Touch);
    Input::Post(Input::TouchChange{7, TouchPhase::Ended, CanvasToScreen({0, 0})});
    Step();
    // A finger enters in the frame in which it touches, and exits once its up and click are
    // delivered.
    EXPECT_THAT(Heard(),
                ElementsAre("button enter", "button down", "button up", "button click", "button exit"));
}

TEST_F(InterfaceEvents, AFingerThatSwipesClicksNothing) {
    Box("card", {-200, -200, 400, 400}).gameObject->AddComponent<PressListener>();
    // The card reaches to 200, so both fingers end on it and the distance alone decides: 50 units
    // still make a click, 70 do not.
    for (const float way : {50.0f, 70.0f}) {
        Input::Post(Input::TouchChange{7, TouchPhase::Began, CanvasToScreen({0, 0})});
        Step();
        Input::Post(Input::TouchChange{7, TouchPhase::Ended, CanvasToScreen({way, 0})});
        Step();
    }
    EXPECT_THAT(Heard(), ElementsAre("card down", "card up", "card click", "card down", "card up"));
}

TEST_F(InterfaceEvents, TriggerCallsFunctionsAndAnErrorInOneHandlerLeavesTheOthers) {
    struct Broken : Component, IPointerPressHandler {
        void OnPointerDown(const PointerEvent&) override { throw std::runtime_error("broken"); }
        void OnPointerUp(const PointerEvent&) override {}
    };
    Image& area = Box("area", middle);
    // Broken is added before the trigger, so its exception comes first; it is recorded for
    // TakeErrors, and the trigger still hears the down.
    area.gameObject->AddComponent<Broken>();
    auto& trigger = area.gameObject->AddComponent<EventTrigger>();
    Vector2 dragged;
    trigger.pointerDown.AddListener([](const PointerEvent&) { heard.push_back("down"); });
    trigger.pointerUp.AddListener([](const PointerEvent&) { heard.push_back("up"); });
    trigger.drag.AddListener([&](const PointerEvent& event) { dragged += event.movement; });
    Mouse({0, 0}, true);
    Mouse({0, 30}, true);
    Mouse({0, 30}, false);
    EXPECT_THAT(Heard(), ElementsAre("down", "up"));
    // The frame that starts the drag reports its whole way of 30 units; the release at the same
    // place adds nothing.
    EXPECT_EQ(dragged, Vector2(0, 30));
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(InterfaceEvents, HitNeedsFlagRaycasterFilterAndClip) {
    struct UpperHalf : Component, IHitFilter {
        // Half the screen's height is y = 0 on the canvas, so a point 10 units below is refused.
        bool AcceptsHit(Vector2 screenPoint) override { return screenPoint.y >= Screen::Size().y / 2; }
    };
    // Asks directly, without a frame in between, so the changes below have to take effect at once.
    const auto hit = [](Vector2 point) { return Raycaster::HitTest(CanvasToScreen(point)).object; };
    Image& back = Box("back", middle);
    Image& front = Box("front", middle);
    front.color = Color::Clear();
    EXPECT_EQ(hit({0, 0}), Ref(front.gameObject)) << "what can't be seen is hit";
    // The right edge itself is outside the rectangle.
    EXPECT_EQ(hit({50, 0}), nullptr);

    auto& filter = front.gameObject->AddComponent<UpperHalf>();
    // A refused point falls through to the image behind.
    EXPECT_EQ(hit({0, -10}), Ref(back.gameObject));
    filter.SetEnabled(false);
    EXPECT_EQ(hit({0, -10}), Ref(front.gameObject));
    front.raycastTarget = false;
    EXPECT_EQ(hit({0, 0}), Ref(back.gameObject));
    front.raycastTarget = true;
    front.SetEnabled(false);
    EXPECT_EQ(hit({0, 0}), Ref(back.gameObject));
    front.SetEnabled(true);
    front.transform->SetSiblingIndex(0);
    EXPECT_EQ(hit({0, 0}), Ref(back.gameObject)) << "the last sibling lies in front";

    Image& window = Box("window", {200, 0, 100, 100});
    Image& inside = Box("inside", {-200, -200, 400, 400}, &window);
    // The window spans x from 200 to 300, and the padding moves the left edge of the mask to 230.
    // At 301 the larger inside would still be there, but the mask cuts it off.
    window.gameObject->AddComponent<RectMask>().padding.left = 30;
    EXPECT_EQ(hit({231, 50}), Ref(inside.gameObject));
    EXPECT_EQ(hit({229, 50}), Ref(window.gameObject)) << "a mask cuts away only what is below it";
    EXPECT_EQ(hit({301, 50}), nullptr);

    canvas->GetComponent<Raycaster>()->SetEnabled(false);
    EXPECT_EQ(hit({0, 0}), nullptr);
}

TEST_F(InterfaceEvents, PointsOfTheScreenFollowTurnedAndFlattenedRectangles) {
    Image& box = Box("box", {100, 0, 200, 100});
    // The box spans x from 100 to 300 and y from 0 to 100, and it turns about its centre (200,
    // 50).
    box.transform->SetLocalAngles({0, 0, 90});
    auto local = ScreenToLocal(*box.transform, CanvasToScreen({200, 80}));
    ASSERT_TRUE(local);
    // The point lies 30 above the centre; undoing the quarter turn puts it 30 to the right.
    EXPECT_NEAR(local->x, 30, 1e-3f);
    EXPECT_NEAR(local->y, 0, 1e-3f);
    // Turned, the box spans x from 150 to 250 and y from -50 to 150. This point is inside only
    // because of the turn, and the next one is outside only because of it.
    EXPECT_EQ(Raycaster::HitTest(CanvasToScreen({240, 140})).object, Ref(box.gameObject));
    EXPECT_EQ(Raycaster::HitTest(CanvasToScreen({260, 50})).object, nullptr);

    box.transform->SetLocalAngles({0, 60, 0});  // half as wide to the eye
    // The cosine of 60 degrees is 0.5, so 40 units from the centre on the screen are 80 on the
    // box.
    EXPECT_NEAR(ScreenToLocal(*box.transform, CanvasToScreen({240, 50}))->x, 80, 1e-2f);
    box.transform->SetLocalAngles({});
    box.transform->SetLocalScale({1, 0, 1});
    // A scale of 0 cannot be undone, so the result is empty and has to be checked before use.
    EXPECT_FALSE(ScreenToLocal(*box.transform, CanvasToScreen({200, 50})));
}
