/*
 * Drives tweens and sequences with frames of chosen length and checks the values they write and
 * the order of their calls. Fade makes a linear tween on the fixture's own value, so that an
 * expected number is start plus distance times elapsed share; Note makes a callback that records
 * its name. Step then lets time pass, its second argument being the seconds of a frame. Notes
 * hands out what was recorded and empties the list, so each check sees the calls since the one
 * before.
 */
#include "engine/motion/transform_tweens.h"
#include "tests/support/engine_test.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::FloatEq;
using testing::IsEmpty;

class TweenTest : public EngineTest {
protected:
    ValueTween<float> Fade(float end, float seconds) {
        // Both functions work on the fixture through this, so the tween must not run on after the
        // test.
        auto tween = Tweens::Float([this] { return value; }, [this](float v) { value = v; }, end, seconds);
        tween.SetEase(Ease::Linear);
        return tween;
    }
    std::function<void()> Note(std::string what) {
        return [this, what] { notes.push_back(what); };
    }
    std::vector<std::string> Notes() { return std::exchange(notes, {}); }

    float value = 0;
    std::vector<std::string> notes;
    RectTransform& rect =
        static_cast<RectTransform&>(GameObject::New("r", nullptr, GameObject::Kind::Rect).GetTransform());
};

TEST_F(TweenTest, ReadsItsStartWhenTheDelayIsOver) {
    Fade(10, 1).SetDelay(0.5f).OnStart(Note("start")).OnUpdate(Note("update")).OnComplete(Note("complete"));
    Step(1, 0.25f);
    EXPECT_THAT(Notes(), IsEmpty());
    // Changed during the delay to show when the start is read. Of the next 0.75 s the delay takes
    // 0.25, so the tween is half done: 6 + (10 - 6) / 2 = 8. A start read at the call would give
    // 5.
    value = 6;
    Step(1, 0.75f);
    EXPECT_FLOAT_EQ(value, 8);
    EXPECT_THAT(Notes(), ElementsAre("start", "update"));
    Step(1, 5);
    EXPECT_FLOAT_EQ(value, 10);
    EXPECT_THAT(Notes(), ElementsAre("update", "complete"));
}

TEST_F(TweenTest, FromValues) {
    value = 3;
    // From writes its value at once, even before a delay; with false it waits.
    Fade(10, 1).From(5).SetDelay(1);
    EXPECT_EQ(value, 5);
    value = 3;
    Fade(10, 1).From(5, false).SetDelay(1);
    EXPECT_EQ(value, 3);
    // Without this the two tweens above would go on writing to the value in the steps below.
    Tweens::Clear();

    // Both ends are offsets from the value at the call.
    rect.SetAnchoredPosition({0, -16});
    // From -16 + 0 to -16 + 16 = 0.
    Tweens::AnchoredPosition(rect, {0, 16}, 1).FromOffset({0, 0});
    EXPECT_EQ(rect.AnchoredPosition().y, -16);
    Step(1, 1);
    EXPECT_EQ(rect.AnchoredPosition().y, 0);

    value = 4;
    // Without a value the ends change places: it jumps to 10 and runs back to the 4 it found.
    Fade(10, 1).From();
    EXPECT_EQ(value, 10);
    Step(1, 1);
    EXPECT_EQ(value, 4);
}

TEST_F(TweenTest, Loops) {
    Fade(1, 1).SetLoops(-1, Loop::ThereAndBack).SetDelay(1);
    Step(1, 1.25f);
    EXPECT_FLOAT_EQ(value, 0.25f);
    // 1.25 s after the delay it is a quarter into the way back: 1 - 0.25. The delay is not
    // repeated between loops.
    Step(1, 1);
    EXPECT_FLOAT_EQ(value, 0.75f);
    Tweens::Clear();
    Tween twice = Fade(2, 1).From(0).SetLoops(2);
    Step(1, 1.5f);
    EXPECT_FLOAT_EQ(value, 1);
    // Progress counts over both loops: 1.5 of 2 seconds.
    EXPECT_FLOAT_EQ(twice.Progress(), 0.75f);
    Step(1, 0.5f);
    EXPECT_FLOAT_EQ(value, 2);
    EXPECT_FALSE(twice.IsActive());
}

