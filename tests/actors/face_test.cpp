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
    EXPECT_TRUE(FramesOf(blink, 50, 0.05f).empty());
    blink.lastFrame = 3;
    EXPECT_EQ(FramesOf(blink, 6, 0.0501f), (std::vector{1, 2, 3, 2, 1, 0}));

    SeedRandom(1);
    int quick = 0;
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
    EXPECT_EQ(FramesOf(blink, 1, 0.01f), std::vector{2});
    blink.Open();
    EXPECT_EQ(FramesOf(blink, 20, 0.03f), (std::vector{1, 0}));
}

class VoiceTest : public FaceTest {
protected:
    VoiceTest() {
        GameObject::New("audio").AddComponent<AudioSystem>();
        mouth.lastFrame = 2;
    }
    /// Speaks for two seconds, but the mouth has only these levels to follow.
    void Speak(std::int32_t levelRate, const Bytes& levels) {
        const Bytes data = VoiceData(1, levelRate, levels);
        const auto channel = AudioSystem::Play(5, "HELLO", Cue("hello", 2, data));
        channel->autoPlay = false;
        mouth.SetVoice(std::make_shared<AudioClipInfo>(AudioClipInfo::Parse(5, data, "hello")));
    }
    LipSync& mouth = GameObject::New("face").AddComponent<LipSync>();
};

TEST_F(VoiceTest, TheMouthFollowsTheLevels) {
    Speak(30, {200, 200, 5, 5, 6});
    const auto frames = FramesOf(mouth, 40, 0.0501f);
    EXPECT_TRUE(AudioSystem::GetChannel(5)->autoPlay);  // it was waited for
    // A level each half second: it moves for two, rests for two, opens once more and closes at the end.
    EXPECT_GE(std::ranges::count(frames, 2), 2);
    EXPECT_EQ(frames.back(), 0);
    const auto after = FramesOf(mouth, 40, 0.0501f);
    EXPECT_LE(std::ranges::count(after, 2), 3);
    EXPECT_EQ(mouth.frame, 0);
}

TEST_F(VoiceTest, DamagedVoicesEndAtOnce) {
    for (const std::int32_t rate : {0, -7}) {
        Speak(rate, {200, 200, 200});
        EXPECT_TRUE(FramesOf(mouth, 20, 0.1f).empty()) << rate;
    }
}

}  // namespace
}  // namespace mirelane
