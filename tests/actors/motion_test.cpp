/*
 * Tests the values that motion tracks give over time, first on a set of colour and opacity
 * channels and then on a player that moves a Transform. The tests start straight or recorded
 * motions, advance the time by hand and compare the result with numbers worked out from the
 * length. The player's kinds 0 to 2 are the position, 3 to 5 the angles and 6 to 8 the scale. The
 * last tests write a player to bytes and read it back.
 */
#include "game/actors/motion/motion_track_player.h"
#include "game/actors/motion/motion_track_set.h"
#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

ValueAnimation Straight(float from, float to, float seconds) {
    return ValueAnimation::Create(EaseValue::firstId, EaseMode::In, from, to).Play(seconds);
}

TEST(MotionTrackSetTest, GoesThroughRecordedValues) {
    MotionTrackSet set;
    set.colour.g = 0;
    // With true, the present value goes in ahead of the key, so the way is 0, 1, 0.5. Its two
    // stretches share the two seconds: 1 after one second, and 1 - 0.5 / 2 = 0.75 half a second
    // later.
    set.RecordKey(1, 1, true);
    set.RecordKey(1, 0.5f, false);
    set.StartAll(ValuePath::pathId, ValueCurve(2, 0));
    set.Update(1);
    EXPECT_FLOAT_EQ(set.colour.g, 1);
    set.Update(0.5f);
    EXPECT_FLOAT_EQ(set.colour.g, 0.75f);
    set.Update(0.5f);
    EXPECT_FLOAT_EQ(set.colour.g, 0.5f);
    EXPECT_FALSE(set.IsPlaying(1));

    set.RecordKey(3, 0.25f, false);  // a single one is where it goes
    set.StartAll(ValuePath::pathId, ValueCurve(2, 0));
    // Half the time is enough to see the key's full value, since no other value comes before it.
    set.Update(1);
    EXPECT_FLOAT_EQ(set.colour.a, 0.25f);
}

TEST(MotionTrackSetTest, StopsAndPausesSingleChannels) {
    MotionTrackSet set;
    set.Apply(0, Straight(0, 1, 1));
    set.Apply(4, Straight(0, 1, 1));
    set.SetPaused(4, true);
    set.Update(0.5f);
    EXPECT_FLOAT_EQ(set.colour.r, 0.5f);
    EXPECT_FLOAT_EQ(set.opacity, 0);
    set.Clear(0);
    // A cleared channel no longer writes, so this value has to survive the next update.
    set.colour.r = 0.9f;
    set.SetPaused(4, false);
    set.Update(1);
    EXPECT_FLOAT_EQ(set.colour.r, 0.9f);
    // The pause cost no time: the full second from 0 to 1 runs after it.
    EXPECT_FLOAT_EQ(set.opacity, 1);
    // The set stays active through the update that writes the last values, and only the next one
    // ends it.
    EXPECT_TRUE(set.IsActive());
    set.Update(1);
    EXPECT_FALSE(set.IsActive());
    EXPECT_FALSE(set.IsPlaying(5));
}

class MotionTrackPlayerTest : public EngineTest {
protected:
    MotionTrackPlayer& player = GameObject::New("actor").AddComponent<MotionTrackPlayer>();
    // Declared after the player, because it is initialised from it.
    Transform& transform = *player.transform;
};

TEST_F(MotionTrackPlayerTest, FollowsRecordedWaysAtTheirOwnPace) {
    transform.SetLocalPosition({2, 0, 0});
    for (int kind = 0; kind < 9; ++kind) player.RecordKey(kind, kind == 0 ? 6 : 4, true);
    player.RecordKey(8, 1, false);  // not for x and y of the scale, which therefore stays
    player.Sample(1, 0, ValueCurve(2, 0));
    player.Step(1);
    // Half way after one of two seconds: x is 2 + (6 - 2) / 2 = 4, while y and z are 4 / 2 = 2.
    EXPECT_TRUE(Same(transform.LocalPosition(), {4, 2, 2}));
    EXPECT_TRUE(Same(transform.LocalAngles(), {2, 2, 2}));
    EXPECT_EQ(transform.LocalScale(), Vector3(1, 1, 1));
    player.Step(1);
    EXPECT_TRUE(Same(transform.LocalPosition(), {6, 4, 4}));
    EXPECT_FALSE(player.IsPlaying(0));
}

