/*
 * Tests effects that change over time and end up as numbers in a material: swinging channels, a
 * set of animated display values, and rings that spread from points. Each one is advanced by hand
 * with a time step and then read directly or through the material of a MaterialView. Targets are
 * kept apart from the state itself, so one state can be shown on several views, on a chosen one or
 * on none. The rings are also written to bytes and read back, including a form that has to be
 * refused.
 */
#include "game/animation/looks/display_state.h"
#include "game/animation/looks/screen_effect_params.h"
#include "game/animation/looks/tint_set.h"
#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

class LookTest : public EngineTest {};

TEST_F(LookTest, ChannelsSwingEverLess) {
    auto& shake = GameObject::New("stage").AddComponent<TintSet>();
    shake.Set(0, 2, 1, 3, false);
    shake.Set(2, 2, 1, 3, false);  // there is no third one
    // Strength 2 fades in a straight line over one second, while the wave swings three times. At
    // 0.25 s that is 2 * 0.75 * sin(1.5 pi) = -1.5, and at 0.75 s it is 2 * 0.25 * 1 = 0.5.
    for (const float value : {-1.5f, 0.0f, 0.5f, 0.0f}) {
        shake.Step(0.25f);
        EXPECT_NEAR(shake.GetValues().x, value, 0.0001f);
    }
    EXPECT_FALSE(shake.IsRunning(0));

    // The last argument keeps the channel going at full strength, so after 1.75 s, beyond its
    // length of 1, it still swings to -1.
    shake.Set(1, 1, 1, 1, true);
    shake.Step(1.75f);
    EXPECT_NEAR(shake.GetValues().y, -1, 0.0001f);
    // A strength of 0 does not restart the wave: it runs on while its strength sinks over 2 s,
    // which gives -0.5 after the first.
    shake.Set(1, 0, 2, 0, false);  // fades out
    shake.Step(1);
    EXPECT_NEAR(shake.GetValues().y, -0.5f, 0.0001f);
    shake.Step(1);
    EXPECT_FALSE(shake.IsRunning(1));

    shake.Set(0, 1, 0.7f, 1, false);
    // A longer stop time must not prolong a channel that would end by itself after 0.7 s.
    shake.Stop(0, 10);  // longer than it has left
    shake.Step(1);
    EXPECT_FALSE(shake.IsRunning(0));
    EXPECT_EQ(shake.GetValues().x, 0);
}

TEST_F(LookTest, AMoodShowsOnItsTargetsOrWhereItIsTold) {
    std::vector<Ref<MaterialView>> views;
    for (int i = 0; i < 3; ++i) {
        views.push_back(&GameObject::New("view").AddComponent<MaterialView>());
        // Each view gets a copy of its own. With one shared material a value shown on one view
        // would appear on all three.
        views.back()->material = new Material(*Material::Default());
    }
    DisplayState mood;
    const auto shown = [&] {
        std::vector<float> all;
        for (const auto& view : views)
            all.push_back(view->material->GetVector(MaterialValue::DisplayState).x);
        return all;
    };
    mood.SetAnimation(0, ValueAnimation::Create(23, EaseMode::In, 0, 4).Play(4));
    mood.AddTarget(views[2]);
    // Replaces the targets added so far, so views[2] drops out and the plain Advance reaches views
    // 0 and 1 only.
    mood.SetTarget(views[0]);
    mood.AddTarget(views[1]);
    mood.AdvanceOne(1, *views[2]);  // not yet
    mood.SetAnimating(true);
    mood.Advance(1);
    EXPECT_THAT(shown(), testing::ElementsAre(1, 1, 0));
    // Time belongs to the mood and not to a view. This brings the value to 2 but shows it on
    // views[2] alone, and the next call brings it to 3 on views[1] alone.
    mood.AdvanceOne(1, *views[2]);
    mood.Advance(1, {views[1]});
    EXPECT_THAT(shown(), testing::ElementsAre(1, 3, 2));
}

TEST_F(LookTest, AMoodTellsOnceThatItHasChanged) {
    DisplayState mood;
    int told = 0;
    mood.onCompleted = [&](DisplayState&) { ++told; };
    const auto to = [](float value) {
        auto animation = ValueAnimation::Create(23, EaseMode::In, 0, value);
        // The lambda returns by value, so the animation outlives the local variable it was built
        // in.
        return animation.Play(1);
    };
    mood.SetAnimation(0, to(4));
    mood.SetAnimation(2, to(8));
    mood.Advance(1);
    EXPECT_EQ(mood.values[0], 0);  // nothing moves yet
    mood.SetAnimating(true);
    mood.Advance(0.5f);
    EXPECT_TRUE(mood.HasAnimation(-1) && mood.HasAnimation(2) && !mood.HasAnimation(1));
    // Jumping to the ends, 4 + 8 = 12, does not count as completion, so onCompleted stays silent
    // until the values are advanced again. It is then called once, however many frames follow.
    mood.SetAnimating(false);  // brings both to their ends
    EXPECT_EQ(mood.values[0] + mood.values[2], 12);
    EXPECT_EQ(told, 0);
    mood.SetAnimating(true);
    mood.Advance(0.5f);
    mood.Advance(0.5f);
    EXPECT_EQ(told, 1);

    mood.SetAnimation(1, ValueAnimation::Create(23, EaseMode::In, 0, 6).Play(0));
    mood.SetAnimating(false);
    EXPECT_EQ(mood.values[1], 6);
}

