/*
 * Covers playing clips directly through a player that blends between them, and playing animator
 * states through a menu item that reports when they are over. The clips hold still positions,
 * left, right and up, so a blend can be read straight from the object's place. In the menu case
 * the callback may run only after the last animator taking part has finished.
 */
#include "engine/assets/bundle.h"
#include "engine/scene/transform.h"
#include "game/animation/clip_info_cache.h"
#include "game/animation/playable_clip_player.h"
#include "game/ui/ui_button_item.h"
#include "tests/support/engine_test.h"
#include "tests/support/to_bytes.h"

namespace mirelane {
namespace {

class ClipsTest : public EngineTest {
protected:
    const Ref<Bundle> bundle =
        new Bundle("test.bundle", {{"left.clip", ToBytes(R"({"position": {"0": [-8, 0]}})")},
                                   {"right.clip", ToBytes(R"({"position": {"0": [8, 0]}})")},
                                   {"up.clip", ToBytes(R"({"position": {"0": [0, 8], "1": [0, 8]}})")}});
    Ref<AnimationClip> Clip(std::string_view name) { return bundle->Load<AnimationClip>(name); }
};

TEST_F(ClipsTest, APlayerFadesFromClipToClip) {
    GameObject& object = GameObject::New("leaf");
    object.AddComponent<Animator>();
    auto& player = object.AddComponent<PlayableClipPlayer>();
    const auto place = [&] { return object.GetTransform().LocalPosition().XY(); };
    player.clips = {Clip("left"), Clip("right"), Clip("up")};
    // Nothing has been asked for yet, so the player starts with the first clip of its list.
    Step();
    EXPECT_EQ(place(), Vector2(-8, 0));

    player.CrossFadeByName("right", 1);
    Step(1, 0.5f);  // asked for before the frame, so half of the time has passed in its first step
    EXPECT_EQ(place(), Vector2(0, 0));
    player.CrossFadeByName("up", 1);  // from where it was on its way to
    // The blend starts from the full pose of "right" and not from the mix at (0, 0): three
    // quarters of (8, 0) and one quarter of (0, 8) give (6, 2).
    Step(1, 0.25f);
    EXPECT_EQ(place(), Vector2(6, 2));
    Step(1, 0.75f);
    EXPECT_EQ(place(), Vector2(0, 8));
    player.PlayByName("left");
    Step();
    EXPECT_EQ(place(), Vector2(-8, 0));
}

TEST_F(ClipsTest, AMenuLearnsWhenItsAnimatorsAreThrough) {
    GameObject& menu = GameObject::New("menu");
    auto& item = menu.AddComponent<UiButtonItem>();
    const auto addAnimator = [&](bool watched) -> Animator& {
        GameObject& object = GameObject::New("part", &menu.GetTransform());
        auto& animator = object.AddComponent<Animator>();
        // The item plays states only on parts that carry this component, so the unwatched animator
        // is neither counted nor switched off.
        if (watched) object.AddComponent<ClipInfoCache>();
        animator.states = {{"rest", nullptr, "", ""}, {"show", Clip("up"), "", "rest"}};
        return animator;
    };
    int done = 0;
    const auto count = [&] { ++done; };
    Animator& unwatched = addAnimator(false);
    EXPECT_FALSE(item.PlayAnimatorState("show", count));

    Animator& first = addAnimator(true);
    Animator& second = addAnimator(true);
    EXPECT_FALSE(item.PlayAnimatorState("hide", count));  // nobody knows it
    EXPECT_TRUE(item.PlayAnimatorState("show", count, true));
    // The first request is still running, so a second one is turned down and its callback is not
    // kept: done ends at 1, not 2.
    EXPECT_FALSE(item.PlayAnimatorState("show", count));
    // Puts this animator half a second ahead. It finishes first, and done must stay 0 until the
    // other one, which needs the full second, is through as well.
    second.Play("show", 0.5f);
    Step(1, 0.5f);
    EXPECT_FALSE(second.IsEnabled());
    EXPECT_EQ(done, 0);
    Step(1, 0.5f);
    EXPECT_FALSE(first.IsEnabled());
    EXPECT_TRUE(unwatched.IsEnabled());
    EXPECT_EQ(done, 1);

    first.SetEnabled(true);
    EXPECT_TRUE(item.PlayAnimatorState("rest", count));  // without a clip it is over at once
    second.SetEnabled(true);
    Step();
    EXPECT_EQ(done, 2);
}

}  // namespace
}  // namespace mirelane
