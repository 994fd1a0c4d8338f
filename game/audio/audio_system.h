#pragma once

#include <deque>
#include <functional>

#include "game/audio/audio_channel.h"
#include "game/audio/cue_group.h"
#include "game/foundation/update_dispatcher.h"
#include "game/resources/asset_handle.h"

namespace mirelane {

/// Snapshots keep these numbers.
enum class SoundKind : std::int32_t { Music = 0, Effect = 1, Voice = 2 };

/// Where a loaded group of cues is: that of the interface stays, the other one belongs to the present screen.
enum class CueSlot { Interface, Screen };

/// A prefab with a CueGroup: out of an archive's bundle, else out of the bundle file of that name. The prefab
/// that it holds itself counts only where it has no names.
using CueGroupDef = LocalizedAssetRef;

/// Owns the channels that music, effects and voices play on, and two groups of cues that need no loading.
/// Without a system nothing sounds, and the answers are the plain defaults.
class AudioSystem final : public SingletonBehaviour<AudioSystem>,
                          public IUpdateHandler,
                          public ILateUpdateHandler {
public:
    /// The first is the interface's.
    std::vector<CueGroupDef> cueGroups;
    float groupVolume = 1;                   // of all their cues
    std::array<std::string, 3> bundleNames;  // the archives of PlayFromBundleList
    // What the objects of channels and groups stand below; without these, this one.
    std::array<Ref<GameObject>, 3> kindParents;  // by SoundKind
    Ref<GameObject> poolParent, cueGroupParent;

    // Channels. They are numbered by who plays on them, and gone some time after their cue has ended.

    static Ref<AudioChannel> GetChannel(int number, bool create = false);
    static Ref<AudioChannel> FindChannel(int number) { return GetChannel(number); }
    /// The channel is neither stopped nor used again.
    static void RemoveChannel(int number);
    /// False, and nothing changes, for a number that is no kind.
    static bool AttachToKind(SoundKind kind, AudioChannel& channel);
    /// Whether the channel has the cue of that name, in capitals. Any other cue on it is stopped.
    static bool CheckChannelCue(int number, std::string_view cueName);

    // These replace what the channel plays. The same cue in capitals plays on, so a script may ask for it
    // again.

    /// A cue with a bundle file of its own: the voice HELLO lies in "voice-hello".
    static Ref<AudioChannel> PlayFromStreaming(int number, SoundKind kind, const std::string& cueName,
                                               bool play = true, bool loop = false, float volume = 1);
    static Ref<AudioChannel> PlayFromBytes(int number, SoundKind kind, const std::string& cueName,
                                           const Bytes& file, bool play = true, bool loop = false,
                                           float volume = 1);
    static Ref<AudioChannel> PlayFromBundle(int number, SoundKind kind, const std::string& cueName,
                                            Owned<Bundle> own, bool play = true, bool loop = false,
                                            float volume = 1);
    static Ref<AudioChannel> PlayFromResource(int number, SoundKind kind, const std::string& cueName,
                                              const ResourceHandlePtr& lent, bool play = true,
                                              bool loop = false, float volume = 1);
    static Ref<AudioChannel> PlayFromBundleList(int number, SoundKind kind, int archive, int resourceKind,
                                                const std::string& cueName, bool play = true,
                                                bool loop = false, float volume = 1);
    static void StopChannel(int number, float fadeTime);
    static void StopAll(float fadeTime);
    /// Sets the own mute of each channel, which ends with its cue.
    static void MuteAll(bool muted);
    /// Mutes all channels, whatever their own mutes say. Later ones start muted, too.
    static void SetMuteAll(bool muted);

    // A number without a channel answers false or 0, and nothing can be set on it.

    static bool IsChannelActive(int number) { return Of(number, false, &AudioChannel::HasSound); }
    /// Loaded, but not to play yet.
    static bool IsChannelWaiting(int number) {
        return Of(number, false, [](auto& it) { return it.IsLoaded() && !it.autoPlay; });
    }
    static bool IsChannelMuted(int number) { return Of(number, false, &AudioChannel::mutedWithAll); }
    static bool GetChannelLoop(int number) { return Of(number, false, &AudioChannel::loop); }
    static float GetChannelVolume(int number) {
        return Of(number, 0.0f, [](auto& it) { return it.volume.value; });
    }
    static float GetChannelGain(int number) {
        return Of(number, 0.0f, [](auto& it) { return it.gain.value; });
    }
    static float GetChannelPan(int number) {
        return Of(number, 0.0f, [](auto& it) { return it.pan.value; });
    }
    static void PauseChannel(int number, bool on) {
        On(number, [&](auto& it) { it.paused = on; });
    }
    static void MuteChannel(int number, bool on) {
        On(number, [&](auto& it) { it.muted = on; });
    }
    static void SetChannelLoop(int number, bool on) {
        On(number, [&](auto& it) { it.loop = on; });
    }
    static void SetChannelVolume(int number, float to, float time) {
        On(number, [&](auto& it) { it.volume.Set(to, time); });
    }
    static void SetChannelGain(int number, float to, float time) {
        On(number, [&](auto& it) { it.gain.Set(to, time); });
    }
    static void SetChannelPan(int number, float to, float time) {
        On(number, [&](auto& it) { it.pan.Set(to, time); });
    }
    /// Has the channel fade in from silence; only before its cue is loaded.
    static void SetChannelFadeIn(int number, float level, float time, float delay);

    // Cues that need no loading. See CueGroup for what is answered.

    static int PlayGroupCueOn(CueSlot slot, int source, std::string_view name, int priority, float volume);
    static int PlayGroupCue(CueSlot slot, std::string_view name, float volume);
    // These name a clip by its place in the group.
    static int PlayGroupClipOn(CueSlot slot, int source, int clip, int priority = -1, float volume = 1);
    static int PlayGroupClip(CueSlot slot, int clip, float volume = 1);
    static void StopGroupSource(CueSlot slot, int source);
    static bool IsGroupSourcePlaying(CueSlot slot, int source);

    // The same on the interface's group,
    static int PlayCue(int source, std::string_view name, int priority = -1, float volume = 1) {
        return PlayGroupCueOn(CueSlot::Interface, source, name, priority, volume);
    }
    static int PlayCueAny(std::string_view name, float volume = 1) {
        return PlayGroupCue(CueSlot::Interface, name, volume);
    }
    static void StopCue(int source) { StopGroupSource(CueSlot::Interface, source); }
    static bool IsCuePlaying(int source) { return IsGroupSourcePlaying(CueSlot::Interface, source); }
    // and on the screen's.
    static int PlaySwapCue(int source, std::string_view name, int priority = -1, float volume = 1) {
        return PlayGroupCueOn(CueSlot::Screen, source, name, priority, volume);
    }
    static int PlaySwapCueAny(std::string_view name, float volume = 1) {
        return PlayGroupCue(CueSlot::Screen, name, volume);
    }
    static void StopSwapCue(int source) { StopGroupSource(CueSlot::Screen, source); }
    static bool IsSwapCuePlaying(int source) { return IsGroupSourcePlaying(CueSlot::Screen, source); }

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
        v.Field("bundleNames", &AudioSystem::bundleNames);
        v.Field("kindParents", &AudioSystem::kindParents);
        v.Field("poolParent", &AudioSystem::poolParent);
        v.Field("cueGroupParent", &AudioSystem::cueGroupParent);
    }

private:
    struct CueGroupSlot {
        CueBundle lent;                 // out of an archive, or
        Owned<AssetBundleEntry> entry;  // a file of its own
        Ref<CueGroup> cues;
    };

