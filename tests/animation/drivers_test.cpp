/*
 * Exercises the tweens that run over frames: material fades, display animations, transform tweens
 * and the presets component. Most cases start a tween, let Step pass fixed slices of time and
 * compare the values it wrote, while presets can also be ticked by hand. The time slices are
 * quarters of a second wherever a value in mid-course is checked, so the expected numbers can be
 * worked out on paper. Several cases also check that a finished or stopped tween leaves no driver
 * or child object behind.
 */
#include "game/animation/transform_ext.h"
#include "game/animation/tween_presets.h"
#include "game/animation/utilities/enable_counter.h"
#include "game/animation/utilities/math_util.h"
#include "game/core/drag_mover.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

class DriversTest : public EngineTest {
protected:
    DriversTest() {
        GameObject::New("dispatcher").AddComponent<UpdateDispatcher>();
        GameObject::New("driver").AddComponent<DispatcherDriver>();
    }

    // Member initialisers run before the constructor's body and in the order of declaration, so
    // object has to stand above place, which is taken from it.
    GameObject& object = GameObject::New("thing");
    Transform& place = object.GetTransform();
};

TEST_F(DriversTest, WhatOneStepLeavesOverGoesToTheNext) {
    std::vector<float> seen;
    const auto note = [&seen](float level) { return seen.emplace_back(level); };
    const auto driver = MaterialFadeAnimator::Create(0,
                                                     {{.target = 5, .duration = 0.625f, .apply = note},
                                                      {.target = 9},
                                                      {.target = 1, .duration = 0.5f, .apply = note}},
                                                     1, 0);
    EXPECT_TRUE(seen.empty());
    Step(14, 0.25f);
    // The first step gives 2, 4 and 5 and ends 0.125 s early. That rest counts for the third step:
    // 0.375 of 0.5 s on the way from 5 to 1 is 2. The middle step has no apply, and its 9 does not
    // become the starting level either. The second pass begins at the 1 that was reached, without
    // any rest: 1 + 0.4 * 4 = 2.6.
    const std::vector<float> twoPasses{2, 4, 5, 2, 1, 2.6f, 4.2f, 5, 2, 1};
    ASSERT_EQ(seen.size(), twoPasses.size());
    for (std::size_t i = 0; i < seen.size(); ++i) EXPECT_FLOAT_EQ(seen[i], twoPasses[i]) << i;
    EXPECT_FALSE(MaterialFadeAnimator::IsAlive(driver));
    EXPECT_TRUE(MaterialFadeAnimator::GetAll().empty());
}

TEST_F(DriversTest, AFadeStartsFromTheValueAtTheCallAndEndsWhenItsViewIsSwitchedOff) {
    auto& view = object.AddComponent<ViewComponent>();
    DisplayAnim::PlayMaterialFade(view, 0, 1, 0, 0.5f);
    // Written after the call to show that it has no influence: a fade from 0.1 down to 0 could not
    // pass through 0.75.
    view.alphaFactor = 0.1f;
    Step(2, 0.25f);
    EXPECT_FLOAT_EQ(view.alphaFactor, 0.75f);
    object.SetActive(false);
    // One frame while inactive is enough to end the fade. Switching the object on again must not
    // resume it, so the value stays at 0.75 through five more frames.
    Step(1, 0.25f);
    object.SetActive(true);
    Step(5, 0.25f);
    EXPECT_FLOAT_EQ(view.alphaFactor, 0.75f);
    EXPECT_FALSE(view.animating);
    EXPECT_EQ(place.ChildCount(), 0u);
}

TEST_F(DriversTest, StepsKeepTheirLevelAndTheirEase) {
    auto& view = object.AddComponent<ViewComponent>();
    // The level scales the target's alpha: 0.5 * 0.5 = 0.25.
    DisplayAnim::PlayColourSteps(view, {{.target = {1, 0, 0, 0.5f}, .level = 0.5f, .duration = 0}});
    Vector3 seen;
    const auto note = [&seen](Vector3 value) { return seen = value; };
    Step(1, 0.25f);
    EXPECT_EQ(view.colour, Color(1, 0, 0, 0.25f));

    const auto step =
        TransformTweenStep::WithEaseComponent(EaseType::Quadratic, EaseMode::In, 0, 16, 1, note);
    // The tween makes its first move inside Create, with the 0.25 s of the last frame: 16 * 0.25 *
    // 0.25 = 1. After four more frames 1.25 s have passed, so the second step is a quarter on its
    // straight way down from 16, at 12.
    TransformTweenAnimator::Create({}, {step, TransformTweenStep::FromComponent(0, 1, note)}, 1, 0);
    EXPECT_EQ(seen, Vector3(1, 0, 0));
    Step(4, 0.25f);
    EXPECT_EQ(seen, Vector3(12, 0, 0));
    // Lets the tween run out while seen, which note writes to by reference, still exists.
    Step(4, 0.25f);
}

