/*
 * Tests blinking eyes and a talking mouth by the frames they show. FramesOf moves the engine and
 * then the face on in equal time steps, and gathers a frame only when it changes, so an expected
 * list reads as the course of a movement. The voice tests add an audio system and load voices on
 * channel 5, whose levels the mouth follows.
 */
#include "engine/base/random.h"
#include "game/actors/face/face_blink.h"
#include "game/actors/face/lip_sync.h"
#include "tests/audio/audio_fixture.h"

namespace mirelane {
namespace {

class FaceTest : public AudioTest {
protected:
    template <class Face>
    std::vector<int> FramesOf(Face& face, int steps, float dt) {
        std::vector<int> frames;
        for (int i = 0; i < steps; ++i) {
            Step(1, dt);
            face.Step();
            if (face.changed) frames.push_back(face.frame);
        }
        return frames;
    }
};

TEST_F(FaceTest, BlinksNowAndThen) {
    auto& blink = GameObject::New("face").AddComponent<FaceBlink>();
    // Until lastFrame is set there is nothing to show, even in 2.5 seconds.
    EXPECT_TRUE(FramesOf(blink, 50, 0.05f).empty());
    blink.lastFrame = 3;
    EXPECT_EQ(FramesOf(blink, 6, 0.0501f), (std::vector{1, 2, 3, 2, 1, 0}));

    SeedRandom(1);
    int quick = 0;
    // Starts at 1 so that the first interval may be a short one. As two short ones never follow
    // each other, at most 100 of the 200 can be short.
    for (float before = 1, i = 0; i < 200; ++i) {
        const float interval = blink.NextInterval();
        EXPECT_TRUE(interval == 0.075f || (interval >= 0.6f && interval <= 7)) << interval;
        EXPECT_FALSE(interval == 0.075f && before == 0.075f);
        quick += interval == 0.075f;
        before = interval;
    }
    EXPECT_GT(quick, 10);
}

TEST_F(FaceTest, EyesObeyAtOnceOrStepByStep) {
    auto& blink = GameObject::New("face").AddComponent<FaceBlink>();
    blink.lastFrame = 2;
    blink.Close(true);
    // Closing at once jumps to frame 2 without showing 1, while Open below passes through 1.
    EXPECT_EQ(FramesOf(blink, 1, 0.01f), std::vector{2});
    blink.Open();
    EXPECT_EQ(FramesOf(blink, 20, 0.03f), (std::vector{1, 0}));

    // Told so in the middle of a blink, they close all the same with the next one.
    blink.StartAuto();
    while (blink.frame < 2) FramesOf(blink, 1, 0.05f);
    blink.Open();
    FramesOf(blink, 5, 0.05f);
    blink.StartAuto();
    // Ten seconds, longer than the longest interval of 7, so a blink has to come. It begins with 1
    // only if the eyes had opened fully before.
    const auto frames = FramesOf(blink, 200, 0.05f);
    ASSERT_FALSE(frames.empty());
    EXPECT_EQ(frames.front(), 1);
}

TEST_F(FaceTest, AMouthTalksOnTheWayItWasSent) {
    auto& mouth = GameObject::New("face").AddComponent<LipSync>();
    mouth.lastFrame = 3;
    mouth.Open();
    EXPECT_EQ(FramesOf(mouth, 2, 0.11f), (std::vector{1, 2}));
    mouth.Close();
    mouth.StartTalking();
    // Talking doesn't turn the closing mouth round: from 2 it goes on down to 0 and opens only
    // then.
    EXPECT_EQ(FramesOf(mouth, 3, 0.11f), (std::vector{1, 0, 1}));
}

class VoiceTest : public FaceTest {
protected:
    VoiceTest() {
        GameObject::New("audio").AddComponent<AudioSystem>();
        mouth.lastFrame = 2;
    }
    /// Speaks for two seconds, but the mouth has only these levels to follow.
    void Speak(std::int32_t levelRate, const Bytes& levels) {
        mouth.SetVoice(Load("hello", levelRate, levels));
    }
    /// A voice that waits to be begun.
    LipSync::Voice Load(const std::string& name, std::int32_t levelRate, const Bytes& levels) {
        const auto channel = PlayCue(5, name, Cue(name, 2, VoiceData(1, levelRate, levels)));
        // Keeps the voice from beginning by itself, so that a test can see whether the mouth began
        // it.
        channel->autoPlay = false;
        StepUntil([&] { return channel->IsLoaded(); });
        return channel->clipInfo;
    }
    // Made before the constructor's body runs, which already sets its lastFrame.
    LipSync& mouth = GameObject::New("face").AddComponent<LipSync>();
};

TEST_F(VoiceTest, TheMouthFollowsTheLevels) {
    Speak(30, {200, 200, 5, 5, 6});
    // 40 steps of 0.0501 make 2.004 seconds, just past the end of the two-second voice.
    const auto frames = FramesOf(mouth, 40, 0.0501f);
    EXPECT_TRUE(AudioSystem::GetChannel(5)->autoPlay);  // it was waited for
    // A level each half second: it moves for two, rests for two, opens once more and closes at the end.
    EXPECT_GE(std::ranges::count(frames, 2), 2);
    EXPECT_EQ(frames.back(), 0);
    const auto after = FramesOf(mouth, 40, 0.0501f);
    EXPECT_LE(std::ranges::count(after, 2), 3);
    EXPECT_EQ(mouth.frame, 0);
}

TEST_F(VoiceTest, TheMouthClosesWhenAnotherVoiceHasItsChannel) {
    Speak(30, {200, 200, 200, 200});
    // Only 0.25 of the 2 seconds of loud levels have passed when the other voice arrives. After
    // one more second the first would still move the mouth, so a closed one shows that it was
    // dropped.
    FramesOf(mouth, 5, 0.05f);
    Load("answer", 30, {200, 200, 200, 200});
    FramesOf(mouth, 10, 0.1f);
    EXPECT_EQ(mouth.frame, 0);
    EXPECT_FALSE(AudioSystem::GetChannel(5)->autoPlay);  // that is for its own speaker to say
}

TEST_F(VoiceTest, DamagedVoicesEndAtOnce) {
    for (const std::int32_t rate : {0, -7}) {
        Speak(rate, {200, 200, 200});
        // The levels are loud enough to open the mouth, so two seconds without a change show that
        // they weren't followed.
        EXPECT_TRUE(FramesOf(mouth, 20, 0.1f).empty()) << rate;
    }
}

}  // namespace
}  // namespace mirelane
