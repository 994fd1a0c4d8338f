/*
 * Plays sounds on numbered channels and keeps two groups of short cues ready. A channel is taken
 * from the pool when a number without one is played, is stepped in OnUpdate, and goes back to the
 * pool in OnLateUpdate once it has no sound. The PlayFrom functions lead to PlayAs, which lets a
 * repeated cue run on and otherwise stops, attaches and loads in that order. Group loads are
 * coroutines that share isBusy, so that one waits for another, and a slot is emptied before its
 * new group is loaded.
 */
#include "game/audio/audio_system.h"

#include "engine/base/text.h"
#include "engine/prefab/prefab.h"
#include "engine/tasks/waits.h"
#include "game/foundation/utilities/indexed_object_array.h"
#include "game/foundation/utilities/scoped_value.h"

namespace mirelane {
namespace {

const Registered<AudioSystem> registeredAudioSystem;

constexpr int groupOfSound = 4;

constexpr std::array<std::string_view, 3> kindLabels{"music", "effect", "voice"};  // by SoundKind
// Start fills the pool with this many. If a ninth is needed while eight are in use, CreateChannel
// adds a single one.
constexpr int channelsAhead = 8;
constexpr int cueGroupResourceKind = 3;

}  // namespace

void AudioSystem::Start() {
    UpdateDispatcher::AddUpdateHandler(groupOfSound, this);
    UpdateDispatcher::AddLateUpdateHandler(groupOfSound, this);
    if (!cueGroups.empty()) LoadGroupAsync(CueSlot::Interface, cueGroups.front());
    for (int i = 0; i < channelsAhead; ++i) GrowPool();
}

void AudioSystem::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    // The dispatcher was given a bare pointer to this object in Start, so both entries have to go
    // with it, under the same group number.
    UpdateDispatcher::RemoveUpdateHandler(groupOfSound, this);
    UpdateDispatcher::RemoveLateUpdateHandler(groupOfSound, this);
}

void AudioSystem::OnUpdate(int) {
    for (const CueGroupSlot& group : groups)
        if (group.cues) group.cues->Step();
    for (auto& [number, channel] : channels) channel->Step();
}

void AudioSystem::OnLateUpdate(int) {
    // Forgetting the names started in this frame lets the same cue start again in the next one.
    for (const CueGroupSlot& group : groups)
        if (group.cues) group.cues->LateStep();
    // The predicate has a side effect: it puts the channel into the pool as it answers true. A
    // channel that was created but given no sound by now is taken back as well.
    channels.RemoveValuesWhere([this](const Ref<AudioChannel>& channel) { return ReturnIfFree(channel); });
}

// Channels

void AudioSystem::MoveBelow(const Ref<GameObject>& parent, Component& child) {
    child.transform->SetParent(parent ? &parent->GetTransform() : transform);
}

void AudioSystem::AddToPool(const Ref<AudioChannel>& channel) {
    MoveBelow(poolParent, *channel);
    // Joins at the back while CreateChannel takes from the front, so a channel rests as long as
    // possible before it is used again.
    pool.push_back(channel);
}

bool AudioSystem::ReturnIfFree(const Ref<AudioChannel>& channel) {
    if (channel->HasSound()) return false;
    AddToPool(channel);
    return true;
}

void AudioSystem::GrowPool() {
    AddToPool(&GameObject::New("channel", transform).AddComponent<AudioChannel>());
}

Ref<AudioChannel> AudioSystem::CreateChannel(int number) {
    if (pool.empty()) GrowPool();
    const Ref<AudioChannel> channel = pool.front();
    pool.pop_front();
    channel->number = number;
    // SetMuteAll reaches only the channels in the table, so one that comes out of the pool has to
    // catch up with the present state here.
    channel->mutedWithAll = allMuted;
    return channels.Set(number, channel);
}

Ref<AudioChannel> AudioSystem::GetChannel(int number, bool create) {
    return With<AudioSystem>(Ref<AudioChannel>(), [&](AudioSystem& system) {
        // Without `create`, an unknown number answers null and leaves the table as it is.
        const Ref<AudioChannel> channel = system.channels.TryGetOrNull(number);
        return channel || !create ? channel : system.CreateChannel(number);
    });
}

void AudioSystem::RemoveChannel(int number) {
    // Only the table entry goes. The channel does not return to the pool, is no longer stepped
    // here and is not reached by StopAll; the next play on this number takes another one.
    With<AudioSystem>([&](AudioSystem& system) { system.channels.RemoveIfPresent(number); });
}

bool AudioSystem::AttachToKind(SoundKind kind, AudioChannel& channel) {
    const auto index = static_cast<std::size_t>(kind);
    // A negative kind turns into a huge unsigned index, so this one comparison refuses -1 as well
    // as 3.
    if (index >= kindLabels.size()) return false;
    channel.kindLabel = kindLabels[index];
    With<AudioSystem>([&](AudioSystem& system) { system.MoveBelow(system.kindParents[index], channel); });
    return true;
}

