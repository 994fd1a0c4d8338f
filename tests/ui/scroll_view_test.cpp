/*
 * Checks that a scroll bar keeps its position within its content, moves its handle along the band,
 * and glides to a new place as Update hands it time.
 */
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

    std::vector<Vector2> told;
    bar.SetContent({-50, 100},
                   [&](Vector2 position) { told.push_back(position); });  // the width has room enough
    // A negative extent leaves nothing to scroll, so x stays 0. In y, 50 of 100 is half, which
    // puts the handle halfway along the 200 of the band, at -100.
    bar.ScrollTo({30, 50}, 0);
    EXPECT_EQ(bar.Position(), Vector2(0, 50));
    EXPECT_EQ(handlePlace(), Vector2(0, -100));
    bar.ScrollTo({0, 500}, 0);
    EXPECT_EQ(handlePlace(), Vector2(0, -200));

    // From 100 to 0 in one second, half a second gives 50. The next glide starts there, so halfway
    // to 90 is 70.
    bar.ScrollTo({0, 0}, 1);
    EXPECT_EQ(bar.Position().y, 100);
    bar.Update(0.5f);
    EXPECT_EQ(bar.Position().y, 50);
    bar.ScrollTo({0, 90}, 1);  // from where it is now
    bar.Update(0.5f);
    EXPECT_EQ(bar.Position().y, 70);
    EXPECT_TRUE(bar.IsTweening());
    bar.Update(0.5f);
    EXPECT_EQ(bar.Position().y, 90);
    EXPECT_FALSE(bar.IsTweening());

    bar.Setup();
    // The moves made before Setup were not reported; the listener hears just the position at
    // Setup.
    EXPECT_EQ(told, std::vector{Vector2(0, 90)});
    bar.SetContent({0, 10});
    EXPECT_EQ(bar.Position(), Vector2());
    // New content sets the position to zero, while the handle stays where 90 of 100 had put it:
    // -200 * 0.9 = -180.
    EXPECT_EQ(handlePlace(), Vector2(0, -180));
}

}  // namespace
}  // namespace mirelane
