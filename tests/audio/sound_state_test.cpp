/*
 * Writes the state of all sounds to bytes, changes what is playing and reads the bytes back. A
 * restored state is a set of wishes like any other: the manager loads the sounds during the next
 * frames, so the tests wait until they are heard. How they return depends on whether they loop, on
 * the core's returnRequest and on SetReplayOnRestore.
 */
#include "tests/audio/sound_fixture.h"
#include "tests/support/damage.h"

namespace mirelane {
namespace {

class SoundStateTest : public SoundManagerTest {
protected:
    static Bytes Save() {
        ByteStreamWriter writer(100000);
        SoundApi::WriteState(writer);
        return {writer.Written().begin(), writer.Written().end()};
    }
    static void Load(const Bytes& saved) {
        ByteStreamReader reader(saved);
        SoundApi::ReadState(reader);
        // Reading must use up what was written, or anything stored behind it would be read from
        // the wrong place.
        EXPECT_EQ(reader.Remaining(), 0u);
    }
};

TEST_F(SoundStateTest, WhatWasHeardIsHeardAgain) {
    PlayBgm("LANE");
    SoundApi::SetBgmLevel(0.5f, 0);
    SoundApi::MuteBgm(true);
    SoundApi::PlaySe(4, "RAIN", true, 1);
    SoundApi::PlaySe(5, "BELL", false, 0.25f);
    SoundApi::SetSePan(5, -1, 0);
    SoundApi::PlayVoice(12, "ADA-1", 1);
    SoundApi::AddVoiceLink(12, 40);
    SoundApi::SetVoiceSource(12, "ada");
    StepUntilHeard(0);
    const Bytes saved = Save();
    Step(1, 3);

    // The fade of 30 s is still running when the state is loaded. It must neither delay the
    // restored rain nor lower it.
    SoundApi::StopSe(4, 30);  // still fades out when it is to come back
    Step();
    SoundApi::StopAll();
    PlayBgm("MARSH");
    Step();
    auto& speakers = GameObject::New("actors").AddComponent<TestSpeakers>();
    // Empties the history, so that the entry found at the end comes from the restored voice.
    SoundApi::TakeVoiceHistory();
    Load(saved);
    for (int slot : {0, 4, 5, 12}) StepUntilHeard(slot);
    // Looping sounds return with a fade and reach full level within the half second below. The
    // bell has its 0.25 at once.
    EXPECT_LT(SourceOf(0).volume + SourceOf(4).volume, 0.5f) << "what goes on and on doesn't burst in";
    EXPECT_EQ(SourceOf(5).volume, 0.25f);
    Step(2, 0.25f);
    EXPECT_EQ(CueOn(0), "LANE");
    EXPECT_TRUE(SourceOf(0).mute);
    EXPECT_EQ(SourceOf(0).volume, 0.5f);
    EXPECT_EQ(SourceOf(4).volume, 1);
    EXPECT_EQ(SourceOf(5).volume, 0.25f);
    EXPECT_EQ(SourceOf(5).pan, -1);
    EXPECT_TRUE(speakers.voice);
    EXPECT_EQ(SourceOf(12).volume, 0);  // its option is asked again
    EXPECT_EQ(SoundApi::TakeVoiceHistory(), (std::vector<std::string>{"ADA-1"}));
}

TEST_F(SoundStateTest, MusicThatEndsAsSoonAsItIsBackIsHardlyHeard) {
    PlayBgm("LANE");
    StepUntilHeard(0);
    Load(Save());
    StepUntilHeard(0);
    Step(2);
    SoundApi::StopAll(1);
    // The music has hardly begun to fade in, so the stop must go down from that low level. It has
    // to be over in a few frames and not after a second at full volume.
    for (int frames = 0; AudioSystem::IsChannelActive(0); ++frames) {
        ASSERT_LT(frames, 10);
        EXPECT_LT(SourceOf(0).volume, 0.1f);
        Step();
    }
}

TEST_F(SoundStateTest, OnTheWayBackTheSameMusicPlaysOn) {
    SystemCore& core = AddCore();
    PlayBgm("LANE");
    SoundApi::PlaySe(4, "RAIN", true, 1);
    StepUntilHeard(0);
    const Bytes lane = Save();
    Step(1, 2);
    const float position = SourceOf(0).Position();
    core.returnRequest = true;
    Load(lane);
    // Compared before any frame passes: loading must not touch the position of music that is
    // already right.
    EXPECT_EQ(SourceOf(0).Position(), position);
    StepUntilHeard(4);
    EXPECT_EQ(SourceOf(4).volume, 1) << "at once, or the rain would pump from line to line";
    core.returnRequest = false;
    Load(lane);
    StepUntilHeard(0);
    // Without the request the same piece is begun again from its start.
    EXPECT_LT(SourceOf(0).Position(), position);

    core.returnRequest = true;
    SoundApi::StopAll();
    // A state without sounds. Loading it has to end the music that plays now, even on the way
    // back.
    const Bytes nothing = Save();
    PlayBgm("MARSH");
    Load(nothing);
    Step();
    EXPECT_FALSE(SoundApi::IsAnyPlaying());
}

TEST_F(SoundStateTest, OfACrossFadeOnlyTheNewMusicComesBack) {
    PlayBgm("LANE");
    StepUntilHeard(0);
    PlayBgm("MARSH");
    // Saved while MARSH is still loading and LANE is still heard; the new piece counts. It comes
    // back in slot 0, whichever slot it had.
    const Bytes saved = Save();
    SoundApi::StopAll();
    Step();
    Load(saved);
    StepUntilHeard(0);
    EXPECT_EQ(CueOn(0), "MARSH");

    SoundApi::StopAll();
    PlayBgm("LANE");
    StepUntilHeard(0);
    // LANE would need 30 s to leave slot 0, the very slot that the saved music returns to.
    SoundApi::PlayBgm("MARSH", true, 30, 0, 0, 1);
    StepUntilHeard(1);
    Load(saved);
    Step();
    StepUntilHeard(0);  // the music that faded out is not waited for
    EXPECT_EQ(CueOn(0), "MARSH");
    SoundApi::StopBgm(0);
    Step();
    // Nothing may be left in the other music slots either, such as the MARSH that was playing
    // before the load.
    EXPECT_FALSE(SoundApi::IsAnyPlaying());
}

TEST_F(SoundStateTest, VoicesThatWereOverAreSaidAgainUnlessTheyWereCleared) {
    SoundApi::PlayVoice(12, "ADA-1", 1);
    SoundApi::PlayVoice(13, "BEN-1", 1);
    Step();
    SoundApi::StopVoices();
    SoundApi::ClearVoice(13);
    Step();
    const Bytes saved = Save();
    Load(saved);
    // ADA-1 had been stopped in slot 12 but not cleared, so it is said again, in slot 10. BEN-1
    // was cleared and stays away.
    EXPECT_EQ(SoundApi::GetPlayingVoiceChannels(), (std::vector{10}));  // the first free slot

    SoundApi::PlaySe(4, "RAIN", true, 1);
    SoundApi::PlaySe(5, "BELL", false, 1);
    const Bytes effects = Save();
    // Holds for the next load only: the looping rain returns, while the bell and the voice are
    // left out.
    SoundApi::SetReplayOnRestore(false);
    Load(effects);
    EXPECT_TRUE(SoundApi::IsSePlaying(4));
    EXPECT_FALSE(SoundApi::IsSePlaying(5) || SoundApi::IsVoicePlaying(-1));
    Load(effects);  // that held once
    EXPECT_TRUE(SoundApi::IsSePlaying(5) && SoundApi::IsVoicePlaying(10));
}

TEST_F(SoundStateTest, ASnapshotThatIsCutShortChangesNothing) {
    Bytes saved = Save();
    saved.resize(saved.size() / 2);
    // Set after saving, so a value taken over from the bytes would be noticed. The state has to be
    // read to its end before any of it is applied.
    manager->duckLevel = 0.25f;
    SoundApi::PlayVoice(10, "ADA-1", 1);
    EXPECT_ANY_THROW(Load(saved));
    EXPECT_EQ(manager->duckLevel, 0.25f);
    EXPECT_EQ(SoundApi::TakeVoiceHistory().size(), 1u);
}

TEST_F(SoundStateTest, ADamagedSnapshotDoesNoHarm) {
    PlayBgm("LANE");
    SoundApi::PlayVoice(12, "ADA-1", 1);
    SoundApi::AddVoiceLink(12, 40);
    ForEachDamage(Save(), [this](const Bytes& damaged) {
        ByteStreamReader reader(damaged);
        SoundApi::ReadState(reader);
        // Gives the manager a turn with whatever it took in, so that odd values have their effect
        // before the next damaged state is read.
        Step(1, 0);
    });
    SoundApi::StopAll();
    Step(2);
    EXPECT_FALSE(SoundApi::IsAnyPlaying());
}

}  // namespace
}  // namespace mirelane