bool AudioSystem::CheckChannelCue(int number, std::string_view cueName) {
    const Ref<AudioChannel> channel = FindChannel(number);
    // Only the name asked for is put in capitals, so the channel must hold its own that way:
    // "hello" matches a channel that has HELLO.
    if (channel && channel->HasSound() && channel->cueName == Upper(cueName)) return true;
    StopChannel(number, 0);
    return false;
}

Ref<AudioChannel> AudioSystem::PlayAs(int number, SoundKind kind, const std::string& cueName, bool play,
                                      bool loop, float volume,
                                      const std::function<void(AudioChannel&)>& load) {
    const Ref<AudioChannel> channel = GetChannel(number, true);
    // A cue that is already there keeps its present loop, volume and play state; the arguments of
    // the repeated call are ignored.
    if (!channel || CheckChannelCue(number, cueName)) return channel;
    // Has to come before `load`, since PlayFromStreaming builds its file name from the kind label
    // that is set here.
    if (!AttachToKind(kind, *channel)) return nullptr;
    load(*channel);
    channel->autoPlay = play;
    channel->loop = loop;
    // A time of 0 sets the volume at once instead of fading to it.
    channel->volume.Set(volume, 0);
    return channel;
}

Ref<AudioChannel> AudioSystem::PlayFromStreaming(int number, SoundKind kind, const std::string& cueName,
                                                 bool play, bool loop, float volume) {
    return PlayAs(number, kind, cueName, play, loop, volume, [&](AudioChannel& channel) {
        // For an effect named "door" this gives "effect-door.bundle".
        channel.LoadFromStreaming(cueName, std::string(channel.kindLabel) + "-" + cueName + ".bundle");
    });
}

Ref<AudioChannel> AudioSystem::PlayFromBytes(int number, SoundKind kind, const std::string& cueName,
                                             const Bytes& file, bool play, bool loop, float volume) {
    return PlayAs(number, kind, cueName, play, loop, volume,
                  [&](AudioChannel& channel) { channel.LoadFromBytes(cueName, file); });
}

Ref<AudioChannel> AudioSystem::PlayFromBundle(int number, SoundKind kind, const std::string& cueName,
                                              Owned<Bundle> own, bool play, bool loop, float volume) {
    return PlayAs(number, kind, cueName, play, loop, volume,
                  [&](AudioChannel& channel) { channel.LoadFromBundle(cueName, std::move(own)); });
}

Ref<AudioChannel> AudioSystem::PlayFromResource(int number, SoundKind kind, const std::string& cueName,
                                                const ResourceHandlePtr& lent, bool play, bool loop,
                                                float volume) {
    CueBundle from(lent);  // gives the reference back, too, when nothing is played from it
    return PlayAs(number, kind, cueName, play, loop, volume,
                  [&](AudioChannel& channel) { channel.Play(cueName, std::move(from)); });
}

Ref<AudioChannel> AudioSystem::PlayFromBundleList(int number, SoundKind kind, int archive, int resourceKind,
                                                  const std::string& cueName, bool play, bool loop,
                                                  float volume) {
    // Instance() is used without a check below, so the system has to be there.
    if (!Reach()) return nullptr;
    const std::string archiveName = IndexedObjectArray::GetAt(Instance()->bundleNames, archive);
    const auto handle = ResourceManager::LoadAssetMarked(archiveName, cueName, resourceKind);
    // Without a handle the channel is not touched, and what it plays goes on. Otherwise
    // PlayFromResource takes over the reference, even if the cue turns out to be playing already.
    return handle ? PlayFromResource(number, kind, cueName, handle, play, loop, volume) : nullptr;
}

void AudioSystem::SetChannelFadeIn(int number, float level, float time, float delay) {
    On(number, [&](AudioChannel& channel) {
        if (channel.IsLoaded()) return;
        channel.delay = delay;
        // Set starts from the present value, so it is first put to 0 at once. With a level of 1
        // and a time of 2 seconds, the value is then 0.25 after half a second.
        channel.fadeIn.Set(0, 0);
        channel.fadeIn.Set(level, time);
    });
}

void AudioSystem::StopChannel(int number, float fadeTime) {
    if (const auto channel = GetChannel(number)) channel->Stop(fadeTime);
}

void AudioSystem::StopAll(float fadeTime) {
    With<AudioSystem>([&](AudioSystem& system) {
        // The channels stay in the table, so that a fade is still stepped; OnLateUpdate takes them
        // out when their sound is gone.
        for (auto& [number, channel] : system.channels) channel->Stop(fadeTime);
    });
}

void AudioSystem::MuteAll(bool muted) {
    With<AudioSystem>([&](AudioSystem& system) {
        for (auto& [number, channel] : system.channels) channel->muted = muted;
    });
}

void AudioSystem::SetMuteAll(bool muted) {
    With<AudioSystem>([&](AudioSystem& system) {
        system.allMuted = muted;
        for (auto& [number, channel] : system.channels) channel->mutedWithAll = muted;
    });
}

