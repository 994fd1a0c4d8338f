#include "game/ui/items/ui_scroll_view.h"
#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

TEST_F(EngineTest, AScrollBarKeepsToItsContentAndMovesItsHandle) {
    GameObject& object = GameObject::NewAsleep("bar", GameObject::Kind::Rect);
    auto& bar = object.AddComponent<UiScrollView>();
    bar.trackItem = &object.AddComponent<UiButtonItem>();
    GameObject& handle = GameObject::New("handle", &object.GetTransform(), GameObject::Kind::Rect);
    bar.handleItem = &handle.AddComponent<UiButtonItem>();
    bar.band = {0, -200, 20, 200};
    object.EnterScene();
    const auto handlePlace = [&] { return handle.GetTransform().LocalPosition().XY(); };

    bar.SetContent({-50, 100});  // the width has room enough
    bar.ScrollTo({30, 50}, 0);
    EXPECT_EQ(bar.Position(), Vector2(0, 50));
    EXPECT_EQ(handlePlace(), Vector2(0, -100));
    bar.ScrollTo({0, 500}, 0);
    EXPECT_EQ(handlePlace(), Vector2(0, -200));

    bar.ScrollTo({0, 0}, 1);
    EXPECT_EQ(bar.Position().y, 100);
    bar.Step(0.5f);
    EXPECT_EQ(bar.Position().y, 50);
    bar.ScrollTo({0, 90}, 1);  // from where it is now
    bar.Step(0.5f);
    EXPECT_EQ(bar.Position().y, 70);
    EXPECT_TRUE(bar.IsTweening());
    bar.Step(0.5f);
    EXPECT_EQ(bar.Position().y, 90);
    EXPECT_FALSE(bar.IsTweening());
}

}  // namespace
}  // namespace mirelane
