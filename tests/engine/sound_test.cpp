/*
 * Plays generated tones and checks the position in the clip as well as the mixed samples. Without
 * a sound device, Step moves playback on by the length of the frame; tests that call Mixer::Mix
 * instead move it on by the samples they ask for and can inspect them. The mixed blocks hold left
 * and right samples in turn, which the measuring helpers rely on. The device test uses SDL's disk
 * driver, so that a plain file can stand for a card that is missing, fails or works.
 */
#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "engine/base/errors.h"
#include "engine/sound/audio_source.h"
#include "tests/support/engine_test.h"
#include "tests/support/tone.h"

namespace engine {
namespace {

class SoundTest : public EngineTest {
protected:
    AudioSource& Play(float seconds, int rate = 24000) {
        auto& source = GameObject::New("source").AddComponent<AudioSource>();
        source.SetClip(new AudioClip("tone", Tone(rate, seconds)));
        source.Play();
        return source;
    }
    // Channel 0 is left and 1 is right; a step of 2 stays on one side of the interleaved pairs.
    static float Loudest(std::span<const float> pairs, std::size_t channel) {
        float loudest = 0;
        for (std::size_t i = channel; i < pairs.size(); i += 2)
            loudest = std::max(loudest, std::abs(pairs[i]));
        return loudest;
    }
};

TEST_F(SoundTest, TimeRunsOnWithoutACard) {
    AudioSource& source = Play(0.5f);
    EXPECT_FLOAT_EQ(source.Clip()->Length(), 0.5f);
    EXPECT_EQ(source.Position(), 0);
    Step(1, 0.25f);
    EXPECT_FLOAT_EQ(source.Position(), 0.25f);
    source.Pause();
    source.mute = true;
    // This frame is longer than the whole clip, so a pause that let time run would end the
    // playback here.
    Step(1, 1);
    EXPECT_FLOAT_EQ(source.Position(), 0.25f);
    // The source is still muted, and the position moves on all the same.
    source.Resume();
    Step(1, 0.125f);
    EXPECT_FLOAT_EQ(source.Position(), 0.375f);
    Step(1, 0.125f);
    // The frame reaches the end at 0.375 + 0.125 = 0.5, where a source that doesn't loop stops and
    // returns to 0.
    EXPECT_EQ(source.Position(), 0);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(SoundTest, LoopsGoOnAndANewClipStopsTheOld) {
    AudioSource& source = Play(0.5f);
    source.loop = true;
    Step(1, 0.25f);
    Step(1, 0.5f);
    // 0.25 + 0.5 = 0.75, which is 0.25 past the end of the half second clip.
    EXPECT_FLOAT_EQ(source.Position(), 0.25f);
    source.SetClip(new AudioClip("other", Tone(8000, 1)));
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    // The source has to notice that its clip was destroyed while playing, and stop instead of
    // reading on.
    DestroyNow(source.Clip().Get());
    Step();
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(SoundTest, MixesWithVolumeAndPan) {
    AudioSource& source = Play(1);
    source.volume = 0.5f;
    source.pan = -1;
    // A frame of length 0 doesn't move the position, so the 0.2 seconds expected below come from
    // mixing alone.
    Step(1, 0);
    std::vector<float> block(9600);
    Mixer::Mix(block);  // the first block glides to the new volume
    Mixer::Mix(block);
    // The tone peaks at 16000 of 32768, and half the volume leaves about 0.244. Panned fully to
    // the left, the right side must be exactly 0.
    EXPECT_NEAR(Loudest(block, 0), 0.5f * 16000 / 32768, 0.01f);
    EXPECT_EQ(Loudest(block, 1), 0);
    // Two blocks of 9600 floats are 9600 pairs, which take 0.2 seconds at 48000 pairs per second.
    EXPECT_NEAR(source.Position(), 0.2f, 1e-4f);
    // This block lasts a full second, but the clip has 0.8 seconds left, so the end falls inside
    // the block.
    block.resize(96000);
    Mixer::Mix(block);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_EQ(source.Position(), 0);
}

/// The largest step from one sample of a side to the next.
float Jump(std::span<const float> pairs) {
    float largest = 0;
    for (std::size_t i = 2; i < pairs.size(); ++i)
        largest = std::max(largest, std::abs(pairs[i] - pairs[i - 2]));
    return largest;
}

TEST_F(SoundTest, NothingClicksWhenItStopsOrPauses) {
    AudioSource& source = Play(10);
    std::vector<float> all, block(1024);
    const auto mix = [&] {
        Mixer::Mix(block);
        all.insert(all.end(), block.begin(), block.end());
    };
    for (int i = 0; i < 3; ++i) mix();
    // The steepest step of the undisturbed tone is the measure for everything after it.
    const float wave = Jump(all);
    source.Pause();
    // The first block may still hold the fade; block keeps only the second, which has to be
    // silent.
    mix(), mix();
    EXPECT_EQ(Loudest(block, 0), 0);
    source.Resume();
    mix(), mix();
    EXPECT_GT(Loudest(block, 0), 0.4f);
    source.Stop();
    // Stop resets the position at once, even though the mixer still has the fade to play.
    EXPECT_EQ(source.Position(), 0);
    mix(), mix();
    EXPECT_EQ(Loudest(block, 0), 0);
    // All blocks are compared as one run, so a jump at a block border counts too. Cutting the tone
    // off near its peak of over 0.4 would give a step many times larger than the wave's own.
    EXPECT_LT(Jump(all), wave * 1.1f);
}

TEST_F(SoundTest, LoopsHaveNoSeam) {
    AudioSource& source = Play(0.1f, Mixer::rate);  // 44 whole waves
    source.loop = true;
    Step(1, 0);
    std::vector<float> second(2 * Mixer::rate);
    Mixer::Mix(second);
    // The first 4800 floats are 0.05 seconds, half the clip, and so contain no seam. The full
    // second passes the seam several times and may not be noticeably steeper.
    EXPECT_LT(Jump(second), Jump(std::span(second).first(4800)) * 1.01f);
}

TEST_F(SoundTest, ACardThatComesLaterOrAnewIsHeard) {
    // One that is a file: it can be missing, and is lost when nothing can be written.
    const auto changeCard = [](const std::string& file) { setenv("SDL_DISKAUDIOFILE", file.c_str(), 1); };
    setenv("SDL_AUDIODRIVER", "disk", 1);
    changeCard("/nowhere/card");
    EXPECT_FALSE(Mixer::OpenDevice());
    Step(3, 4);
    // One message is expected although three long frames go by without a device, so the log isn't
    // filled while a card is missing.
    EXPECT_THAT(log, testing::ElementsAre(testing::HasSubstr("no sound")));
    // On Linux this file can be opened, but every write to it fails for lack of space, which makes
    // an opened card one that gets lost.
    changeCard("/dev/full");
    Step(1, 4);
    EXPECT_TRUE(Mixer::HasDevice());

    const std::string card = testing::TempDir() + "card";
    changeCard(card);
    // The card is written outside the test's own steps, so the loop sleeps between frames. It
    // gives up after 500 rounds of 10 milliseconds, about five seconds.
    for (int i = 0; i < 500 && (!std::filesystem::exists(card) || std::filesystem::is_empty(card)); ++i) {
        Step(1, 4);
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_GT(std::filesystem::file_size(card), 0u);
    Mixer::CloseDevice();
    EXPECT_EQ(log.size(), 1u);
}

TEST_F(SoundTest, WhatIsNoSoundIsAnError) {
    EXPECT_THROW(AudioClip("none", {}), FormatError);
    EXPECT_THROW(AudioClip("text", std::vector<std::uint8_t>(100, 'x')), FormatError);
}

}  // namespace
}  // namespace engine