TEST_F(TweenTest, TheNewestWins) {
    Fade(1, 1);
    // Both write the same value in the same frame, and what the later one writes has to stand.
    Fade(-1, 1);
    Step(1, 1);
    EXPECT_EQ(value, -1);
}

TEST_F(TweenTest, Killing) {
    Tween inDelay = Fade(7, 1).SetDelay(3).OnComplete(Note("complete"));
    // Killing with true first goes to the end and reports completion, even during the delay.
    inDelay.Kill(true);
    EXPECT_EQ(value, 7);
    EXPECT_THAT(Notes(), ElementsAre("complete"));
    Fade(9, 1).OnComplete(Note("never")).Kill();
    // An endless tween has no end to go to, so here true changes nothing: no value is written and
    // no call made.
    Fade(9, 1).SetLoops(-1).OnComplete(Note("never")).Kill(true);
    Step(1, 2);
    EXPECT_EQ(value, 7);

    Tweens::AnchoredX(rect, 50, 1).OnComplete(Note("moved"));
    Tweens::KillOn(rect.gameObject, true);
    EXPECT_THAT(Notes(), IsEmpty());  // it was made on the transform, not on the object
    Tweens::KillOn(&rect, true);
    EXPECT_EQ(rect.AnchoredPosition().x, 50);
    EXPECT_THAT(Notes(), ElementsAre("moved"));
}

TEST_F(TweenTest, DiesWithItsObjectAndRunsOnWhileItIsOff) {
    GameObject& other = GameObject::New("other");
    Fade(10, 1).LinkTo(&other).OnComplete(Note("never"));
    other.SetActive(false);
    Step(1, 0.5f);
    EXPECT_FLOAT_EQ(value, 5);
    // Not linked by hand: a tween on a transform ends with its object too.
    Tweens::Position(other.GetTransform(), {1, 1, 1}, 1).OnComplete(Note("never"));
    Destroy(&other);
    // A frame without time lets the destruction take effect first. The two seconds after it would
    // otherwise bring the value to 10.
    Step(1, 0);
    Step(2, 1);
    EXPECT_FLOAT_EQ(value, 5);
    EXPECT_THAT(Notes(), IsEmpty());
    EXPECT_EQ(Tweens::Count(), 0);
}

TEST_F(TweenTest, RotationTakesTheShortWay) {
    rect.SetLocalAngles({0, 0, 350});
    // Ten degrees are left between the two angles, so half the time gives 355.
    Tweens::Rotation(rect, {0, 0, 360}, 1).SetEase(Ease::Linear);
    Step(1, 0.5f);
    EXPECT_NEAR(rect.LocalAngles().z, 355, 0.01f);
}

TEST_F(TweenTest, APunchEndsExactlyWhereItBegan) {
    rect.SetLocalScale({1.1f, 0.7f, 1});
    Tweens::PunchScale(rect, {0.2f, 0.2f, 0}, 1, 4, 0.5f);
    Step(1, 0.125f);
    EXPECT_GT(rect.LocalScale().x, 1.2f);
    Step(1, 0.25f);
    EXPECT_LT(rect.LocalScale().x, 1.1f);
    Step(1, 1);
    // Compared exactly: the last frame has to restore the start itself, not something a rounding
    // error away from it.
    EXPECT_EQ(rect.LocalScale(), Vector3(1.1f, 0.7f, 1));
}