TEST_F(DriversTest, ATransformTweenWritesOnlyItsAxis) {
    place.SetLocalPosition({4, 100, 0});
    TransformExt::TweenLocalMoveY(place, -790, 0.5f);
    // The overload for a single number changes y alone, and a duration of 0 takes effect within
    // the call, before any frame.
    TransformExt::TweenLocalScale(place, 0.0f, 0);
    EXPECT_EQ(place.LocalScale(), Vector3(1, 0, 1));
    // Moved while the y tween is running. The 5 survives because the tween leaves x as it finds
    // it.
    TransformExt::SetLocalPositionX(place, 5);
    Step(4, 0.25f);
    EXPECT_EQ(place.LocalPosition(), Vector3(5, -790, 0));
    EXPECT_EQ(place.ChildCount(), 0u);
}

TEST_F(DriversTest, EachTransformTweenMovesWhatItsNameSays) {
    using namespace TransformExt;
    using Whole = Driver (*)(Transform&, Vector3, float, int, float);
    using Single = Driver (*)(Transform&, float, float, int, float);
    const struct {
        const Property& property;
        Whole to, by;
        Single x, y, z;
    } families[]{
        {position, TweenLocalMove, TweenLocalMoveBy, TweenLocalMoveX, TweenLocalMoveY, TweenLocalMoveZ},
        {euler, TweenLocalRotate, TweenLocalRotateBy, TweenLocalRotateX, TweenLocalRotateY,
         TweenLocalRotateZ},
        {scale, TweenLocalScale, TweenLocalScaleBy, TweenLocalScaleX, TweenLocalScaleY, TweenLocalScaleZ}};
    for (const auto& family : families) {
        const auto expectEnd = [&](auto tween, auto target, Vector3 end) {
            // Each tween starts from the same place, so an axis that was touched by mistake
            // differs from 10, 20 or 30. A relative tween ends at the sum, here (11, 22, 33).
            std::invoke(family.property.set, place, Vector3(10, 20, 30));
            tween(place, target, 0.5f, 0, 0);
            Step(4, 0.25f);
            EXPECT_LT(Length(std::invoke(family.property.get, place) - end), 0.01f) << family.property.name;
        };
        expectEnd(family.to, Vector3(1, 2, 3), {1, 2, 3});
        expectEnd(family.by, Vector3(1, 2, 3), {11, 22, 33});
        expectEnd(family.x, 5.0f, {5, 20, 30});
        expectEnd(family.y, 5.0f, {10, 5, 30});
        expectEnd(family.z, 5.0f, {10, 20, 5});
    }
}

TEST_F(DriversTest, APresetThatIsStoppedStaysWhileTheOthersGoOn) {
    auto& presets = object.AddComponent<TweenPresets>();
    presets.TintAllTo({.duration = 1}, {0, 0.5f, 1, 0});
    presets.FadeTo({.duration = 1}, 0);
    presets.ScaleAllTo({.duration = 1}, {3, 3, 3});
    presets.Tick(0.5f);
    // Stopped halfway from white to the target: red is 0.5, green 0.75 and alpha 0.5. The second
    // tick then finishes the fade and the scaling only.
    presets.StopTint();
    presets.Tick(0.5f);
    const auto view = object.GetComponent<ViewComponent>();
    EXPECT_EQ(view->colour, Color(0.5f, 0.75f, 1, 0.5f));
    EXPECT_EQ(view->alphaFactor, 0);
    EXPECT_EQ(place.LocalScale(), Vector3(3, 3, 3));
}

