/*
 * Plays whole visits from the hub or the title side of the game and checks what they leave behind:
 * cards, bookings, backdrop and sound. LaneWalker does the player's part. Two tests put a lambda
 * in place of its runFrame, which runs the frame itself and then looks at it, so that something
 * lasting a single frame is noticed too.
 */
#include <array>
#include <functional>
#include <map>

#include "engine/sound/audio_source.h"
#include "game/audio/audio_system.h"
#include "game/platform/saves/save_manager.h"
#include "game/platform/saves/system_data_saver.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/days/extra_builtins.h"
#include "tests/days/lane_walker.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

using VisitTest = FolderTest;

constexpr int teoRoutineVariable = 44;

TEST_F(VisitTest, ASceneIsBookedOnceAndCanBeReadAgainInTheNextRun) {
    {
        LaneWalker walker({.hand = Hand::Pad});
        walker.OpenHub();
        walker.Choose("card-7");
        walker.WaitForLine();
        walker.Step(60);
        EXPECT_EQ(MenuBackdrop::State(), BackdropState::None);
        walker.ReadToTheEnd();
        EXPECT_EQ(walker.Cards(), "ilse_noon pim_noon");
        EXPECT_FALSE(UiPageManager::IsScreenCovered());
        EXPECT_EQ(MenuBackdrop::State(), BackdropState::None);
        // The second walker starts from what this one saved, so the saver has to finish before the
        // block ends.
        walker.StepUntil([] { return !SystemDataSaver::IsBusy(); });
    }
    LaneWalker walker({.hand = Hand::Pointer});
    walker.OpenHub();
    EXPECT_EQ(walker.Cards(), "ilse_noon pim_noon");

    Clock::SetDate(SecondOf(2026'06'11'1200));
    walker.OpenAlbum();
    EXPECT_TRUE(walker.IsCovered("pim_noon"));
    walker.Choose("leaf-teo_noon");
    walker.ReadToTheEnd();
    walker.Album();
    // Reading from the album books nothing: the stamp is still that of the first visit, though the
    // clock now stands a day later. A new booking would have ended on the 11th and taken Teo's
    // card away below.
    EXPECT_EQ(SystemVariables().GetLong(teoRoutineVariable), 2026'06'10'1400);
    walker.Back();
    EXPECT_EQ(walker.Cards(), "ilse_noon teo_noon pim_noon");
}

/// What plays on and on, and how loud it was in its last frame.
struct Loops {
    // A loop has its entry in levels while it plays; its level moves to lastLevels in the first
    // frame without it.
    std::map<std::string, float> levels, lastLevels;

    void Listen() {
        std::map<std::string, float> heard;
        for (int number = 0; number < 16; ++number)
            if (const auto channel = AudioSystem::FindChannel(number);
                channel && channel->HasSound() && channel->loop)
                heard[channel->cueName] = channel->gameObject->GetComponent<AudioSource>()->volume;
        // Compared before levels is replaced, since the old map holds the last volume of a loop
        // that has just stopped.
        for (const auto& [name, level] : levels)
            if (!heard.contains(name)) lastLevels[name] = level;
        levels = std::move(heard);
    }
};

TEST_F(VisitTest, HoweverASceneEndsItsMusicAndItsWaterDieAway) {
    const std::array<std::function<void(LaneWalker&)>, 3> ways{
        [](LaneWalker& walker) {
            walker.ReadToTheEnd();
            walker.WaitForTitle();
        },
        [](LaneWalker& walker) {
            walker.Hold(Key::T);
            walker.SayYes();
            walker.WaitForTitle();
        },
        [](LaneWalker& walker) {
            // Slot 1 here is the entry slot-2 on the page, as the numbers in the call start at 0.
            SaveApi::SaveSlot(1);
            walker.StepUntil([] { return !SaveApi::IsBusy(); });
            walker.Tap(Key::M);
            walker.Choose("entries/load");
            walker.Choose("slot-2");
            walker.SayYes();
            walker.WaitUntilClosed("saves");
        },
    };
    for (const auto& leave : ways) {
        LaneWalker walker;
        walker.OpenScene("heron");
        // The loops get two seconds to start before anybody listens.
        walker.Step(120);
        Loops loops;
        walker.runFrame = [&] {
            RunFrame(1.0f / 60);
            loops.Listen();
        };
        leave(walker);
        // A loop cut off at full volume would leave a high last level, and one that still plays
        // would have no entry. Both fail here; other loops may end as they like.
        EXPECT_THAT(loops.lastLevels, testing::IsSupersetOf({testing::Pair("STARWATER", testing::Lt(0.1f)),
                                                             testing::Pair("WATER", testing::Lt(0.1f))}));
    }
}

TEST_F(VisitTest, TheMistAloneLiesBetweenASceneAndTheLane) {
    LaneWalker walker;
    walker.OpenHub();
    walker.Choose("card-7");
    walker.WaitForLine();
    bool isDark = false;
    walker.runFrame = [&] {
        RunFrame(1.0f / 60);
        // Gathered over all frames up to the hub: one frame with both the backdrop shown and the
        // screen covered is enough to fail.
        isDark |= MenuBackdrop::State() == BackdropState::Shown && UiPageManager::IsScreenCovered();
    };
    walker.ReadToTheEnd();
    walker.Hub();
    EXPECT_FALSE(isDark);
}

TEST_F(VisitTest, LeavingInTheMiddleLeadsToTheTitleAlone) {
    LaneWalker walker;
    walker.OpenHub();
    walker.Choose("card-7");
    walker.WaitForLine();
    walker.Hold(Key::L);
    walker.WaitForWindow("history");
    walker.Back();
    walker.WaitUntilClosed("history");
    walker.Hold(Key::T);
    walker.SayYes();
    walker.WaitForTitle();
    walker.Settle();
    EXPECT_FALSE(Walker::FindWindow("hub"));
    EXPECT_EQ(SystemVariables().GetInt(choiceIndexVariable), 0);
    walker.OpenHub();
    // Teo's card is gone although the scene was broken off, so a visit is booked before its scene
    // has been read to the end.
    EXPECT_EQ(walker.Cards(), "ilse_noon pim_noon");
}

}  // namespace
}  // namespace mirelane
