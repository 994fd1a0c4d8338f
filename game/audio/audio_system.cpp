#include "game/audio/audio_system.h"

#include "engine/assets/files.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/prefab/prefab.h"
#include "engine/tasks/waits.h"
#include "game/foundation/utilities/scoped_value.h"

namespace mirelane {
namespace {

const Registered<AudioSystem> registeredAudioSystem;

constexpr int groupOfSound = 4;

constexpr std::array<std::string_view, 3> filePrefixes{"music-", "effect-", "voice-"};  // by SoundKind

}  // namespace

void AudioSystem::Start() {
    UpdateDispatcher::AddUpdateHandler(groupOfSound, this);
    UpdateDispatcher::AddLateUpdateHandler(groupOfSound, this);
    if (!cueGroups.empty()) LoadGroupAsync(CueSlot::Interface, cueGroups.front());
}

void AudioSystem::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    UpdateDispatcher::RemoveUpdateHandler(groupOfSound, this);
    UpdateDispatcher::RemoveLateUpdateHandler(groupOfSound, this);
}

void AudioSystem::OnUpdate(int) {
    for (const LoadedGroup& group : groups)
        if (group.cues) group.cues->Step();
    for (auto& [number, channel] : channels) channel->Step();
}

void AudioSystem::OnLateUpdate(int) {
    for (const LoadedGroup& group : groups)
        if (group.cues) group.cues->LateStep();
    channels.RemoveValuesWhere([this](const Ref<AudioChannel>& channel) {
        if (channel->HasSound()) return false;
        pool.push_back(channel);
        return true;
    });
}

// Channels

Ref<AudioChannel> AudioSystem::CreateChannel(int number) {
    if (pool.empty()) pool.emplace_back(&GameObject::New("channel", transform).AddComponent<AudioChannel>());
    const Ref<AudioChannel> channel = pool.back();
    pool.pop_back();
    channel->number = number;
    channel->mutedWithAll = allMuted;
    return channels.Set(number, channel);
}

Ref<AudioChannel> AudioSystem::GetChannel(int number, bool create) {
    return With<AudioSystem>(Ref<AudioChannel>(), [&](AudioSystem& system) {
        const Ref<AudioChannel> channel = system.channels.TryGetOrNull(number);
        return channel || !create ? channel : system.CreateChannel(number);
    });
}

Ref<AudioChannel> AudioSystem::Play(int number, const std::string& cueName, CueBundle from) {
    const Ref<AudioChannel> channel = GetChannel(number, true);
    const bool isPlaying = channel && channel->HasSound() && channel->cueName == Upper(cueName);
    if (channel && !isPlaying) channel->Play(cueName, std::move(from));
    return channel;
}

Ref<AudioChannel> AudioSystem::PlayFromStreaming(int number, SoundKind kind, const std::string& cueName) {
    const auto prefix = At(filePrefixes, static_cast<int>(kind));
    const std::string file = std::string(prefix) + Lower(cueName) + ".bundle";
    return Play(number, cueName, CueBundle(BundleRequest::File(Inside(Files::ContentFolder(), file))));
}

void AudioSystem::StopChannel(int number, float fadeTime) {
    if (const auto channel = GetChannel(number)) channel->Stop(fadeTime);
}

void AudioSystem::StopAll(float fadeTime) {
    With<AudioSystem>([&](AudioSystem& system) {
        for (auto& [number, channel] : system.channels) channel->Stop(fadeTime);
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
    return With<AudioSystem>(
        Ref<CueGroup>(), [&](AudioSystem& system) { return At(system.groups, static_cast<int>(slot)).cues; });
}

float AudioSystem::WithGroupVolume(float volume) { return Clamp01(volume * Instance()->groupVolume); }

int AudioSystem::PlayCue(int source, std::string_view name, int priority, float volume, CueSlot slot) {
    const auto cues = GroupIn(slot);
    return cues ? cues->PlayOn(source, name, priority, WithGroupVolume(volume)) : -1;
}

int AudioSystem::PlayCueAny(std::string_view name, float volume, CueSlot slot) {
    const auto cues = GroupIn(slot);
    return cues ? cues->Play(name, WithGroupVolume(volume)) : -1;
}

int AudioSystem::PlayGroupClipOn(int source, int clip, int priority, float volume, CueSlot slot) {
    const auto cues = GroupIn(slot);
    return cues ? cues->PlayClipOn(source, clip, priority, WithGroupVolume(volume)) : -1;
}

int AudioSystem::PlayGroupClip(int clip, float volume, CueSlot slot) {
    const auto cues = GroupIn(slot);
    return cues ? cues->PlayClip(clip, WithGroupVolume(volume)) : -1;
}

void AudioSystem::StopCue(int source, CueSlot slot) {
    if (const auto cues = GroupIn(slot)) cues->Stop(source);
}

bool AudioSystem::IsCuePlaying(int source, CueSlot slot) {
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

Task<> AudioSystem::LoadGroupAsync(CueSlot slot, LocalizedAssetRef from) {
    if (isBusy) co_await Until([this] { return !isBusy; });
    const ScopedValue loading(isBusy, true);
    LoadedGroup& group = At(groups, static_cast<int>(slot));
    if (group.cues) Destroy(group.cues->gameObject);
    group.cues = nullptr;
    co_await group.assets->LoadAsync(from);
    if (!group.assets->asset) throw Error("there is no cue group " + from.prefabName);
    group.cues = Instantiate(group.assets->asset, transform).GetComponent<CueGroup>();
}

}  // namespace mirelane
