/*
 * Sets up the sound manager on top of the audio system, with archives, settings and GameMain, and
 * lets one frame pass. Tests give their orders through SoundApi or the manager and then look at
 * the channels, whose numbers are the manager's slots. Actors, story and core are not there at
 * first; a test that depends on them adds them before it plays anything they should affect.
 */
#pragma once

#include "game/audio/sound_api.h"
#include "game/audio/sound_manager.h"
#include "game/audio/speaker.h"
#include "game/core/advance_api.h"
#include "game/core/game_main.h"
#include "game/core/game_state_controller.h"
#include "game/core/system_api.h"
#include "game/foundation/parameters.h"
#include "tests/audio/audio_fixture.h"

namespace mirelane {

/// One actor, number 40, who writes down what is said.
class TestSpeakers final : public Component, public IStoryObjects, public ISpeakers, public ISpeaker {
public:
    bool isOnStage = true;
    // Null until a voice that is linked to the actor is heard.
    std::shared_ptr<const AudioClipInfo> voice;

    Ref<ISpeaker> FindSpeaker(std::int32_t key) override { return key == 40 ? this : nullptr; }
    bool IsOnStage() override { return isOnStage; }
    void SetLipSyncVoice(std::shared_ptr<const AudioClipInfo> said) override { voice = std::move(said); }

    bool AreReady() override { return true; }
    void RevealAll() override {}
    void SetSharedOffset(Vector3) override {}
    // Makes the actor known to the story as soon as the component awakes, so adding it is enough.
    void Awake() override { Story::objects = this; }
};

/// The sound manager with all that it needs, and three archives: LANE and MARSH are music, BELL and RAIN
/// effects, ADA-1 and BEN-1 voices. Each lasts for ten seconds, but BELL for one.
class SoundManagerTest : public AudioTest {
protected:
    SoundManagerTest() {
        MakeRunRepeatable();  // what is heard together has loaded together
        const auto bundle = [](const std::string& name, float seconds, Bytes data = {}) {
            return std::pair(name, WriteZip(CueFiles(name, seconds, std::move(data))));
        };
        // ADA-1 names speaker 40 in its data. BEN-1 has no such data, so its mouth has nothing to
        // follow.
        AddManager(WriteArchive("music", {bundle("lane", 10), bundle("marsh", 10)}),
                   WriteArchive("effects", {bundle("bell", 1), bundle("rain", 10)}),
                   WriteArchive("voices", {bundle("ada-1", 10, VoiceData(40, 2, {9})), bundle("ben-1", 10)}));
        GameObject::New("settings").AddComponent<ParameterService>();
        GameObject::New("sound").AddComponent<AudioSystem>();
        manager = &GameObject::New("manager").AddComponent<SoundManager>();
        main = &Add<GameMain>([](GameMain& game) {
            // The entries from 1 to 3 are the names of the three archives above.
            game.indexedStrings = {"stage", "music", "effects", "voices"};
            // Lets tests switch the lowering of music on and off through the parameter "ducking".
            game.settingKeys.soundChoiceKeyA = "ducking";
        });
        Step();
    }

    // Serves both for an object in the scene and for the sleeping template that the core gets.
    static GameObject& MakeStory(GameObject& object) {
        object.AddComponent<AdvanceController>();
        object.AddComponent<GameStateController>();
        return object;
    }
    static void AddStory() { MakeStory(GameObject::New("story")); }
    /// The core, for what only it can say.
    SystemCore& AddCore() {
        // The fixture owns the template, which has to last as long as the core may use it.
        scenePrefab = Owned<GameObject>(&MakeStory(GameObject::NewAsleep("scene")));
        return Add<SystemCore>([&](SystemCore& core) {
            core.scenePrefab = scenePrefab;
            core.threadIds = {4096};
        });
    }

    void StepUntilHeard(int slot) {
        StepUntil([&] {
            // The channel is fetched anew in each frame, since it may not exist yet or may have
            // been replaced while the sound loads.
            const auto channel = AudioSystem::GetChannel(slot);
            return channel && channel->GetComponent<AudioSource>()->IsPlaying();
        });
    }
    static std::string CueOn(int slot) {
        const auto channel = AudioSystem::GetChannel(slot);
        // An empty name means that the slot has no channel, so it can be compared without asking
        // first.
        return channel ? channel->cueName : "";
    }
    static bool PlayBgm(const std::string& name, float fadeOut = 0, float fadeIn = 0) {
        // Looped, without delay and at full level.
        return SoundApi::PlayBgm(name, true, fadeOut, fadeIn, 0, 1);
    }

    Ref<SoundManager> manager;
    Ref<GameMain> main;

private:
    Owned<GameObject> scenePrefab;
};

}  // namespace mirelane