// Cues

Ref<CueGroup> AudioSystem::GroupIn(CueSlot slot) {
    // Null without a system and also while the slot is empty, as it is during a load. The callers
    // turn both into -1, false or no action.
    return With<AudioSystem>(
        Ref<CueGroup>(), [&](AudioSystem& system) { return At(system.groups, static_cast<int>(slot)).cues; });
}

// Needs an instance, which the callers ensure by asking GroupIn first. A group volume of 0.5 and a
// cue volume of 0.8 give 0.4, and products above 1 are cut to 1.
float AudioSystem::WithGroupVolume(float volume) { return Clamp01(volume * Instance()->groupVolume); }

int AudioSystem::PlayGroupCueOn(CueSlot slot, int source, std::string_view name, int priority, float volume) {
    const auto cues = GroupIn(slot);
    return cues ? cues->PlayOn(source, name, priority, WithGroupVolume(volume)) : -1;
}

int AudioSystem::PlayGroupCue(CueSlot slot, std::string_view name, float volume) {
    const auto cues = GroupIn(slot);
    return cues ? cues->Play(name, WithGroupVolume(volume)) : -1;
}

int AudioSystem::PlayGroupClipOn(CueSlot slot, int source, int clip, int priority, float volume) {
    const auto cues = GroupIn(slot);
    return cues ? cues->PlayClipOn(source, clip, priority, WithGroupVolume(volume)) : -1;
}

int AudioSystem::PlayGroupClip(CueSlot slot, int clip, float volume) {
    const auto cues = GroupIn(slot);
    return cues ? cues->PlayClip(clip, WithGroupVolume(volume)) : -1;
}

void AudioSystem::StopGroupSource(CueSlot slot, int source) {
    if (const auto cues = GroupIn(slot)) cues->Stop(source);
}

bool AudioSystem::IsGroupSourcePlaying(CueSlot slot, int source) {
    const auto cues = GroupIn(slot);
    return cues && cues->IsPlaying(source);
}

void AudioSystem::LoadSwapGroup(int group) {
    With<AudioSystem>([&](AudioSystem& system) {
        if (group >= 0 && group < std::ssize(system.cueGroups))
            system.LoadGroupAsync(CueSlot::Screen, At(system.cueGroups, group));
    });
}

bool AudioSystem::IsBusy() {
    return With<AudioSystem>(false, [](const AudioSystem& system) { return system.isBusy; });
}

Task<> AudioSystem::ReleaseGroupAsync(CueSlot slot) {
    CueGroupSlot& group = At(groups, static_cast<int>(slot));
    // Taking the group out of the slot first keeps new cues from starting on it during the wait
    // below.
    if (const Ref<CueGroup> cues = std::exchange(group.cues, nullptr)) {
        cues->Stop(-1);
        co_await Until([&] { return !cues->IsPlaying(-1); });
        Destroy(cues->gameObject);
    }
    // Gives back the bundle, and so comes after the sources have stopped and the object made from
    // it has been destroyed.
    group = {};
}

// The definition is taken by value because the coroutine may still need it after the caller's
// argument is gone.
Task<> AudioSystem::LoadGroupAsync(CueSlot slot, CueGroupDef from) {
    if (isBusy) co_await Until([this] { return !isBusy; });
    // Bound to the scope, so the early co_return and the throw below end the busy state, too.
    const ScopedValue loading(isBusy, true);
    co_await ReleaseGroupAsync(slot);
    CueGroupSlot& group = At(groups, static_cast<int>(slot));
    const bool isNamed = !from.assetName.empty() && !from.prefabName.empty();
    // The old group is released by now, so a definition with neither both names nor a prefab just
    // empties the slot.
    if (!isNamed && !from.prefab) co_return;

    Ref<GameObject> prefab = from.prefab;
    const auto handle =
        isNamed ? ResourceManager::LoadAssetMarked(from.bundleName, from.assetName, cueGroupResourceKind)
                : nullptr;
    if (handle) {
        // The slot holds the reference from before the wait until ReleaseGroupAsync, as the group
        // depends on the bundle for as long as it plays.
        group.lent = CueBundle(handle);
        co_await Until([&] { return !handle->IsBusy(); });
        prefab = handle->LoadAsset<GameObject>(from.prefabName);
    } else if (isNamed) {
        // The archive had no such asset, so the bundle file is tried. Its entry is kept in the
        // slot for the same reason as the handle above.
        group.entry = MakeOwned<AssetBundleEntry>();
        const std::string file = BundleFileName(from.assetName);
        co_await group.entry->LoadFromFileAsync(file);
        prefab = AssetLookup::GetTyped<GameObject>(group.entry, from.prefabName);
    }
    if (!prefab) throw Error("there is no cue group " + from.prefabName);
    group.cues = Instantiate(prefab, transform).GetComponent<CueGroup>();
    if (group.cues) MoveBelow(cueGroupParent, *group.cues);
}

}  // namespace mirelane