TEST_F(LookTest, RingsSpreadAndMakeWay) {
    ScreenEffectParams rings;
    rings.enabled = true;
    const Owned material = MakeOwned<Material>();
    auto& holder = GameObject::New("holder").AddComponent<MaterialView>();
    holder.material = material;
    rings.SetTarget(&holder);
    // There is room for ten points, and AddPoint returns true when the last place is taken. The
    // eleventh point below replaces the oldest, which is why it is found at the front.
    for (int i = 0; i < 10; ++i) EXPECT_EQ(rings.AddPoint({640, -360}), i == 9);
    rings.AddPoint({0, 0});
    rings.Update(1);
    rings.Update(0);  // one second old, of two
    const auto points = material->Numbers(MaterialValue::RipplePoints);
    // Each point takes four numbers. The position (0, 0) is the middle, 0.5 and 0.5, and 640 to
    // the right is the edge, 1. The third number is the strength of 0.4, halved at half of the
    // lifetime.
    EXPECT_THAT(std::vector(points.begin(), points.begin() + 3), testing::ElementsAre(0.5f, 0.5f, 0.2f));
    EXPECT_EQ(points[4], 1);
    EXPECT_NEAR(points[3], rings.curve.Evaluate(0.5f), 0.0001f);
    EXPECT_NEAR(material->Numbers(MaterialValue::RippleValues)[0], 0.0175f, 0.0001f);
    EXPECT_NEAR(rings.curve.Evaluate(0.219f), 0.529f, 0.0001f);
    EXPECT_EQ(rings.curve.Evaluate(2), 0);

    ByteStreamWriter writer(10000);
    writer.Value(rings);
    ScreenEffectParams copy;
    ByteStreamReader(writer.Written()).Value(copy);
    EXPECT_EQ(copy.curve.keys.size(), 3u);
    // Points and curve come back from the save, but the target has to be added anew before
    // anything is shown.
    copy.AddTarget(&holder);
    copy.Update(0);
    EXPECT_EQ(material->Numbers(MaterialValue::RipplePoints)[0], 0.5f);
}

TEST_F(LookTest, RingsStandStillOnceTheirTargetsAreCleared) {
    ScreenEffectParams rings;
    rings.enabled = true;
    rings.AddPoint({});
    rings.Update(1);
    rings.ClearTargets();
    // This second must not count. If it did, the ring would be two seconds old and its strength 0,
    // not half.
    rings.Update(1);

    const Owned material = MakeOwned<Material>();
    auto& holder = GameObject::New("holder").AddComponent<MaterialView>();
    holder.material = material;
    rings.AddTarget(&holder);
    rings.Update(0);
    EXPECT_FLOAT_EQ(material->Numbers(MaterialValue::RipplePoints)[2], rings.strength / 2);
}

TEST_F(LookTest, RingsThatAreHeldKeepTheirStrengthUntilAReset) {
    ScreenEffectParams rings;
    const Owned material = MakeOwned<Material>();
    const auto firstPoint = [&] {
        rings.Update(5);
        rings.Apply(*material);
        const auto n = material->Numbers(MaterialValue::RipplePoints);
        return Vector4{n[0], n[1], n[2], n[3]};
    };
    rings.enabled = rings.hold = true;
    // Kind 4 is the strength. The other two are outside the known kinds and must change nothing.
    for (const int kind : {-1, 4, 6}) rings.SetValue(kind, kind == 4 ? 0.75f : 0);
    rings.AddPoint({});
    EXPECT_EQ(firstPoint(), Vector4(0.5f, 0.5f, 0.75f, 1));
    rings.hold = false;
    EXPECT_EQ(firstPoint(), Vector4(0.5f, 0.5f, 0, 1));  // it has not aged meanwhile

    rings.ResetDefaults();
    // A position of -1 with strength 0 marks an empty place. The reset clears the points and the
    // strength but leaves the effect enabled.
    EXPECT_EQ(firstPoint(), Vector4(-1, -1, 0, 0));
    EXPECT_TRUE(rings.enabled);
    EXPECT_EQ(rings.strength, 0.4f);
}

TEST_F(LookTest, RingsKeepNothingOfASaveWithTooMany) {
    ByteStreamWriter writer(100);
    // The bytes hold the enabled flag and then a count of 200, far more than ten. Reading must
    // fail before anything is taken over, so the flag stays false and all ten places are free.
    writer.Value(true, 200);
    ScreenEffectParams rings;
    EXPECT_THROW(ByteStreamReader(writer.Written()).Value(rings), IndexError);
    EXPECT_FALSE(rings.enabled);
    for (int i = 0; i < 10; ++i) EXPECT_EQ(rings.AddPoint({}), i == 9);
}

}  // namespace
}  // namespace mirelane