    template <class Result>
    static Result Of(int number, Result none, auto get) {
        const auto channel = FindChannel(number);
        return channel ? std::invoke(get, *channel) : none;
    }
    static void On(int number, auto change) {
        if (const auto channel = FindChannel(number)) change(*channel);
    }
    /// `load` gives the channel its cue, unless it has that already.
    static Ref<AudioChannel> PlayAs(int number, SoundKind kind, const std::string& cueName, bool play,
                                    bool loop, float volume, const std::function<void(AudioChannel&)>& load);

    void MoveBelow(const Ref<GameObject>& parent, Component& child);
    void AddToPool(const Ref<AudioChannel>& channel);
    bool ReturnIfFree(const Ref<AudioChannel>& channel);
    void GrowPool();
    Ref<AudioChannel> CreateChannel(int number);
    Task<> LoadGroupAsync(CueSlot slot, CueGroupDef from);
    Task<> ReleaseGroupAsync(CueSlot slot);
    static Ref<CueGroup> GroupIn(CueSlot slot);
    static float WithGroupVolume(float volume);

    KeyedTable<int, Ref<AudioChannel>> channels;
    std::deque<Ref<AudioChannel>> pool;  // the one that has rested longest comes first
    bool allMuted = false;
    std::array<CueGroupSlot, 2> groups;  // by slot
    bool isBusy = false;
};

}  // namespace mirelane