TEST_F(DriversTest, ATransformTweenCountsItsLoopsAtEachStepsEnd) {
    // Steps without duration take one frame each. With 0 loops the tween ends after its first step
    // and with 2 after its third. With 5 it is still going after one application in Create and
    // nine in the frames, which makes 10, until Stop ends it.
    for (const auto& [loops, played] : {std::pair{0, 1}, {2, 3}, {5, 10}}) {
        int count = 0;
        const TransformTweenStep step{.duration = 0, .apply = [&count](Vector3 v) { return ++count, v; }};
        const auto driver = TransformTweenAnimator::Create({}, {step, step, step}, loops, 0);
        Step(9);
        // A tween that has ended by itself has already emptied its handle.
        if (driver) driver->Stop();
        Step(2);
        EXPECT_EQ(count, played) << loops;
        EXPECT_FALSE(driver);
    }
    // A loop count of -1 goes on without end. Each pass adds 5 to where the last one ended: one
    // within the call and two in the frames make 15.
    TransformExt::TweenLocalMoveBy(place, {0, 5, 0}, 0, -1);
    Step(2);
    EXPECT_EQ(place.LocalPosition().y, 15);
}

TEST_F(DriversTest, PresetsMoveEachNumberOnItsOwn) {
    auto& presets = object.AddComponent<TweenPresets>();
    place.SetLocalPosition({1, 1, 1});
    presets.MoveAllBy({.duration = 1}, {2, 2, 2});
    // Takes over x alone from the move above, so x ends at 5 while y still goes from 1 to 3.
    // Stopping z before the first tick leaves it at 1.
    presets.MoveTo({.duration = 1}, 5);
    presets.StopMoveZ();
    // Green is already at 1, and adding 3 must leave the colour white.
    presets.TintGBy({.duration = 1}, 3);
    presets.FadeTo({.delay = 0.5f, .duration = 0.5f}, 0.5f);
    for (int i = 0; i < 4; ++i) {
        EXPECT_TRUE(presets.IsPlaying());
        presets.Tick(0.25f);
    }
    EXPECT_FALSE(presets.IsPlaying());
    EXPECT_EQ(place.LocalPosition(), Vector3(5, 3, 1));
    EXPECT_EQ(object.GetComponent<ViewComponent>()->colour, Color::White());
    EXPECT_EQ(object.GetComponent<ViewComponent>()->alphaFactor, 0.5f);

    presets.ScaleYTo({.duration = 4}, 5);
    presets.SetAutoUpdate(true);
    Step(2, 0.25f);
    const float reached = place.LocalScale().y;
    EXPECT_GT(reached, 1);
    // The component was updating itself. Once it is destroyed no frame may move the scale any
    // further.
    DestroyNow(&presets);
    Step(3, 0.25f);
    EXPECT_EQ(place.LocalScale().y, reached);
}

TEST_F(DriversTest, SmallHelpers) {
    // Both ends of the range are kept: 540 becomes 180 and -540 becomes -180, though they are the
    // same direction.
    for (const auto& [angle, wrapped] : {std::pair{540.f, 180.f}, {-190, 170}, {-540, -180}, {725, 5}})
        EXPECT_EQ(MathUtil::WrapDegrees(angle), wrapped);
    EXPECT_EQ(MathUtil::CeilToMultiple(5, 4), 8);
    EXPECT_EQ(MathUtil::CeilToMultiple(-5, 4), 0);
    EXPECT_EQ(MathUtil::CeilToMultiple(7, 0), 0);

    auto& mover = object.AddComponent<DragMover>();
    mover.target = &place;
    place.SetLocalPosition({1, 2, 3});
    mover.OnDrag({.movement = {10, 20}});
    // The movement is added to x and y, while z is set to 0.
    EXPECT_EQ(place.LocalPosition(), Vector3(11, 22, 0));

    // Components added to an inactive object are not enabled yet, so counted can be set before the
    // counter sees it. Only the first of the two is counted.
    object.SetActive(false);
    object.AddComponent<EnableCounter>().counted = true;
    object.AddComponent<EnableCounter>();
    object.SetActive(true);
    EXPECT_EQ(EnableCounter::activeCount, 1);
    object.SetActive(false);
    EXPECT_FALSE(EnableCounter::AnyActive());
}

}  // namespace
}  // namespace mirelane
