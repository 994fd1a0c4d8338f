/*
 * Checks that SceneLauncher turns drags and swipes into wishes of the player. Drags are posted as
 * mouse input and reach it through the screen's cursor; swipes are handed to OnItemEvent directly,
 * and their outcome is read from the requests of AdvanceController.
 */
#include "engine/input/input.h"
#include "game/core/scene/scene_launcher.h"
#include "game/core/scene/ui_screen_d.h"
#include "game/input/ui_item_event_relay.h"
#include "game/resources/asset_bundle_manager.h"
#include "tests/core/story_fixture.h"

namespace mirelane {
namespace {

/// A story of many lines on the screen of a launcher.
class LauncherGestureTest : public StoryTest {
protected:
    LauncherGestureTest() {
        Add<AssetBundleManager>().LoadFontSetAsync({});  // none is as good as loaded
        Write("scene main en \"One.\" while 1 { en \"Two.\" }");
        auto& prefab = Prefab<UiScreenD>("launcher");
        prefab.hasBackground = true;  // whose cursor sees the drags
        prefab.gameObject->AddComponent<SceneLauncher>().SetRecord("main", "");
        // Taken from the opened page, not from the prefab, since the opened one is what runs.
        launcher = Opened(0, prefab)->content->GetComponent<SceneLauncher>();
        // The line is -1 until the story shows its first one. The limit of 300 frames keeps a
        // story that doesn't begin from hanging the test.
        for (int i = 0; i < 300 && messages->line != 0; ++i) Step();
    }

    Ref<SceneLauncher> launcher;
};

TEST_F(LauncherGestureTest, ADragAcrossTheScreenSkipsOrGoesBackWhileItIsHeld) {
    // Right skips and left goes back, if the drag is long and flat enough: 250 across with 80 of
    // drift counts, but not 200 across, nor 250 with 100 of drift. The same 250 from x 1500 does
    // nothing, so the place matters too.
    const struct {
        Vector2 from, way;
        bool skips, goesBack;
    } cases[] = {
        {{1000, 500}, {250, 0}, true, false},    {{1000, 500}, {250, -80}, true, false},
        {{1000, 500}, {-250, 80}, false, true},  {{1000, 500}, {200, 0}, false, false},
        {{1000, 500}, {250, 100}, false, false}, {{1500, 500}, {250, 0}, false, false},
    };
    for (const auto& [from, way, skips, goesBack] : cases) {
        SCOPED_TRACE(testing::Message() << "from " << from.x << " by " << way.x << ", " << way.y);
        history->EmptyHistory();     // so that there is no line to go back to
        messages->isSlidIn = false;  // and none is skipped
        Input::Post(Input::MouseMove{from});
        Input::Post(Input::Press{MouseButton::Left});
        // Lets the press be seen at its starting point before the mouse moves on.
        Step(2);
        Input::Post(Input::MouseMove{from + way});
        Step(5);
        EXPECT_EQ(AdvanceApi::IsSkipHeld(), skips);
        EXPECT_EQ(AdvanceApi::IsReturnRequested(), goesBack);
        Input::Post(Input::Release{MouseButton::Left});
        Step(5);
        EXPECT_FALSE(AdvanceApi::IsAdvanceModeActive());
    }
}

TEST_F(LauncherGestureTest, EachTargetKnowsItsOwnSwipe) {
    launcher->enterMode = false;
    launcher->dragTargets = {Add<UiItemEventRelayA>().gameObject, Add<UiItemEventRelayA>().gameObject};
    // The first target asks for the backlog from 120 towards negative y, and 119 is too short. The
    // second asks for the history on a swipe towards negative x, even with a drift of 20.
    const struct {
        std::size_t target;
        Vector2 way;
        bool backlog, history;
    } cases[] = {
        {0, {0, -120}, true, false}, {0, {0, -119}, false, false}, {0, {-200, 0}, false, false},
        {0, {0, 200}, false, false}, {1, {-200, 20}, false, true}, {1, {0, -200}, false, false},
    };
    for (const auto& [target, way, backlog, history] : cases) {
        SCOPED_TRACE(testing::Message() << "on " << target << " by " << way.x << ", " << way.y);
        const auto swipe = launcher->dragTargets[target]->GetComponent<UiItemEventRelayA>();
        swipe->currentPosition = swipe->delta = way;
        launcher->OnItemEvent({UiEventKind::Swipe, swipe->gameObject, {}});
        launcher->Step(0);
        // Takes the requests away as it reads them, so that one case can't show up in the next.
        const auto asked = std::exchange(AdvanceController::Instance()->requests, {});
        EXPECT_EQ(asked.backlog, backlog);
        EXPECT_EQ(asked.history, history);
    }
}

}  // namespace
}  // namespace mirelane
