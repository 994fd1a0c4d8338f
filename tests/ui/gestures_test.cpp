/*
 * Feeds mouse and touch input to open pages, frame by frame, and checks which gestures come out
 * and who hears of them. A page's group hears of those made beside its items, with a cursor as
 * their sender; a gesture button passes on to its menuHandler what happens on its own surface.
 * Posted input is worked off by the next Step, so the Steps between posts decide what counts as a
 * press, a move or a hold.
 */
#include "engine/app/screen.h"
#include "engine/input/input.h"
#include "game/ui/items/ui_gesture_button.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

using enum UiEventKind;

/// Writes down the gestures made beside its items.
class GestureGroup final : public TestGroup {
public:
    bool HandleEvent(const UiItemEventRecord& event) override {
        // Relies on the order of UiEventKind: Tap, Swipe and Pinch must stand after Hold to be
        // written down. The base class still decides whether the event is taken.
        if (IsCursor(event.sender) && event.kind >= Hold) gestures.push_back(event.kind);
        if (IsCursor(event.sender) && (event.kind == PointerDown || event.kind == PointerUp))
            presses.push_back(event.kind);
        return TestGroup::HandleEvent(event);
    }
    std::vector<UiEventKind> gestures, presses;
};

/// A surface for gestures that tells itself what happens to it.
class Surface final : public Component, public IMenuItemHandler {
public:
    bool OnItemEvent(const UiItemEventRecord& event) override {
        events.push_back(event);
        return true;
    }
    int Count(UiEventKind kind) const {
        return static_cast<int>(std::ranges::count(events, kind, &UiItemEventRecord::kind));
    }
    std::vector<UiItemEventRecord> events;
};

class UiGestureTest : public UiTest {
protected:
    /// Presses the left button there, moves in one frame and lets go.
    void Pull(Vector2 from, Vector2 to) {
        Input::Post(Input::MouseMove{from});
        Step();
        Input::Post(Input::Press{MouseButton::Left});
        Step();
        Input::Post(Input::MouseMove{to});
        Step();
        Input::Post(Input::Release{MouseButton::Left});
        Step(3);
    }
};

TEST_F(UiGestureTest, APageHearsGesturesAnywhere) {
    auto& prefab = Prefab<GestureGroup>();
    prefab.hasBackground = true;
    auto& group = Content<GestureGroup>(Opened(6, prefab));
    // Hold is dropped because it comes again and again while the button is down, in numbers that
    // depend on the frames. Two units of movement are still a tap, 100 are a swipe.
    const auto made = [&](Vector2 from, Vector2 to) {
        group.gestures.clear();
        Pull(from, to);
        std::erase(group.gestures, Hold);
        return group.gestures;
    };
    EXPECT_THAT(made({50, 50}, {52, 50}), testing::ElementsAre(Tap));
    EXPECT_THAT(made({50, 50}, {150, 50}), testing::ElementsAre(Swipe));
    EXPECT_THAT(made(Screen::Size() / 2, Screen::Size() / 2), testing::ElementsAre(Tap));  // on the item too

    Input::Post(Input::MouseMove{{50, 50}});
    Input::Post(Input::Press{MouseButton::Left});
    Step(5);
    EXPECT_THAT(group.gestures, testing::Contains(Hold).Times(testing::Ge(3)));
}

TEST_F(UiGestureTest, GesturesOnAPageAboveAreNotItsOwn) {
    auto& prefab = Prefab<GestureGroup>();
    // The lower page stays visible, so its silence comes from the page above and not from being
    // hidden.
    prefab.hasBackground = prefab.showsPagesBelow = true;
    auto& below = Content<GestureGroup>(Opened(6, prefab));
    auto& above = Content<GestureGroup>(Opened(7, prefab));
    Pull({50, 50}, {150, 50});
    EXPECT_THAT(above.gestures, testing::Contains(Swipe));
    EXPECT_THAT(below.gestures, testing::IsEmpty());
}

TEST_F(UiGestureTest, TwoFingersPinchThePage) {
    auto& prefab = Prefab<GestureGroup>();
    prefab.hasBackground = true;
    auto& group = Content<GestureGroup>(Opened(6, prefab));
    Input::Post(Input::TouchChange{1, TouchPhase::Began, {50, 50}});
    Input::Post(Input::TouchChange{2, TouchPhase::Began, {90, 50}});
    Step(2);
    // Drops what the fingers brought as they came down; from here on a pinch is told and nothing
    // else. The startDistance is 90 - 50 = 40.
    group.gestures.clear();
    Step(2);
    EXPECT_THAT(group.gestures, testing::AllOf(testing::Contains(Pinch), testing::Each(Pinch)));
    EXPECT_EQ(group.GetFirstActiveItem()->GetComponent<PinchTracker>()->startDistance, 40);

    Input::Post(Input::TouchChange{2, TouchPhase::Ended, {90, 50}});
    Step(3);
    EXPECT_TRUE(UiPageManager::IsPointerHeld());  // by the first
    Input::Post(Input::TouchChange{1, TouchPhase::Ended, {50, 50}});
    Step(3);
    // The two fingers count as one press, held until the last of them is lifted.
    EXPECT_THAT(group.presses, testing::ElementsAre(PointerDown, PointerUp));
}

TEST_F(UiGestureTest, AGestureButtonPassesOnWhatItsRelaysRecognise) {
    auto& prefab = Prefab();
    GameObject& object = GameObject::New("surface", prefab.transform, GameObject::Kind::Rect);
    object.AddComponent<Image>();
    object.AddComponent<Surface>();
    object.AddComponent<UiItemEventRelayA>();
    auto& button = object.AddComponent<UiGestureButton>();
    // Set on the prefab, but the events are counted on the page's copy, so the link has to lead to
    // the copy's own Surface.
    button.menuHandler = object.GetComponent<Surface>();
    const auto page = Opened(6, prefab);
    auto& surface = *page->content->FindBelow<Surface>();

    const Vector2 middle = Screen::Size() / 2;
    Pull(middle, middle + Vector2{30, 0});
    EXPECT_EQ(surface.Count(PointerDown), 1);
    EXPECT_EQ(surface.Count(PointerUp), 1);
    ASSERT_EQ(surface.Count(Swipe), 1);
    EXPECT_EQ(surface.events.back().pointer.position - surface.events.back().pointer.pressPosition,
              Vector2(30, 0));

    surface.events.clear();
    // 2 leaves out the left button, whose bit is 1, so the same pull brings neither press nor
    // swipe.
    surface.GetComponent<UiGestureButton>()->acceptedButtons = 2;
    Pull(middle, middle + Vector2{30, 0});
    EXPECT_EQ(surface.Count(PointerDown) + surface.Count(PointerUp) + surface.Count(Swipe), 0);
}

}  // namespace
}  // namespace mirelane
