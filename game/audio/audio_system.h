#pragma once

#include "game/audio/audio_channel.h"
#include "game/audio/cue_group.h"
#include "game/foundation/update_dispatcher.h"
#include "game/resources/asset_handle.h"

namespace mirelane {

/// Snapshots keep these numbers.
enum class SoundKind : std::int32_t { Music = 0, Effect = 1, Voice = 2 };

/// Where a loaded group of cues is: that of the interface stays, the other one belongs to the present screen.
enum class CueSlot { Interface, Screen };

/// Owns the channels that music, effects and voices play on, and two groups of cues that need no loading.
/// Without a system nothing sounds, and the answers are the plain defaults.
class AudioSystem final : public SingletonBehaviour<AudioSystem>,
                          public IUpdateHandler,
                          public ILateUpdateHandler {
public:
    /// Prefabs with a CueGroup. The first is the interface's.
    std::vector<LocalizedAssetRef> cueGroups;
    float groupVolume = 1;  // of all their cues

    // Channels. They are numbered by who plays on them, and gone some time after their cue has ended.

    static Ref<AudioChannel> GetChannel(int number, bool create = false);
    /// Replaces what the channel plays. The same cue in capitals plays on, so a script may ask for it again.
    static Ref<AudioChannel> Play(int number, const std::string& cueName, CueBundle from);
    /// A cue with a bundle file of its own: the voice HELLO lies in "voice-hello".
    static Ref<AudioChannel> PlayFromStreaming(int number, SoundKind kind, const std::string& cueName);
    static void StopChannel(int number, float fadeTime);
    static void StopAll(float fadeTime);
    /// Beside the channels' own mutes. Later ones start muted, too.
    static void SetMuteAll(bool muted);

    // Cues that need no loading. See CueGroup for what is answered.

    static int PlayCue(int source, std::string_view name, int priority = -1, float volume = 1,
                       CueSlot slot = CueSlot::Interface);
    static int PlayCueAny(std::string_view name, float volume = 1, CueSlot slot = CueSlot::Interface);
    // By the clip's place in its group.
    static int PlayGroupClipOn(int source, int clip, int priority = -1, float volume = 1,
                               CueSlot slot = CueSlot::Interface);
    static int PlayGroupClip(int clip, float volume = 1, CueSlot slot = CueSlot::Interface);
    static void StopCue(int source, CueSlot slot = CueSlot::Interface);
    static bool IsCuePlaying(int source, CueSlot slot = CueSlot::Interface);
    /// The group of that number replaces the one in the screen's slot. A wrong number changes nothing.
    static void LoadSwapGroup(int group);
    /// A group is being loaded.
    static bool IsBusy();

    void Awake() override { CheckInstance(); }
    void Start() override;
    void OnDestroy() override;
    void OnUpdate(int group) override;
    void OnLateUpdate(int group) override;
    static void Describe(auto& v) {
        v.Field("cueGroups", &AudioSystem::cueGroups);
        v.Field("groupVolume", &AudioSystem::groupVolume);
    }

private:
    struct LoadedGroup {
        Owned<AssetHandle> assets = MakeOwned<AssetHandle>();
        Ref<CueGroup> cues;
    };

    Ref<AudioChannel> CreateChannel(int number);
    Task<> LoadGroupAsync(CueSlot slot, LocalizedAssetRef from);
    static Ref<CueGroup> GroupIn(CueSlot slot);
    static float WithGroupVolume(float volume);

    KeyedTable<int, Ref<AudioChannel>> channels;
    std::vector<Ref<AudioChannel>> pool;
    bool allMuted = false;
    std::array<LoadedGroup, 2> groups;  // by slot
    bool isBusy = false;
};

}  // namespace mirelane
