/*
 * Checks how a scroll view moves its content by mouse and by touch, lets it run out after a
 * release, and clamps it. The tests feed one pointer event per frame and read the board's anchored
 * position, which starts at zero.
 */
#include "engine/interface/scroll_view.h"
#include "tests/engine/interface_fixture.h"

using namespace engine;

namespace {

// The board is twice as large as the window and centred in it, so it can move 200 units either way
// before its border shows.
class InterfaceScrollView : public InterfaceTest {
protected:
    InterfaceScrollView()
        : window(Box("window", {-200, -200, 400, 400})),
          board(Box("board", {-400, -400, 800, 800}, &window)) {
        view = &window.gameObject->AddComponent<ScrollView>();
        view->content = &board.Rectangle();
    }
    Vector2 Place() const { return board.Rectangle().AnchoredPosition(); }

    Image& window;
    Image& board;
    ScrollView* view;
};

}  // namespace

TEST_F(InterfaceScrollView, ContentFollowsThePointerAlongTheAxesThatAreOn) {
    Mouse({0, 0}, true);
    Mouse({20, 10}, true);
    Mouse({70, 30}, true);
    // The move to (20, 10) starts the drag, and distances count from there: 70 - 20 and 30 - 10.
    EXPECT_EQ(Place(), Vector2(50, 20)) << "from where the drag began";
    view->vertical = false;
    Mouse({100, 130}, true);
    EXPECT_EQ(Place(), Vector2(80, 20));
    view->horizontal = false;
    Mouse({0, 0}, true);
    EXPECT_EQ(Place(), Vector2(80, 20));
}

TEST_F(InterfaceScrollView, ContentRunsOutAndIsNotPulledBack) {
    Mouse({0, 0}, true);
    // Steady moves of 30 give the content a speed to run out with. They also carry it far beyond
    // the 200 units at which the border shows, and it must stay out there.
    for (int i = 1; i < 20; ++i) Mouse({30.0f * i, 0}, true);
    const float released = Place().x;
    Mouse({570, 0}, false);
    Step(30);
    const float later = Place().x;
    EXPECT_GT(later, released + 50);
    Step(600);
    EXPECT_EQ(view->velocity, Vector2());
    const Vector2 rest = Place();
    EXPECT_GT(rest.x, later);
    Step(10);
    // Once the velocity is exactly zero, further frames change nothing.
    EXPECT_EQ(Place(), rest);

    view->velocity = {0, -600};
    Step();
    EXPECT_LT(Place().y, rest.y - 5);
    Mouse({0, 0}, true);
    EXPECT_EQ(view->velocity, Vector2()) << "a press holds it";
}

TEST_F(InterfaceScrollView, ContentFollowsOnlyTheFingerThatBegan) {
    const auto touch = [this](int id, TouchPhase phase, Vector2 position) {
        Input::Post(Input::TouchChange{id, phase, CanvasToScreen(position)});
        Step();
    };
    touch(1, TouchPhase::Began, {0, 0});
    touch(2, TouchPhase::Began, {100, 0});
    touch(2, TouchPhase::Moved, {120, 0});
    touch(2, TouchPhase::Moved, {150, 0});
    touch(1, TouchPhase::Moved, {0, 50});
    touch(1, TouchPhase::Moved, {0, 80});
    // Finger 1 touched first, but finger 2 was the first to move and so owns the drag: 150 - 120 =
    // 30. The moves of finger 1 add nothing.
    EXPECT_EQ(Place(), Vector2(30, 0));
    touch(1, TouchPhase::Ended, {0, 80});
    touch(2, TouchPhase::Moved, {170, 0});
    // Lifting the other finger does not end the drag: 170 - 120 = 50.
    EXPECT_EQ(Place(), Vector2(50, 0));
}

TEST_F(InterfaceScrollView, ClampedContentShowsNoBorder) {
    view->movement = ScrollView::Movement::Clamped;
    board.Rectangle().SetAnchoredPosition({300, -250});
    Step();
    // Clamped to (800 - 400) / 2 on both axes.
    EXPECT_EQ(Place(), Vector2(200, -200));
    board.transform->SetLocalScale({0.25f, 0.25f, 1});
    board.Rectangle().SetPivot({0, 1});
    Step();
    // Scaled to 200 units, the board cannot cover the window. Its pivot is the upper left corner,
    // so it lies in that corner of the window.
    EXPECT_EQ(Place(), Vector2(-200, 200)) << "one that is too small rests at the side of its pivot";
}
