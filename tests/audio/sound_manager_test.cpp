/*
 * Tests the manager that stands between the story and the channels: it holds a wish for each slot
 * and brings the channel in line with it as frames pass. Music moves between slots 0, 1 and 2 so
 * that two pieces can overlap, a tune on trial has slot 1000, effects are tested on 4 and 5, and
 * voices start at 10. A volume that is heard is the product of the sound's own level, the level of
 * its kind and passing factors such as fades. StepUntilHeard marks the moment from which fades are
 * measured.
 */
#include "tests/audio/sound_fixture.h"

namespace mirelane {
namespace {

// Music

TEST_F(SoundManagerTest, TheOldMusicFadesOutOnceTheNewOneBegins) {
    EXPECT_TRUE(PlayBgm("LANE"));
    StepUntilHeard(0);
    EXPECT_TRUE(PlayBgm("lane"));  // is already there
    EXPECT_TRUE(PlayBgm("MARSH", 1, 2));
    // The new music is still loading, and the old one stays at full level so that no gap is heard.
    EXPECT_EQ(SourceOf(0).volume, 1);
    StepUntilHeard(1);
    EXPECT_EQ(SourceOf(1).volume, 0);
    Step(1, 0.5f);
    // Half a second into both fades: the old music has done half of its 1 s, the new one a quarter
    // of its 2 s. The tolerance allows for the frames that passed during the wait.
    EXPECT_NEAR(SourceOf(0).volume, 0.5f, 0.05f);
    EXPECT_NEAR(SourceOf(1).volume, 0.25f, 0.05f);
    Step(2, 0.5f);
    EXPECT_EQ(CueOn(0), "");
    EXPECT_TRUE(SoundApi::IsBgmPlaying());

    SoundApi::StopBgm(0);
    Step();
    EXPECT_FALSE(SoundApi::IsAnyPlaying());
}

TEST_F(SoundManagerTest, OfQuickChangesOnlyTheLastMusicStays) {
    PlayBgm("LANE");
    StepUntilHeard(0);
    PlayBgm("MARSH");
    PlayBgm("LANE", 0.1f);
    // The third piece has slot 2, as 0 and 1 are still taken by the two before it.
    StepUntilHeard(2);
    Step(30);
    // Joining the three names shows at once that one piece is left and the other slots are empty.
    EXPECT_EQ(CueOn(0) + CueOn(1) + CueOn(2), "LANE");
}

TEST_F(SoundManagerTest, ATuneThatIsTriedOutLetsTheOtherGoOnWhereItWas) {
    PlayBgm("LANE");
    SoundApi::SetBgmLevel(0.6f, 0);
    StepUntilHeard(0);
    SoundApi::Audition("MARSH");
    Step();
    Step(1, 0.25f);
    // Half of 0.6 after 0.25 s, so the music takes half a second to step back. Once silent it is
    // paused, which keeps its position.
    EXPECT_NEAR(SourceOf(0).volume, 0.3f, 0.05f);
    Step(3, 0.25f);
    const float position = SourceOf(0).Position();
    StepUntilHeard(1000);
    // The level for music holds for the tune on trial too, so slot 1000 is heard at 1 * 0.5.
    SoundApi::FadeBgmTo(0.5f, 0);
    Step(3, 1);
    EXPECT_FALSE(SourceOf(0).IsPlaying());
    EXPECT_EQ(SourceOf(1000).volume, 0.5f);

    // Asking for the piece that waits ends the trial and brings it back. Its level is now 0.6 *
    // 0.5 = 0.3, and 0.15 is half of the way.
    SoundApi::Audition("lane");  // the same as the other
    Step();
    Step(1, 0.25f);
    EXPECT_NEAR(SourceOf(0).volume, 0.15f, 0.05f);
    Step(3, 0.25f);
    EXPECT_FLOAT_EQ(SourceOf(0).volume, 0.3f);
    // Four steps of 0.25 s have passed since it went on, hence one second more than where it was
    // paused.
    EXPECT_NEAR(SourceOf(0).Position(), position + 1, 0.3f);
    EXPECT_EQ(CueOn(1000), "");

    // Music that begins meanwhile, and a tune that isn't there.
    SoundApi::Audition("MARSH");
    StepUntilHeard(1000);
    PlayBgm("MARSH");
    Step(5, 1);
    EXPECT_EQ(CueOn(0), "");
    // The new music has taken the place of the old one but stays paused until the trial is over.
    EXPECT_FALSE(SourceOf(1).IsPlaying());
    SoundApi::Audition("NO-SUCH-TUNE");
    StepUntilHeard(1);
    Step(2, 1);
    // This music began at level 1, so 0.5 comes from the level for music alone; the 0.6 belonged
    // to LANE.
    EXPECT_FLOAT_EQ(SourceOf(1).volume, 0.5f);
}

// Voices and effects

TEST_F(SoundManagerTest, AVoiceWaitsForItsSpeakerAndMovesHisMouth) {
    auto& speakers = GameObject::New("actors").AddComponent<TestSpeakers>();
    speakers.isOnStage = false;
    EXPECT_TRUE(SoundApi::PlayVoice(10, "ADA-1", 1));
    SoundApi::AddVoiceLink(10, -1);  // whom the data name
    StepUntil([] { return AudioSystem::GetChannel(10) && AudioSystem::GetChannel(10)->IsLoaded(); });
    Step(3);
    // The voice is loaded but held back, because its speaker is not on stage.
    EXPECT_FALSE(SourceOf(10).IsPlaying());
    speakers.isOnStage = true;
    StepUntilHeard(10);
    ASSERT_TRUE(speakers.voice);
    EXPECT_EQ(speakers.voice->id, 10);
    EXPECT_EQ(SoundApi::TakeVoiceHistory(), (std::vector<std::string>{"ADA-1"}));
    EXPECT_TRUE(SoundApi::TakeVoiceHistory().empty());
}

TEST_F(SoundManagerTest, AVoiceThatThePlayerSwitchedOffIsSilentAndHoldsNothingUp) {
    // "ada" is never set and so counts as switched off.
    Parameters::SetInt("ben", 1);
    // Slot -1 takes the first free voice slot: ADA-1 gets 10 and BEN-1 gets 11.
    SoundApi::PlayVoice(-1, "ADA-1", 1);
    SoundApi::SetVoiceSource(10, "ada");
    SoundApi::PlayVoice(-1, "BEN-1", 0.5f);
    SoundApi::SetVoiceSource(11, "ben");
    StepUntil([&] {
        // Checked in every frame of the wait, since a script that waits for the voice must not be
        // held up even for one.
        EXPECT_FALSE(SoundApi::IsVoicePlaying(10));  // nor while it loads
        return AudioSystem::GetChannel(10) && SourceOf(10).IsPlaying();
    });
    StepUntilHeard(11);
    Step();
    EXPECT_EQ(SourceOf(10).volume, 0);
    EXPECT_EQ(SourceOf(11).volume, 0.5f);
    EXPECT_TRUE(SoundApi::IsVoicePlaying(-1));
    // The silent voice is still listed here, although IsVoicePlaying(10) denies it.
    EXPECT_EQ(SoundApi::GetPlayingVoiceChannels(), (std::vector{10, 11}));
}

TEST_F(SoundManagerTest, WhatStillPlaysIsStoppedFirst) {
    EXPECT_TRUE(SoundApi::PlaySe(4, "RAIN", true, 1));
    StepUntilHeard(4);
    // The refused call has stopped the rain, so the caller only has to ask again.
    EXPECT_FALSE(SoundApi::PlaySe(4, "BELL", false, 1));
    Step();
    EXPECT_TRUE(SoundApi::PlaySe(4, "BELL", false, 1));
    StepUntilHeard(4);
    EXPECT_EQ(CueOn(4), "BELL");
    // 1.8 s, longer than the bell lasts.
    Step(3, 0.6f);
    EXPECT_FALSE(SoundApi::IsSePlaying(-1));

    // One that fades out gives way when it is over.
    SoundApi::PlaySe(5, "RAIN", true, 1);
    StepUntilHeard(5);
    SoundApi::StopSe(5, 1);
    // This call is accepted, unlike the one above, because the rain is already on its way out. The
    // bell waits for the rest of the fade: at 0.5 s the rain is still there, at 1.1 s it is gone.
    EXPECT_TRUE(SoundApi::PlaySe(5, "BELL", false, 1));
    Step(1, 0.5f);
    EXPECT_EQ(CueOn(5), "RAIN");
    Step(1, 0.6f);
    StepUntilHeard(5);
    EXPECT_EQ(CueOn(5), "BELL");
}

TEST_F(SoundManagerTest, AnEffectThatFadesOutAsItBeginsCanBeginAnew) {
    SoundApi::PlaySe(4, "RAIN", true, 1);
    StepUntilHeard(4);
    SoundApi::StopSe(4, 0);
    SoundApi::PlaySe(4, "RAIN", true, 1);
    Step();
    // Gives the channels a further turn without the manager's. A stop still pending on the channel
    // would take effect here and silence the new sound.
    AudioSystem::Instance()->OnUpdate(0);  // the story's turn comes after the channels'
    EXPECT_TRUE(SourceOf(4).IsPlaying());
    SoundApi::StopSe(4, 1);
    SoundApi::PlaySe(4, "RAIN", true, 1);
    // Two seconds outlast the fade of one second. The full volume shows that the new sound doesn't
    // inherit it.
    Step(4, 0.5f);
    EXPECT_TRUE(SoundApi::IsSePlaying(4));
    EXPECT_EQ(SourceOf(4).volume, 1);
}

TEST_F(SoundManagerTest, AVoiceThatReplacesOneThatWasStillLoadingIsHeard) {
    SoundApi::PlayVoice(10, "ADA-1", 1);
    Step();
    // A voice that is still loading counts as being there: the first call removes it and the
    // second one is accepted.
    EXPECT_FALSE(SoundApi::PlayVoice(10, "BEN-1", 1));
    EXPECT_TRUE(SoundApi::PlayVoice(10, "BEN-1", 1));
    StepUntilHeard(10);
    EXPECT_EQ(CueOn(10), "BEN-1");
}

TEST_F(SoundManagerTest, AMissingSoundIsLoggedAndHoldsNothingUp) {
    EXPECT_TRUE(SoundApi::PlayVoice(-1, "../ADA-1", 1));
    // The failure is not known before the next frame, so until then the voice counts as playing.
    EXPECT_TRUE(SoundApi::IsAnyPlaying());
    Step();
    EXPECT_FALSE(SoundApi::IsAnyPlaying());
    EXPECT_THAT(log, testing::Contains(testing::HasSubstr("../ADA-1")));
}

// Levels

TEST_F(SoundManagerTest, ChangesBeforeTheSoundWaitForItAndThoseOfTheOldOneEndWithIt) {
    SoundApi::FadeSeTo(0.5f, 0);
    SoundApi::PlaySe(4, "RAIN", true, 1);
    // The fade waits for the sound and then begins at 0. Two seconds later the level is 0.8, which
    // the level for effects halves to 0.4.
    SoundApi::SetSeLevel(4, 0.8f, 1);  // from silence
    SoundApi::SetSePan(4, 1, 0);
    StepUntilHeard(4);
    EXPECT_EQ(SourceOf(4).volume, 0);
    EXPECT_EQ(SourceOf(4).pan, 1);
    Step(2, 1);
    EXPECT_FLOAT_EQ(SourceOf(4).volume, 0.4f);

    SoundApi::SetSeLevel(4, 0, 0);
    SoundApi::SetSePan(4, -1, 0);
    SoundApi::MuteSe(4, true);
    SoundApi::StopSe(4, 0);
    SoundApi::PlaySe(4, "BELL", false, 1);
    StepUntilHeard(4);
    // The bell begins with its own level of 1, centred and not muted. What remains is the 0.5 for
    // effects, which belongs to the kind and not to the sound.
    EXPECT_EQ(SourceOf(4).volume, 0.5f);
    EXPECT_EQ(SourceOf(4).pan, 0);
    EXPECT_FALSE(SourceOf(4).mute);
}

TEST_F(SoundManagerTest, APauseAndAFactorReachTheChannelBeforeAndAfterTheLoad) {
    SoundApi::PlaySe(4, "BELL", false, 0.5f);
    manager->Find(4)->SetPaused(true);
    manager->SetCueFactor(4, 0.5f, 0);
    StepUntil([&] { return manager->Find(4)->IsReady(); });
    // Four seconds pass for a bell of one second, which is still there because the pause was
    // passed on to the channel after the load.
    Step(4, 1);
    ASSERT_TRUE(manager->IsCuePlaying(4));
    // The level of 0.5 times the factor of 0.5. A factor may exceed 1: with 2 the same level gives
    // 1.
    EXPECT_FLOAT_EQ(AudioSystem::GetChannelVolume(4), 0.25f);
    manager->SetCueFactor(4, 2, 0);
    manager->Find(4)->SetPaused(false);
    Step(1, 0);
    EXPECT_FLOAT_EQ(SourceOf(4).volume, 1);
    Step(3, 1);
    EXPECT_FALSE(manager->IsCuePlaying(4));
}

TEST_F(SoundManagerTest, SilencesUntilTheSlotsAreCleared) {
    PlayBgm("LANE");
    SoundApi::PlaySe(4, "RAIN", true, 1);
    StepUntilHeard(0);
    StepUntilHeard(4);
    SoundApi::SilenceSeAndVoices();
    Step();
    EXPECT_EQ(SourceOf(4).volume, 0);
    EXPECT_EQ(SourceOf(0).volume, 1);
    SoundApi::SilenceAll(0.5f);
    Step(1, 0.25f);
    // Half of the 0.5 s fade has passed.
    EXPECT_FLOAT_EQ(SourceOf(0).volume, 0.5f);
    Step(1, 0.25f);
    EXPECT_EQ(SourceOf(0).volume, 0);
    // Without the flag a looping effect keeps its slot; with it the slot loses its name as well.
    SoundApi::ClearSe(false);
    EXPECT_EQ(manager->Find(4)->name, "RAIN");  // it loops
    SoundApi::ClearSe(true);
    EXPECT_EQ(manager->Find(4)->name, "");
}

// With the story

TEST_F(SoundManagerTest, TheMusicStepsBackWhileSomebodySpeaks) {
    AddStory();
    Parameters::SetInt("ducking", 1);
    PlayBgm("LANE");
    StepUntilHeard(0);
    SoundApi::PlayVoice(10, "ADA-1", 1);
    // 0.4 s are enough for the music to go down to half.
    Step(2, 0.2f);
    EXPECT_FLOAT_EQ(SourceOf(0).volume, 0.5f);
    PlayBgm("MARSH");  // as does music that begins now
    StepUntilHeard(1);
    Step(1, 0.2f);
    EXPECT_FLOAT_EQ(SourceOf(1).volume, 0.5f);
    // The setting is followed while the voice still lasts, so the music comes back before it ends.
    Parameters::SetInt("ducking", 0);
    Step(3, 0.2f);
    EXPECT_FLOAT_EQ(SourceOf(1).volume, 1);
}

TEST_F(SoundManagerTest, ItStaysForVoicesThatNobodyHears) {
    AddStory();
    Parameters::SetInt("ducking", 1);
    PlayBgm("LANE");
    StepUntilHeard(0);
    const auto expectMusicToStay = [&] {
        StepUntil([&] {
            // Looks at every frame of the load as well; a short dip before the voice begins would
            // be missed by the check at the end.
            EXPECT_EQ(SourceOf(0).volume, 1);
            return AudioSystem::GetChannel(10) && SourceOf(10).IsPlaying();
        });
        Step(2, 0.2f);
        EXPECT_EQ(SourceOf(0).volume, 1);
    };
    SoundApi::PlayVoice(10, "ADA-1", 1);
    SoundApi::SetVoiceSource(10, "ada");  // who is switched off
    expectMusicToStay();
    SoundApi::StopVoices();
    Step();
    // The voice's own option doesn't matter here: with the level for voices at 0 nobody can hear
    // it.
    SoundApi::FadeVoiceTo(0, 0);
    SoundApi::PlayVoice(10, "BEN-1", 1);
    expectMusicToStay();
}

TEST_F(SoundManagerTest, WhoeverSkipsHearsNoVoices) {
    AddStory();
    AdvanceApi::SetSkipRunning(true);
    SoundApi::PlayVoice(10, "ADA-1", 1);
    // The voice is dropped within two frames, not played silently to its end.
    Step(2);
    EXPECT_FALSE(SoundApi::IsAnyPlaying());
}

TEST_F(SoundManagerTest, WhileTheStoryRunsUnseenNothingIsLoaded) {
    AddCore();
    // The wish for looping sounds is kept while nothing is loaded for it. The bell and the voice
    // would be over by the time the story is seen again, so they are let go.
    SystemApi::SetFastForward(true);
    PlayBgm("LANE", 0, 1);
    SoundApi::PlaySe(4, "RAIN", true, 1);
    SoundApi::PlaySe(5, "BELL", false, 1);
    SoundApi::PlayVoice(10, "ADA-1", 1);
    Step(3);
    EXPECT_TRUE(SoundApi::IsBgmPlaying() && SoundApi::IsSePlaying(4));  // for a snapshot
    EXPECT_FALSE(SoundApi::IsSePlaying(5) || SoundApi::IsVoicePlaying(-1));
    EXPECT_FALSE(AudioSystem::GetChannel(0) || AudioSystem::GetChannel(4));
    SoundApi::StopAll();
    Step();
    EXPECT_FALSE(manager->Find(4)->inUse);
}

}  // namespace
}  // namespace mirelane
