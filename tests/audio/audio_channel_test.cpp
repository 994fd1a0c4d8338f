/*
 * Plays cues on numbered channels and reads the audio source behind a channel to learn what would
 * be heard. A test asks AudioSystem for a cue, moves time on with Step(frames, seconds) and then
 * looks at the source, the channel object or the logged errors. Loading, fading and ending happen
 * while frames pass, so a check belongs to the step just before it, and moving one changes what is
 * tested. Step(1, 0) gives the channels a turn without moving the clip on.
 */
#include "tests/audio/audio_fixture.h"

namespace mirelane {
namespace {

class AudioChannelTest : public AudioTest {
protected:
    AudioChannelTest() {
        GameObject::New("sound").AddComponent<AudioSystem>();
        Step();
    }
};

TEST_F(AudioChannelTest, PlaysToTheEndAndGivesEverythingBack) {
    const Ref<Bundle> bundle = new Bundle("cue", CueFiles("bell", 0.5f));
    // The channel's side owns the bundle from here on; `bundle` merely observes it, so it turns
    // false once the bundle is destroyed.
    const auto channel = PlayCue(7, "BELL", Owned<Bundle>(bundle.Get()));
    Step(1, 0);
    EXPECT_TRUE(SourceOf(7).IsPlaying());
    Step(1, 0.4f);
    EXPECT_FLOAT_EQ(SourceOf(7).Position(), 0.4f);
    // 0.4 s and 0.2 s make 0.6 s, past the end of the 0.5 s clip.
    Step(1, 0.2f);
    EXPECT_FALSE(AudioSystem::GetChannel(7));
    EXPECT_FALSE(bundle);
    // Seven new channels, 10 to 16, get other objects and the eighth, number 8, gets the one that
    // was freed. An object just given back is therefore not the next to be handed out.
    for (int number = 10; number < 17; ++number) EXPECT_NE(AudioSystem::GetChannel(number, true), channel);
    EXPECT_EQ(PlayCue(8, "BELL", Cue("bell")), channel);  // the object serves again, in its turn
}

TEST_F(AudioChannelTest, AClipThatEndsWithinOneFrameIsOverToo) {
    PlayCue(0, "TICK", Cue("tick", 0.1f));
    Step();
    // The frame lasts 0.5 s and the clip 0.1 s, so no frame finds it part way through. The end has
    // to be noticed all the same.
    Step(1, 0.5f);
    EXPECT_FALSE(AudioSystem::GetChannel(0));
}

TEST_F(AudioChannelTest, WaitsForItsDelayAndItsWord) {
    const auto channel = PlayCue(0, "HELLO", Cue("hello"));
    // The delay holds back the load itself: after 0.4 s nothing is loaded, after 1.2 s it is. With
    // autoPlay off the loaded sound then stays silent until the flag is set.
    channel->delay = 0.5f;
    channel->autoPlay = false;
    Step(1, 0.4f);
    EXPECT_FALSE(channel->IsLoaded());
    Step(2, 0.4f);
    EXPECT_TRUE(channel->IsLoaded());
    EXPECT_FALSE(SourceOf(0).IsPlaying());
    channel->autoPlay = true;
    Step();
    EXPECT_TRUE(SourceOf(0).IsPlaying());
}

TEST_F(AudioChannelTest, LoudnessIsTheProductOfAllFades) {
    const auto channel = PlayCue(0, "HUM", Cue("hum"));
    channel->loop = true;
    // Each value is limited before the product is formed: 1.5 counts as 1, and 1 * 0.5 gives 0.5,
    // where the raw values would give 0.75. The pan of -3 becomes -1 likewise.
    channel->volume.Set(1.5f, 0);
    channel->gain.Set(0.5f, 0);
    channel->pan.Set(-3, 0);
    Step(1, 0);
    EXPECT_FLOAT_EQ(SourceOf(0).volume, 0.5f);
    EXPECT_EQ(SourceOf(0).pan, -1);
    // Falls from 1 to 0 within a second, so it stands at 0.75 after 0.25 s. The next fade climbs
    // from there to 1, and half of the way is 0.875; the gain of 0.5 still applies to both.
    channel->volume.Set(0, 1);
    Step(1, 0.25f);
    channel->volume.Set(1, 1);  // from where it is
    EXPECT_FLOAT_EQ(SourceOf(0).volume, 0.75f * 0.5f);
    Step(1, 0.5f);
    EXPECT_FLOAT_EQ(SourceOf(0).volume, 0.875f * 0.5f);
}

TEST_F(AudioChannelTest, FadesOutOnceAndPausesWithoutAnEnd) {
    const auto channel = PlayCue(0, "HUM", Cue("hum"));
    Step(1, 0);
    channel->paused = true;
    Step(1, 0);
    // Three seconds go by for a clip of one second. The paused channel must not take this for the
    // end and free itself.
    Step(3, 1);
    EXPECT_EQ(SourceOf(0).Position(), 0);
    channel->paused = false;
    // Looping keeps the one-second clip from ending by itself, so that the fade alone decides when
    // the sound is gone.
    channel->loop = true;
    AudioSystem::StopChannel(0, 1);
    Step(1, 0.5f);
    EXPECT_FLOAT_EQ(SourceOf(0).volume, 0.5f);
    AudioSystem::StopAll(1);  // does not begin again
    // The first stop is 0.9 s old here and 1.1 s old after the next step, when its one-second fade
    // is over. Had the second stop begun a new fade, the sound would last until 1.5 s.
    Step(1, 0.4f);
    EXPECT_TRUE(channel->HasSound());
    Step(1, 0.2f);
    EXPECT_FALSE(channel->HasSound());
}

TEST_F(AudioChannelTest, AFadeBelowZeroEndsItWithItsNextStepButCutsNoFadeShort) {
    const auto sudden = PlayCue(0, "HUM", Cue("hum")), fading = PlayCue(1, "HUM", Cue("hum"));
    Step(1, 0);
    fading->Stop(1);
    // A negative time ends a sound without a fade, though not before the channel's next step.
    // Channel 1 is already fading out and keeps its own second, so it stands at 0.5 halfway
    // through.
    AudioSystem::StopAll(-1);
    EXPECT_TRUE(sudden->HasSound());
    Step(1, 0.5f);
    EXPECT_FALSE(sudden->HasSound());
    EXPECT_FLOAT_EQ(SourceOf(1).volume, 0.5f);
}

TEST_F(AudioChannelTest, WithoutANewBundleItPlaysOn) {
    const auto channel = PlayCue(0, "HUM", Cue("hum"));
    Step(1, 0);
    // None of these four brings a bundle: a missing file, bytes of another kind, an empty owner
    // and a null resource. The channel keeps its old cue and name, and two of the attempts are
    // logged.
    channel->LoadFromStreaming("BELL", "missing.bundle");
    channel->LoadFromBytes("BELL", ToBytes("not a bundle"));
    channel->LoadFromBundle("BELL", {});
    channel->LoadFromResource("BELL", nullptr);
    Step(1, 0);
    EXPECT_EQ(channel->cueName, "HUM");
    EXPECT_TRUE(SourceOf(0).IsPlaying());
    EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(AudioChannelTest, TheSameCueInCapitalsPlaysOnAnyOtherReplacesIt) {
    PlayCue(0, "HUM", Cue("hum"));
    Step(1, 0);
    Step(1, 0.5f);
    // Names are compared without regard to case. The position stays at 0.5 s, which shows that the
    // clip was not started again.
    PlayCue(0, "hum", Cue("hum"));
    Step(1, 0);
    EXPECT_EQ(SourceOf(0).Position(), 0.5f);

    // The load that is overtaken leaves nothing behind.
    Files::Write(Path("slow.bundle"), WriteZip(CueFiles("slow", 1)));
    AudioSystem::GetChannel(0, true)->Play("SLOW", CueBundle(BundleRequest::File(Path("slow.bundle"))));
    // A different cue silences the old one at once, before its own load has been given a frame.
    EXPECT_FALSE(SourceOf(0).IsPlaying());
    PlayCue(0, "BELL", Cue("bell"));
    // Gives the overtaken load real time to finish, so that its result arrives during the steps
    // that follow. It must not replace the bell.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    Step(3, 0);
    EXPECT_EQ(SourceOf(0).Clip()->name, "bell");
}

TEST_F(AudioChannelTest, WhatIsStillLoadedWhenTheSystemGoesIsForgotten) {
    Files::Write(Path("slow.bundle"), WriteZip(CueFiles("slow", 1)));
    AudioSystem::GetChannel(0, true)->Play("SLOW", CueBundle(BundleRequest::File(Path("slow.bundle"))));
    Step(1, 0);
    // Removes the system while the load may still be running; a result that comes later finds no
    // channel to go to.
    DestroyNow(AudioSystem::Instance()->gameObject);
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    Step(3, 0);
    EXPECT_FALSE(AudioSystem::GetChannel(0));
}

TEST_F(AudioChannelTest, ChannelsAreToldByTheirNumbers) {
    const Bytes file = WriteZip(CueFiles("hum", 1));
    // The two flags leave autoPlay off and switch loop on, so the sound loads and then waits for
    // its word.
    const auto channel = AudioSystem::PlayFromBytes(3, SoundKind::Voice, "HUM", file, false, true, 0.5f);
    StepUntil([] { return AudioSystem::IsChannelWaiting(3); });
    EXPECT_EQ(channel->kindLabel, "voice");
    EXPECT_TRUE(AudioSystem::GetChannelLoop(3));
    channel->autoPlay = true;
    AudioSystem::SetChannelGain(3, 0.5f, 0);
    AudioSystem::MuteAll(true);
    Step(1, 0);
    // The starting volume of 0.5 times the gain of 0.5 is 0.25. Muting is kept apart from the
    // volume and doesn't change it.
    EXPECT_FLOAT_EQ(SourceOf(3).volume, 0.25f);
    EXPECT_TRUE(SourceOf(3).mute);
    EXPECT_TRUE(AudioSystem::CheckChannelCue(3, "hum"));
    EXPECT_FALSE(AudioSystem::CheckChannelCue(3, "bell"));
    EXPECT_FALSE(AudioSystem::IsChannelActive(3));
    EXPECT_FALSE(AudioSystem::PlayFromBytes(4, static_cast<SoundKind>(3), "HUM", file));
    EXPECT_EQ(AudioSystem::GetChannelVolume(9), 0);
}

TEST_F(AudioChannelTest, MuteAllReachesThoseThatComeLater) {
    PlayCue(0, "HUM", Cue("hum"));
    AudioSystem::SetMuteAll(true);
    // The general mute is remembered, so it reaches this channel although it begins later. The
    // channel's own flag is separate and outlasts the general one.
    PlayCue(1, "HUM", Cue("hum"))->muted = true;
    Step(1, 0);
    EXPECT_TRUE(SourceOf(0).mute && SourceOf(1).mute);
    AudioSystem::SetMuteAll(false);
    Step(1, 0);
    EXPECT_FALSE(SourceOf(0).mute);
    EXPECT_TRUE(SourceOf(1).mute);
}

TEST_F(AudioChannelTest, VoicesBringWhatTheirMouthsFollow) {
    PlayCue(12, "HELLO", Cue("hello", 1, VoiceData(40, 2, {0, 9, 5})));
    Step(1, 0);
    const auto info = AudioSystem::GetChannel(12)->clipInfo;
    ASSERT_TRUE(info);
    // The id is the number of the channel; the other values come from the bytes beside the clip.
    EXPECT_EQ(info->id, 12);
    EXPECT_EQ(info->speakerKey, 40);
    EXPECT_EQ(info->levelRate, 2);
    EXPECT_EQ(info->levels, (Bytes{0, 9, 5}));
}

TEST_F(AudioChannelTest, WhatCannotBeHadIsLoggedOnceAndFreesTheChannel) {
    PlayCue(0, "BELL", Cue("other"));
    // One byte short of the 32-byte header. The three channels fail in three ways: no such clip,
    // bad voice data and no such file.
    PlayCue(1, "HELLO", Cue("hello", 1, Bytes(31)));
    AudioSystem::PlayFromStreaming(2, SoundKind::Voice, "missing");
    StepUntil([] { return !AudioSystem::GetChannel(2); });
    // More frames would bring further errors if a failed channel tried again.
    Step(3);
    EXPECT_FALSE(AudioSystem::GetChannel(0) || AudioSystem::GetChannel(1));
    const auto errors = TakeErrors();
    EXPECT_EQ(errors.size(), 3u);
    EXPECT_THAT(errors, testing::Contains(testing::HasSubstr("BELL")));
    EXPECT_THAT(errors, testing::Contains(testing::HasSubstr("voice-missing.bundle")));
    // A name that leads out of the folder throws at the call instead of being logged later.
    EXPECT_THROW(AudioSystem::PlayFromStreaming(0, SoundKind::Voice, "/../../secret"), ArgumentError);
}

TEST_F(AudioChannelTest, ACueOfAnArchiveHoldsItsBundleOnceAndOnlyWhileItPlays) {
    AddManager(WriteArchive("effects", {{"hum", WriteZip(CueFiles("hum", 1))}}));
    AudioSystem::Instance()->bundleNames[1] = "effects";
    const auto play = [](int archive) {
        return AudioSystem::PlayFromBundleList(0, SoundKind::Effect, archive, stageResourceKind, "HUM", true,
                                               true);
    };
    // The number picks an archive through bundleNames: 3 gets no channel, 1 leads to "effects".
    EXPECT_FALSE(play(3));
    const auto channel = play(1);
    StepUntil([&] { return channel->IsLoaded(); });
    // Asking for the same cue again returns the same channel and must not take a second hold on
    // the bundle, or the count would not fall to 0 at the stop.
    EXPECT_EQ(play(1), channel);
    EXPECT_EQ(ResourceManager::FindHandle("hum")->refCount, 1);
    AudioSystem::StopChannel(0, 0);
    EXPECT_EQ(ResourceManager::FindHandle("hum")->refCount, 0);
}

}  // namespace
}  // namespace mirelane
