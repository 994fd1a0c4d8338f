#include "game/audio/sound_api.h"

#include "game/audio/sound_manager.h"

namespace mirelane::SoundApi {
namespace {

using enum SoundKind;

SoundManager* Manager() { return SoundManager::HasInstance() ? SoundManager::Instance().Get() : nullptr; }

SoundCue* Slot(int id) { return Manager() ? Manager()->Find(id) : nullptr; }
/// Null for a slot of another kind, too.
SoundCue* Slot(SoundKind kind, int id) {
    SoundCue* slot = Slot(id);
    return slot && slot->kind == kind ? slot : nullptr;
}
SoundCue* Bgm() { return Manager() ? Manager()->CurrentBgm() : nullptr; }

/// Below 0: all slots of the kind.
void SetFactor(SoundKind kind, int id, float factor, float time) {
    if (Manager()) Manager()->Visit(kind, id, [&](SoundCue& slot) { slot.SetFactor(factor, time); });
}

}  // namespace

// Playing

bool PlayBgm(const std::string& name, bool loop, float fadeOut, float fadeIn, float delay, float level) {
    return Manager() && Manager()->PlayBgm(name, loop, fadeOut, fadeIn, delay, level);
}
bool PlayVoice(int id, const std::string& name, float level) {
    return Manager() && Manager()->PlayVoice(id, name, level, false);
}
bool PlayVoiceUnrecorded(int id, const std::string& name, float level) {
    return Manager() && Manager()->PlayVoice(id, name, level, true);
}
bool PlaySe(int id, const std::string& name, bool loop, float level) {
    return Manager() && Manager()->PlaySe(id, name, loop, level);
}
void AddVoiceLink(int id, std::int32_t actorKey) {
    if (SoundCue* slot = Slot(Voice, id)) slot->AddLink(actorKey);
}
void SetVoiceSource(int id, const std::string& optionKey) {
    if (SoundCue* slot = Slot(Voice, id)) slot->SetOptionKey(optionKey);
}

// Stopping

void StopBgm(float fadeTime) {
    if (Manager()) Manager()->StopBgm(fadeTime);
}
void StopVoice(int id) {
    if (SoundCue* slot = Slot(Voice, id)) slot->Stop(0);
}
void StopVoices() {
    if (Manager()) Manager()->StopVoices();
}
void StopSe(int id, float fadeTime) {
    if (Slot(id)) Manager()->StopSe(id, fadeTime);
}
void StopAllSe(float fadeTime) {
    if (Manager()) Manager()->StopSe(-1, fadeTime);
}
void StopAll() {
    if (Manager()) Manager()->Clear();
}
void ClearVoice(int id) {
    if (SoundCue* slot = Slot(Voice, id)) slot->Clear();
}
void ClearVoices() {
    if (Manager()) Manager()->ClearVoices();
}
void ClearSeSlot(int id, bool all) {
    if (Slot(id)) Manager()->ClearSe(id, all);
}
void ClearSe(bool all) {
    if (Manager()) Manager()->ClearSe(-1, all);
}
void SilenceAll() {
    SetFactor(Music, -1, 0, 0);
    SilenceSeAndVoices();
}
void SilenceSeAndVoices() {
    if (Manager()) Manager()->SilenceSeAndVoices();
}

// Asking

bool IsBgmPlaying() { return Bgm() && Bgm()->IsPlaying(); }
bool IsSePlaying(int id) { return Manager() && Manager()->IsPlaying(Effect, id); }
bool IsVoicePlaying(int id) { return Manager() && Manager()->IsPlaying(Voice, id); }
bool IsAnyPlaying() { return Manager() && Manager()->IsAnyPlaying(); }
std::vector<int> GetPlayingVoiceChannels() {
    std::vector<int> playing;
    if (Manager())
        Manager()->Visit(Voice, -1, [&](const SoundCue& slot) {
            if (slot.IsPlaying()) playing.push_back(slot.id);
        });
    return playing;
}
std::vector<std::string> TakeVoiceHistory() {
    return Manager() ? Manager()->TakeVoiceHistory() : std::vector<std::string>();
}

// Volumes

void FadeBgmTo(float level, float time) {
    if (Manager()) Manager()->FadeTo(Music, level, time);
}
void FadeVoiceTo(float level, float time) {
    if (Manager()) Manager()->FadeTo(Voice, level, time);
}
void FadeSeTo(float level, float time) {
    if (Manager()) Manager()->FadeTo(Effect, level, time);
}
void SetBgmVolume(float factor, float time) {
    if (Manager()) Manager()->SetBgmVolume(factor, time);
}
void SetVoiceVolume(int id, float factor, float time) { SetFactor(Voice, id, factor, time); }
void SetSeVolume(int id, float factor, float time) { SetFactor(Effect, id, factor, time); }
void SetBgmDuckLevel(float level, float time) {
    if (Bgm()) Bgm()->SetDuckLevel(level, time);
}

// A sound's own level, pan and mute

float GetBgmLevel() { return Bgm() ? Bgm()->level : 0; }
float GetVoiceLevel(int id) { return Slot(id) ? Slot(id)->level : 0; }
float GetSeLevel(int id) { return GetVoiceLevel(id); }
void SetBgmLevel(float level, float time) {
    if (Bgm()) Bgm()->SetVolume(level, time);
}
void SetVoiceLevel(int id, float level, float time) {
    if (SoundCue* slot = Slot(id)) slot->SetVolume(level, time);
}
void SetSeLevel(int id, float level, float time) { SetVoiceLevel(id, level, time); }

float GetBgmPan() { return Bgm() ? Bgm()->pan : 0; }
float GetVoicePan(int id) { return Slot(id) ? Slot(id)->pan : 0; }
float GetSePan(int id) { return GetVoicePan(id); }
void FadeBgm(float pan, float time) {
    if (Bgm()) Bgm()->SetPan(pan, time);
}
void SetVoicePan(int id, float pan, float time) {
    if (SoundCue* slot = Slot(id)) slot->SetPan(pan, time);
}
void SetSePan(int id, float pan, float time) { SetVoicePan(id, pan, time); }

void MuteBgm(bool muted) {
    if (Bgm()) Bgm()->SetMute(muted);
}
void MuteVoice(int id, bool muted) {
    if (SoundCue* slot = Slot(id)) slot->SetMute(muted);
}
void MuteSe(int id, bool muted) { MuteVoice(id, muted); }

// Snapshots

void SetReplayOnRestore(bool on) {
    if (Manager()) Manager()->replayOnRestore = on;
}
void WriteState(ByteStreamWriter& writer) {
    if (Manager()) Manager()->WriteState(writer);
}
void ReadState(ByteStreamReader& reader) {
    if (Manager()) Manager()->ReadState(reader);
}

}  // namespace mirelane::SoundApi
