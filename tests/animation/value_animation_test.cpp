/*
 * Follows single values and positions along their animations, and saves and restores them in
 * mid-course. An animation is created, started with Play or PlayWith and then moved on by Update,
 * which returns the new value. The saving cases write to a byte stream, read the result back and
 * check that the reader has used up everything, since data behind it would otherwise be misread.
 * Damaged input may raise the engine's own Error but nothing else.
 */
#include <gtest/gtest.h>

#include "game/animation/spline_path.h"

namespace mirelane {
namespace {

constexpr int linear = 23;

TEST(ValueAnimation, WaitsRunsAndStaysAtItsEnd) {
    auto animation = ValueAnimation::Create(linear, EaseMode::InOut, 10, 20);
    EXPECT_EQ(animation.Update(1), 0);  // never played
    animation.Play(1, 0.5f);
    // The first two quarters are the delay, during which the start value is returned. After that
    // each quarter of a second adds 2.5.
    for (const float expected : {10.0f, 10.0f, 12.5f, 15.0f, 17.5f}) {
        EXPECT_FLOAT_EQ(animation.Update(0.25f), expected);
        EXPECT_TRUE(animation.IsPlaying());
    }
    EXPECT_EQ(animation.Update(0.25f), 20);
    EXPECT_FALSE(animation.IsPlaying());
    EXPECT_EQ(animation.Update(5), 20);
    EXPECT_EQ(animation.Play(0).Update(0.1f), 20);  // no time at all
}

TEST(ValueAnimation, Loops) {
    auto animation = ValueAnimation::Create(linear, EaseMode::InOut, 0, 1);
    animation.Play(1, 0, 1);
    // Two cycles fit into the 2.5 s, but only one loop is taken off and the rest of 0.5 is kept.
    // Another half second therefore ends the animation.
    EXPECT_FLOAT_EQ(animation.Update(2.5f), 0.5f);  // one cycle more, however many have passed
    EXPECT_FLOAT_EQ(animation.Update(0.5f), 1);
    EXPECT_FALSE(animation.IsPlaying());
    animation.Play(1, 0, -1);
    EXPECT_FLOAT_EQ(animation.Update(100.25f), 0.25f);
    EXPECT_TRUE(animation.IsPlaying());
}

// Writes an animation, reads it into back and returns the bytes used without the four of the size
// in front.
std::size_t SizeOf(std::optional<ValueAnimation> animation, std::optional<ValueAnimation>& back) {
    ByteStreamWriter writer(1000);
    SerialiseAnimation(writer, animation);
    ByteStreamReader reader(writer.Written());
    SerialiseAnimation(reader, back);
    EXPECT_EQ(reader.Remaining(), 0u);
    return writer.Position() - 4;
}

TEST(ValueAnimation, SavedForms) {
    std::optional<ValueAnimation> back;
    EXPECT_EQ(SizeOf(std::nullopt, back), 4u);
    EXPECT_FALSE(back);
    // Eight bytes hold no animation, so reading them gives an empty optional just as the four
    // bytes of nullopt do.
    EXPECT_EQ(SizeOf(ValueAnimation::Create(linear, EaseMode::In, 0, 1), back), 8u);  // has no id: not saved
    EXPECT_FALSE(back);

    auto track = ValueAnimation::CreateRegistered(5, 2, 1, 2, 3);
    track->PlayWith(EaseCurve::Create(TweenValueKind::Linear, CurveMode::Lerp, 0, 1, 0), 4, 1).Update(2);
    SizeOf(track, back);
    ASSERT_TRUE(back);
    EXPECT_EQ(back->value, track->value);
    EXPECT_EQ(back->curve.elapsed, 2);
    // Both are moved on by the same second. Equal results show that the elapsed time and the
    // easing were restored, not just the last value.
    EXPECT_EQ(back->Update(1), track->Update(1));

    EaseValue named = EaseValue::Create(0, 10, 3, EaseMode::Out, 0);
    // The id is what makes this easing fit to be saved. Halfway through the 2 s it gives 10 * (1 -
    // 0.5 * 0.5 * 0.5) = 8.75.
    named.id = 26;
    SizeOf(ValueAnimation::FromEaseValue(named).Play(2), back);
    ASSERT_TRUE(back);
    EXPECT_FLOAT_EQ(back->Update(1), 8.75f);
}

TEST(ValueAnimation, ATrackIsMadeOnlyForTheIdOfACurve) {
    // Offset adds the second number in proportion to the curve: 1 + 10 * 0.5 = 6.
    EXPECT_EQ(AnimTrack::Create(3, CurveMode::Offset, 1, 10, 0).Play(2).Update(1), 6);
    EXPECT_THROW(AnimTrack::Create(linear, CurveMode::Offset, 1, 10, 0), ArgumentError);
}

TEST(ValueAnimation, OnlySomeEasingsComeBackFromASave) {
    const std::tuple<IEasing, std::size_t, bool> cases[] = {
        {{}, 4, false},
        {EaseValue::Create(0, 1, 2, EaseMode::In, 0), 8, false},
        {BezierCurve::Create(0, 1, 2), 8, false},
        {EaseCurve::Create(TweenValueKind::Square, CurveMode::Lerp, 0, 8, 0), 36, true}};
    for (const auto& [easing, size, comesBack] : cases) {
        ByteStreamWriter writer(100);
        ValueAnimation::WriteEasing(writer, easing);
        ByteStreamReader reader(writer.Written());
        EXPECT_EQ(reader.Remaining(), size);
        // Square from 0 to 8 gives 8 * 0.25 = 2. The kinds that are not restored evaluate to 0,
        // but their bytes must still be consumed.
        EXPECT_EQ(Evaluate(ValueAnimation::ReadEasing(reader), 0.5f), comesBack ? 2 : 0) << size;
        EXPECT_EQ(reader.Remaining(), 0u);
    }
}

TEST(ValueAnimation, ADamagedFormRaisesAnErrorAndTakesNoMemory) {
    ValueAnimation path = *ValueAnimation::CreateSpline(36, {1, 2, 3}, 0);
    ByteStreamWriter writer(1000);
    path.SerialisePath(writer);
    for (std::size_t size = 0; size < writer.Position(); ++size) {
        Bytes bytes(writer.Written().begin(), writer.Written().end());
        // Spoils one byte per round, always in a fresh copy of the good form, so the rounds do not
        // add up.
        bytes[size] = 0x7F;
        ByteStreamReader changed(bytes);
        try {
            path.SerialisePath(changed);
            path.Update(0.1f);
        } catch (const Error&) {
        }
        // Ends just before the spoiled byte, so this is a correct form cut short. It is read
        // outside the try block, which means that a missing rest must not raise an error with this
        // kind of reader.
        ByteStreamReader cut({bytes.data(), size}, false);
        path.SerialisePath(cut);
    }
}

TEST(ValueAnimation, ASavedCurveOfNoKnownShapeIsRefused) {
    std::optional<ValueAnimation> track = ValueAnimation::CreateRegistered(5, 2, 1, 2, 3);
    std::get<EaseCurve>(track->ease).shape = TweenValueKind::SineQuarter;
    ByteStreamWriter writer(1000);
    SerialiseAnimation(writer, track);
    Bytes bytes(writer.Written().begin(), writer.Written().end());
    constexpr std::size_t shape = 7 * 4;  // behind the size, four flags, and the id, which stands there twice
    // Makes sure that the offset still points at the shape. If the layout changes, the test stops
    // here and does not overwrite some other field.
    ASSERT_EQ(LoadLE<std::int32_t>(&bytes[shape]), 7);
    StoreLE(&bytes[shape], std::int32_t{24});
    ByteStreamReader reader(bytes);
    EXPECT_THROW(SerialiseAnimation(reader, track), IndexError);
}

TEST(SplinePath, StraightAndSmooth) {
    const std::vector<Vector3> points{{0, 0, 0}, {1, 0, 0}, {11, 0, 0}};
    EXPECT_EQ(SplinePath(points, 0, 1).GetPointAt(0.5f), Vector3(1, 0, 0));
    // With 0 as the last argument distance counts, and half of 11 is 5.5. With 1, as above, each
    // stretch takes the same time, so the middle key is reached at 0.5.
    EXPECT_FLOAT_EQ(SplinePath(points, 0, 0).GetPointAt(0.5f).x, 5.5f);
    const SplinePath smooth({{0, 0, 0}, {1, 1, 0}, {2, 0, 0}}, 1, 0);
    EXPECT_NEAR(smooth.GetPointAt(0.5f).x, 1, 1e-4f);
    EXPECT_NEAR(smooth.GetPointAt(0.5f).y, 1, 1e-4f);
    // Two points are too few for the smooth mode, so the path falls back to the straight one.
    EXPECT_EQ(SplinePath({{1, 1, 1}, {3, 1, 1}}, 1, 0).GetMode(), 0);

    auto track = AnimTrackSet::Create(0, 0, points);
    track.Play(2);
    EXPECT_FLOAT_EQ(track.Update(1).x, 5.5f);
    EXPECT_EQ(track.Update(5), points.back());
    EXPECT_EQ(AnimTrackSet::Create(0, 0, {{1, 1, 1}, {2, 2, 2}}).Play(1).Update(1), Vector3());
}

TEST(SplinePath, ATrackEndsWhereItsEasingDoes) {
    auto track = AnimTrackSet::CreateFrom(0, 0, {2, 0, 0}, {{4, 0, 0}, {10, 0, 0}});
    // The easing stops at 0.5, so the track covers half of the way from 2 to 10 and ends at x = 6,
    // not at its last point. After one of two seconds it is at 2 + 8 * 0.25 = 4.
    track.PlayWith(EaseValue::Create(0, 0.5f, 0, EaseMode::In, 0), 2);
    EXPECT_EQ(track.End(), Vector3(6, 0, 0));
    EXPECT_EQ(track.Update(1), Vector3(4, 0, 0));
    EXPECT_EQ(track.Update(5), Vector3(6, 0, 0));
}

TEST(SplinePath, ASavedTrackGoesOn) {
    auto track = AnimTrackSet::Create(1, 0, {{0, 0, 0}, {1, 1, 0}, {2, 0, 0}}), none = AnimTrackSet();
    track.Play(2).Update(0.5f);
    const auto copy = [](AnimTrackSet& from, AnimTrackSet& to) {
        ByteStreamWriter writer(1000);
        writer.Value(from);
        ByteStreamReader reader(writer.Written());
        reader.Value(to);
        EXPECT_EQ(reader.Remaining(), 0u);
    };
    AnimTrackSet restored;
    copy(track, restored);
    EXPECT_EQ(restored.value, track.value);
    EXPECT_EQ(restored.Update(1), track.Update(1));
    // Restoring an empty track into one that is in use must clear it, which shows as mode -1.
    copy(none, restored);
    EXPECT_EQ(restored.GetMode(), -1);
}

}  // namespace
}  // namespace mirelane