TEST_F(MotionTrackPlayerTest, TurnsPastTheUprightWithoutFlicker) {
    // Ten degrees a second. Past 90, the same rotation can also be written with other angles, so a
    // value read back from the transform could jump; the track must go on to 100, and y must stay
    // 0.
    player.Play(3, Straight(0, 180, 18));
    for (int second = 1; second < 18; ++second) {
        player.Step(1);
        EXPECT_NEAR(player.ValueOf(3), 10.0f * static_cast<float>(second), 0.01f);
        EXPECT_FLOAT_EQ(player.ValueOf(4), 0);
        const Vector3 up = transform.LocalRotation() * Vector3(0, 1, 0);
        // Checks the rotation itself: after 12 seconds it is 120 degrees, and up.y is -0.5.
        EXPECT_NEAR(up.y, std::cos(10.0f * static_cast<float>(second) * radiansPerDegree), 0.001f);
    }
    transform.SetLocalAngles({0, 30, 0});
    // A change made directly on the transform shows as well, although the track still has a second
    // to go.
    EXPECT_NEAR(player.ValueOf(4), 30, 0.01f);
}

TEST_F(MotionTrackPlayerTest, AnglesAtRestReadAsTheyDoAfterALoad) {
    player.SetValue(5, -10);
    EXPECT_NEAR(player.ValueOf(5), 350, 0.01f);
    player.Play(5, Straight(0, -40, 2));
    player.Step(1);
    // A playing angle keeps its sign, half way to -40. At rest it reads from 0 up to 360, so the
    // end below is 360 - 40 = 320.
    EXPECT_EQ(player.ValueOf(5), -20);
    player.Step(1);
    EXPECT_NEAR(player.ValueOf(5), 320, 0.01f);
}

TEST_F(MotionTrackPlayerTest, ARecordedMotionThatTakesNoTimeArrives) {
    for (const int kind : {0, 1, 2}) player.RecordKey(kind, 10, true);
    // The fourth argument is the length, here 0 seconds, so the first step has to reach the end.
    player.Sample(0, 0, IEasing(), 0, 0);
    player.Step(0.1f);
    EXPECT_EQ(transform.LocalPosition(), Vector3(10, 10, 10));
}

TEST_F(MotionTrackPlayerTest, ARecordedMotionArrivesThoughItWasSavedBeforeItsFirstStep) {
    for (const float seconds : {0.0f, 2.0f}) {
        transform.SetLocalPosition({});
        for (const int kind : {0, 1, 2}) player.RecordKey(kind, 10, true);
        player.Sample(0, 0, IEasing(), seconds, 0);
        ByteStreamWriter writer(1000);
        writer.Value(player);
        ByteStreamReader(writer.Written()).Value(player);
        player.Step(0.1f);
        // Holds for the length of 2 seconds too: after reading back, one step of 0.1 goes all the
        // way to 10.
        EXPECT_EQ(transform.LocalPosition(), Vector3(10, 10, 10)) << seconds;
    }
}

TEST_F(MotionTrackPlayerTest, WhatIsStoppedStaysWhereOthersPutIt) {
    player.Play(0, Straight(0, 10, 1));
    player.Play(1, Straight(0, 10, 1));
    player.Step(0.5f);
    player.Stop(0);
    player.SetValue(0, 3);
    player.Step(0.1f);
    EXPECT_FLOAT_EQ(transform.LocalPosition().x, 3);
    // The other track goes on undisturbed: 0.6 of the way to 10.
    EXPECT_FLOAT_EQ(transform.LocalPosition().y, 6);
}

TEST_F(MotionTrackPlayerTest, ReadsBackItsTracksButNoEndlessKeys) {
    player.Play(5, *ValueAnimation::CreateRegistered(3, 0, 0, 90, 0));
    player.RecordKey(0, 7, true);
    ByteStreamWriter writer(4096);
    writer.Value(player);
    Bytes saved(writer.Written().begin(), writer.Written().end());

    auto& other = GameObject::New("other").AddComponent<MotionTrackPlayer>();
    ByteStreamReader reader(saved);
    reader.Value(other);
    // Reading has to take exactly the bytes that writing made.
    EXPECT_EQ(reader.Remaining(), 0u);
    EXPECT_TRUE(other.IsPlaying(5));
    EXPECT_FALSE(other.IsPlaying(4));

    // Behind the flags of the player and of three tracks that aren't there come the first keys: two of them.
    constexpr std::size_t firstCount = 4 + 4 + 4 + 3 * 4;
    // Makes sure that offset 24 really holds the key count before it is overwritten; if the layout
    // changes, the test stops here instead of damaging another field. The count is 2 because the
    // start value was recorded along with 7.
    ASSERT_EQ(LoadLE<std::int32_t>(&saved[firstCount]), 2);
    // Claims far more keys than there are bytes left, which reading must refuse with an Error.
    StoreLE(&saved[firstCount], std::int32_t{0x7fffffff});
    ByteStreamReader damaged(saved);
    EXPECT_THROW(damaged.Value(other), Error);
}

}  // namespace
}  // namespace mirelane