TEST_F(TweenTest, ASequenceRunsItsItemsInOrder) {
    Sequence sequence;
    sequence.Append(Fade(1, 1))
        .AppendInterval(1)
        .Join(Tweens::AnchoredX(rect, 100, 1).SetEase(Ease::Linear))  // begins with the interval
        .AppendCallback(Note("two"))
        .Append(Fade(0, 1).SetDelay(1));  // its delay is the sequence's time
    // The times are: fade 0 to 1, interval and move 1 to 2, the call at 2, delay 2 to 3, second
    // fade 3 to 4. At 1.5 the move is halfway, at 3.5 the second fade.
    Step(1, 1.5f);
    EXPECT_EQ(value, 1);
    EXPECT_FLOAT_EQ(rect.AnchoredPosition().x, 50);
    EXPECT_THAT(Notes(), IsEmpty());
    Step(1, 0.5f);
    EXPECT_THAT(Notes(), ElementsAre("two"));
    Step(1, 1.5f);
    EXPECT_FLOAT_EQ(value, 0.5f);
    Step(1, 0.5f);
    EXPECT_FALSE(sequence.IsActive());
}

TEST_F(TweenTest, OneLongFrameRunsEveryCallOnce) {
    Sequence inner;
    inner.AppendCallback(Note("b")).AppendInterval(0).AppendCallback(Note("c"));
    Sequence outer;
    outer.AppendCallback(Note("a")).AppendInterval(1).Append(inner).AppendInterval(1).AppendCallback(
        Note("d"));
    outer.SetLoops(2).OnComplete(Note("end"));
    // One frame far longer than both rounds of 2 seconds. No call may be skipped, doubled or
    // moved, not even those around the interval of 0.
    Step(1, 100);
    EXPECT_THAT(Notes(), ElementsAre("a", "b", "c", "d", "a", "b", "c", "d", "end"));

    // The handle is gone after this line but the sequence is not. Even an empty one completes in
    // the next frame, never inside of OnComplete.
    Sequence().OnComplete(Note("empty"));
    EXPECT_THAT(Notes(), IsEmpty());
    Step();
    EXPECT_THAT(Notes(), ElementsAre("empty"));
}

TEST_F(TweenTest, AKeptSequenceStartsAgainWithItsDelay) {
    Sequence sequence;
    sequence.Append(Fade(1, 1)).AppendCallback(Note("done"));
    // Keep lets the sequence outlast its completion, which Restart below needs.
    sequence.SetDelay(1).Keep().Pause();
    Step(1, 5);
    EXPECT_THAT(Notes(), IsEmpty());
    sequence.Play();
    Step(1, 2);
    EXPECT_THAT(Notes(), ElementsAre("done"));
    sequence.Restart();
    // Restart puts the value back at once, then the delay runs again: after 1.5 s the fade is at
    // 0.5.
    EXPECT_EQ(value, 0);
    Step(1, 1.5f);
    EXPECT_FLOAT_EQ(value, 0.5f);
    Step(1, 1);
    EXPECT_THAT(Notes(), ElementsAre("done"));
}

TEST_F(TweenTest, MayBeKilledFromItsOwnCalls) {
    Sequence sequence;
    // The sequence is killed while it is running its own items; neither the next item nor the
    // completion may follow.
    sequence.AppendCallback([&] { sequence.Kill(); }).AppendCallback(Note("never"));
    sequence.OnComplete(Note("never"));
    Step(3);
    EXPECT_THAT(Notes(), IsEmpty());
}

TEST(Ease, EndsAndMiddle) {
    // Goes by the numbers of the enumeration, leaving out 17 to 25, so a change to its order has
    // to be followed here.
    for (int number = 1; number <= 28; ++number) {
        if (number > 16 && number < 26) continue;
        const auto ease = static_cast<Ease>(number);
        EXPECT_NEAR(Eased(ease, 0), 0, 1e-6f) << number;
        EXPECT_NEAR(Eased(ease, 1), 1, 1e-6f) << number;
    }
    EXPECT_FLOAT_EQ(Eased(Ease::InQuad, 0.5f), 0.25f);
    EXPECT_FLOAT_EQ(Eased(Ease::OutCubic, 0.5f), 0.875f);
    // In the first half this is 16 * t^5: 16 / 1024 = 0.015625.
    EXPECT_FLOAT_EQ(Eased(Ease::InOutQuint, 0.25f), 0.015625f);
    EXPECT_LT(Eased(Ease::InBack, 0.3f), 0);
    EXPECT_GT(Eased(Ease::OutBack, 0.7f), 1);
}

}  // namespace
}  // namespace engine
