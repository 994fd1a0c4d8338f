/*
 * Drags a scroll view with the mouse and switches dragging off and on while the button stays down.
 * The content must stand still while it is off, and then go on from where it is.
 */
#include "engine/app/screen.h"
#include "engine/input/input.h"
#include "game/ui/items/drag_toggle_scroll_view.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

TEST_F(UiTest, ADragCanBeSwitchedOffAndOn) {
    GameObject& object = GameObject::New("view", &manager->mainRoot->GetTransform(), GameObject::Kind::Rect);
    object.AddComponent<Image>();
    auto& view = object.AddComponent<DragToggleScrollView>();
    GameObject& content = GameObject::New("content", &object.GetTransform(), GameObject::Kind::Rect);
    view.content = dynamic_cast<RectTransform*>(&content.GetTransform());

    const Vector2 middle = Screen::Size() / 2;
    const auto moveTo = [&](float x) {
        Input::Post(Input::MouseMove{middle + Vector2{x, 0}});
        Step();
        return view.content->AnchoredPosition().x;
    };
    moveTo(0);
    Input::Post(Input::Press{MouseButton::Left});
    moveTo(0);
    moveTo(20);
    // Only the direction counts here; the checks below measure from this place.
    const float before = moveTo(30);
    EXPECT_GT(before, 0);
    PointerEvent finger;  // another one comes, and changes nothing
    finger.pointerId = 5;
    view.OnBeginDrag(finger);
    view.SetDragEnabled(false);
    EXPECT_EQ(moveTo(80), before);
    view.SetDragEnabled(true);
    // The pointer went from 30 to 80 while dragging was off, and those 50 must not be made up for.
    EXPECT_EQ(moveTo(80), before);  // no jump
    EXPECT_EQ(moveTo(90), before + 10);
}

}  // namespace
}  // namespace mirelane
