/*
 * Calls the script commands for sound directly and compares what they return with what SoundApi,
 * the manager and the channels report. Commands for effects and voices answer Flow::Retry while
 * the script has to ask again and Flow::Next when it may go on.
 */
#include "game/script/builtins/sounds.h"
#include "tests/audio/sound_fixture.h"

namespace mirelane {
namespace {

using SoundBuiltinsTest = SoundManagerTest;

TEST_F(SoundBuiltinsTest, OnlyChannelZeroIsMusic) {
    // Before :: the name means the command's type; the fixture's function of the same name is
    // passed over.
    PlayBgm::Execute(3, "LANE", true, 0, 0, 0);
    EXPECT_FALSE(SoundApi::IsBgmPlaying());
    PlayBgm::Execute(0, "LANE", true, 0, 0, 2);  // no delay without a fade
    StepUntilHeard(0);
    EXPECT_EQ(SourceOf(0).volume, 1);
    SetSoundVolume::Execute(0, 0.5f, 0);
    EXPECT_TRUE(IsSoundPlaying::Execute(0));
    for (const auto& [channel, level] : {std::pair(-1, 1.0f), {0, 0.5f}, {2, 1.0f}, {20, 1.0f}})
        EXPECT_EQ(GetSoundVolume::Execute(channel), level) << channel;
    // An empty name stops the music, here over 2 s. It no longer counts as playing, yet after one
    // second it is still heard at half of 0.5.
    PlayBgm::Execute(0, "", true, 2, 0, 0);
    EXPECT_FALSE(IsSoundPlaying::Execute(0));
    Step(1, 1);
    EXPECT_NEAR(SourceOf(0).volume, 0.25f, 0.01f);
}

TEST_F(SoundBuiltinsTest, WhatStillSoundsMakesScriptsAskAgain) {
    EXPECT_EQ(PlaySe::Execute(9, "RAIN", true, 0), Flow::Next);  // is no effect to scripts
    EXPECT_EQ(PlayVoice::Execute(9, 40, 0, "ADA-1"), Flow::Next);
    EXPECT_EQ(PlayVoice::Execute(15, 40, 0, "ADA-1"), Flow::Next);
    EXPECT_FALSE(SoundApi::IsAnyPlaying());

    EXPECT_EQ(PlaySe::Execute(4, "RAIN", true, 0), Flow::Next);
    // The first call stops the rain and the second one finds the slot free.
    EXPECT_EQ(PlaySe::Execute(4, "BELL", false, 0), Flow::Retry);
    EXPECT_EQ(PlaySe::Execute(4, "BELL", false, 0), Flow::Next);
    EXPECT_EQ(PlayVoice::Execute(10, 40, 0, "ADA-1"), Flow::Next);
    EXPECT_EQ(PlayVoice::Execute(10, 40, 0, "BEN-1"), Flow::Retry);
    PlaySe::Execute(4, "", false, 0);
    EXPECT_FALSE(IsSoundPlaying::Execute(4));

    DestroyNow(manager.Get());
    EXPECT_EQ(PlaySe::Execute(4, "BELL", false, 0), Flow::Retry);
    EXPECT_EQ(GetSoundVolume::Execute(4), 0);
    EXPECT_EQ(GetSoundVolume::Execute(2), 1);
}

TEST_F(SoundBuiltinsTest, TheModeTellsWhoseMouthMoves) {
    using Links = std::vector<std::int32_t>;
    // -9999 gives the link -1, -1 gives none, and 0 gives the speaker's own key. The stop in each
    // round frees slot 10, as a voice still there would put off the next.
    for (const auto& [mode, links] : {std::pair(-9999, Links{-1}), {-1, Links{}}, {0, Links{40}}}) {
        PlayVoice::Execute(10, 40, mode, "ADA-1");
        EXPECT_EQ(manager->Find(10)->links, links) << mode;
        SoundApi::StopVoices();
    }
}

}  // namespace
}  // namespace mirelane
