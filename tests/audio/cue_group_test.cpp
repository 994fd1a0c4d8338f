/*
 * Plays short cues through groups, which share a few sources among several named clips. The
 * constructor fills the system's four slots with templates: a group that is there from the start,
 * two to be swapped in and an empty one. A play call returns the number of the source it used, or
 * -1 when it was refused, and the tests read the rules for sharing, priority and volume from these
 * numbers.
 */
#include "tests/audio/audio_fixture.h"

namespace mirelane {
namespace {

/// Groups in prefabs, the first with two sources and three clips, the second with another clip.
class CueGroupTest : public AudioTest {
protected:
    CueGroupTest() {
        Add<AudioSystem>([this](AudioSystem& system) {
            system.cueGroups.resize(4);
            system.cueGroups[0].prefab = Group({"Move", "open", "close"}, 2);
            system.cueGroups[1].prefab = Group({"stamp"}, 1);
            system.cueGroups[2] = {"nowhere", "cues", Group({"unheard"}, 1),
                                   "no archive"};  // the names count
            system.groupVolume = 0.5f;
        });
        Step();
    }

    Ref<GameObject> Group(const std::vector<std::string>& names, int sourceCount) {
        // Made asleep, since it is a template to make groups from and not a group to be played
        // itself.
        GameObject& object = GameObject::NewAsleep("cues");
        auto& group = object.AddComponent<CueGroup>();
        for (const std::string& name : names) group.clips.emplace_back(new AudioClip(name, Tone(8000, 1)));
        group.sourceCount = sourceCount;
        return prefabs.emplace_back(&object);
    }

    // Keeps the templates alive during the test; Group gives out only a Ref.
    std::vector<Owned<GameObject>> prefabs;
};

TEST_F(CueGroupTest, TakesFreeSourcesThenTheOldest) {
    EXPECT_EQ(AudioSystem::PlayCueAny("move"), 0);
    EXPECT_EQ(AudioSystem::PlayCueAny("MOVE"), -1);  // once a frame
    EXPECT_EQ(AudioSystem::PlayCueAny("open"), 1);
    Step();
    // Both sources are busy with one-second clips, so this takes source 0, which began first.
    // After that source 1 is the oldest and goes to "close".
    EXPECT_EQ(AudioSystem::PlayCueAny("move"), 0);
    EXPECT_EQ(AudioSystem::PlayCueAny("close"), 1);
    AudioSystem::StopCue(0);
    EXPECT_FALSE(AudioSystem::IsCuePlaying(0));
    EXPECT_TRUE(AudioSystem::IsCuePlaying(-1));
    Step();
    // Source 0 was stopped and is free, so it is taken before any that plays.
    EXPECT_EQ(AudioSystem::PlayCueAny("open"), 0);
    // "stamp" belongs to the second group, which has not been loaded.
    EXPECT_EQ(AudioSystem::PlayCueAny("stamp"), -1);
}

TEST_F(CueGroupTest, OnlyAHigherPriorityInterrupts) {
    EXPECT_EQ(AudioSystem::PlayCue(1, "open", 5), 1);
    // An equal priority is refused, 6 beats 5, and a call without a priority interrupts in any
    // case. "open" starts twice in this one frame, so PlayCueAny's limit doesn't bind calls that
    // name their source.
    EXPECT_EQ(AudioSystem::PlayCue(1, "close", 5), -1);
    EXPECT_EQ(AudioSystem::PlayCue(1, "close", 6), 1);
    EXPECT_EQ(AudioSystem::PlayCue(1, "open"), 1);
    // The group has two sources, 0 and 1.
    EXPECT_EQ(AudioSystem::PlayCue(2, "open"), -1);
    Step(3, 0.5f);
    EXPECT_EQ(AudioSystem::PlayCue(1, "close", 0), 1);  // nothing plays any more
}

TEST_F(CueGroupTest, ClipsAreKnownByTheirPlaces) {
    // Places count from 0, so 2 is "close".
    EXPECT_EQ(AudioSystem::PlayGroupClip(CueSlot::Interface, 2), 0);
    EXPECT_EQ(AudioSystem::PlayCueAny("close"), -1);  // is the same one
    EXPECT_EQ(AudioSystem::PlayGroupClipOn(CueSlot::Interface, 1, 0, 5), 1);
    EXPECT_EQ(AudioSystem::PlayGroupClipOn(CueSlot::Interface, 1, 1, 5), -1);
    // One below and one above the valid places 0 to 2.
    for (int wrong : {-1, 3}) {
        EXPECT_EQ(AudioSystem::PlayGroupClip(CueSlot::Interface, wrong), -1);
        EXPECT_EQ(AudioSystem::PlayGroupClipOn(CueSlot::Interface, 1, wrong), -1);
    }
    EXPECT_EQ(AudioSystem::PlayGroupClip(CueSlot::Screen, 0), -1);  // nothing is loaded there
}

TEST_F(CueGroupTest, VolumesAreMultipliedAndLimited) {
    const auto group = Scene::Find<CueGroup>();
    AudioSystem::PlayCue(0, "open");
    EXPECT_EQ(group->FindAllBelow<AudioSource>().at(0)->volume, 0.5f);
    // 3 * 0.5 would be 1.5; the source gets 1.
    Scene::Find<AudioSystem>()->groupVolume = 3;
    AudioSystem::PlayCue(0, "open", -1, 0.5f);
    EXPECT_EQ(group->FindAllBelow<AudioSource>().at(0)->volume, 1);
}

TEST_F(CueGroupTest, AScreenBringsItsOwnAndAFailedLoadLeavesTheWayOpen) {
    // The slots are 0 to 3, so 4 doesn't exist. Neither this nor the empty slot may leave the
    // system busy.
    AudioSystem::LoadSwapGroup(4);
    AudioSystem::LoadSwapGroup(3);  // an empty one
    EXPECT_FALSE(AudioSystem::IsBusy());
    // Its archive doesn't exist, and the prefab set beside the names doesn't help. The failure is
    // logged once and must let the waiting request go ahead.
    AudioSystem::LoadSwapGroup(2);
    AudioSystem::LoadSwapGroup(1);  // waits for its turn
    StepUntil([] { return AudioSystem::PlaySwapCue(0, "stamp") == 0; });
    EXPECT_FALSE(AudioSystem::IsBusy());
    EXPECT_EQ(AudioSystem::PlayCue(0, "move"), 0);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("nowhere")));
}

}  // namespace
}  // namespace mirelane
