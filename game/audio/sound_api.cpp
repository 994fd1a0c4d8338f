/*
 * Passes the game's sound calls on to the SoundManager and turns its absence into defaults: false,
 * 0, an empty list, or nothing done. A call goes to the manager itself, to one slot looked up by
 * number, or to the slot of the current music. Links, options, stopping and clearing of a single
 * voice insist on a voice's slot. Levels, pans and mutes go by number alone, which is why those
 * for effects simply forward to those for voices. No state is kept here.
 */
#include "game/audio/sound_api.h"

#include "game/audio/sound_manager.h"

namespace mirelane::SoundApi {
namespace {

using enum SoundKind;

// Asked for in each call and not stored, so that a manager that comes or goes later is noticed.
SoundManager* Manager() { return SoundManager::Reach(); }

SoundCue* Slot(int id) { return Manager() ? Manager()->Find(id) : nullptr; }
/// Null for a slot of another kind, too.
SoundCue* Slot(SoundKind kind, int id) {
    SoundCue* slot = Slot(id);
    return slot && slot->kind == kind ? slot : nullptr;
}
// Which slot holds the current music can change with each new tune, so callers look it up afresh
// and must expect null.
SoundCue* Bgm() { return Manager() ? Manager()->CurrentBgm() : nullptr; }

}  // namespace

// Playing

bool PlayBgm(const std::string& name, bool loop, float fadeOut, float fadeIn, float delay, float level) {
    return Manager() && Manager()->PlayBgm(name, loop, fadeOut, fadeIn, delay, level);
}
bool PlayVoice(int id, const std::string& name, float level) {
    return Manager() && Manager()->PlayVoice(id, name, level, false);
}
// Only the last argument differs from PlayVoice; it keeps the voice out of what TakeVoiceHistory
// returns.
bool PlayVoiceUnrecorded(int id, const std::string& name, float level) {
    return Manager() && Manager()->PlayVoice(id, name, level, true);
}
bool PlaySe(int id, const std::string& name, bool loop, float level) {
    return Manager() && Manager()->PlaySe(id, name, loop, level);
}
void AddVoiceLink(int id, std::int32_t actorKey) {
    // A slot of another kind is passed over: number 4 belongs to the effects, so nothing is linked
    // there.
    if (SoundCue* slot = Slot(Voice, id)) slot->AddLink(actorKey);
}
void SetVoiceSource(int id, const std::string& optionKey) {
    if (SoundCue* slot = Slot(Voice, id)) slot->SetOptionKey(optionKey);
}

void Audition(const std::string& name) {
    if (Manager()) Manager()->Audition(name);
}
void EndAudition() {
    if (Manager()) Manager()->EndAudition();
}

// Stopping

void StopBgm(float fadeTime) { With<SoundManager>(&SoundManager::StopBgm, fadeTime); }
void StopVoice(int id) {
    // The 0 is the fade time: a single voice is cut off at once.
    if (SoundCue* slot = Slot(Voice, id)) slot->Stop(0);
}
void StopVoices() { With<SoundManager>(&SoundManager::StopVoices); }
void StopSe(int id, float fadeTime) {
    // A slot that was found proves that there is a manager, so the pointer needs no test of its
    // own. The slot's kind isn't checked here.
    if (Slot(id)) Manager()->StopSe(id, fadeTime);
}
void StopAllSe(float fadeTime) { With<SoundManager>(&SoundManager::StopAllSe, fadeTime); }
void StopAll(float fadeTime) { With<SoundManager>(&SoundManager::StopAll, fadeTime); }
void ClearVoice(int id) {
    if (SoundCue* slot = Slot(Voice, id)) slot->Clear();
}
void ClearVoices() { With<SoundManager>(&SoundManager::ClearVoices); }
void ClearSeSlot(int id, bool all) {
    if (Slot(id)) Manager()->ClearSe(id, all);
}
void ClearSe(bool all) {
    // ClearSe takes either a slot and the flag or the flag alone, so a lambda makes plain which
    // call is meant.
    With<SoundManager>([all](SoundManager& manager) { manager.ClearSe(all); });
}
void SilenceAll(float fadeTime) { With<SoundManager>(&SoundManager::SilenceAll, fadeTime); }
void SilenceSeAndVoices() { With<SoundManager>(&SoundManager::SilenceSeAndVoices); }

// Asking

bool IsBgmPlaying() { return Bgm() && Bgm()->IsPlaying(); }
bool IsSePlaying(int id) { return Manager() && Manager()->IsPlaying(Effect, id); }
bool IsVoicePlaying(int id) { return Manager() && Manager()->IsPlaying(Voice, id); }
bool IsAnyPlaying() { return Manager() && Manager()->IsAnyPlaying(); }
std::vector<int> GetPlayingVoiceChannels() {
    // The first argument is the answer for when there is no manager.
    return With<SoundManager>(std::vector<int>(), &SoundManager::GetPlayingVoiceChannels);
}
std::vector<std::string> TakeVoiceHistory() {
    return With<SoundManager>(std::vector<std::string>(), &SoundManager::TakeVoiceHistory);
}

// Volumes

void FadeBgmTo(float level, float time) { With<SoundManager>(&SoundManager::FadeBgmTo, level, time); }
void FadeVoiceTo(float level, float time) { With<SoundManager>(&SoundManager::FadeVoiceTo, level, time); }
void FadeSeTo(float level, float time) { With<SoundManager>(&SoundManager::FadeSeTo, level, time); }
void SetBgmVolume(float factor, float time) { With<SoundManager>(&SoundManager::SetBgmVolume, factor, time); }
void SetVoiceVolume(int id, float factor, float time) {
    // The kind goes along because -1 stands for all slots of a kind and wouldn't tell which kind
    // is meant.
    With<SoundManager>(&SoundManager::SetFactor, Voice, id, factor, time);
}
void SetSeVolume(int id, float factor, float time) {
    With<SoundManager>(&SoundManager::SetFactor, Effect, id, factor, time);
}
std::vector<float> GetSeVolumes() {
    std::vector<float> factors;
    With<SoundManager>([&](SoundManager& manager) {
        // The factors are listed in the order of the visit, without slot numbers. SetSeVolumes
        // pairs them up again only because it visits the same kind in the same way.
        manager.Visit(Effect, -1, [&](const SoundCue& slot) { factors.push_back(slot.factor); });
    });
    return factors;
}
void SetSeVolumes(const std::vector<float>& factors) {
    With<SoundManager>([&](SoundManager& manager) {
        auto factor = factors.begin();
        manager.Visit(Effect, -1, [&](SoundCue& slot) {
            // Slots beyond the end of the list keep their volume, and surplus factors are ignored.
            // With 0.5 and 1 in the list, the first slot visited gets 0.5, the second gets 1, and
            // the rest don't change. An empty list, which GetSeVolumes gives without a manager,
            // changes nothing.
            if (factor != factors.end()) slot.SetFactor(*factor++, 0);
        });
    });
}
void SetBgmDuckLevel(float level, float time) {
    // Without current music the level is dropped, not kept for the next tune.
    if (Bgm()) Bgm()->SetDuckLevel(level, time);
}

// A sound's own level, pan and mute

float GetBgmLevel() { return Bgm() ? Bgm()->level : 0; }
float GetVoiceLevel(int id) { return Manager() ? Manager()->GetCueVolume(id) : 0; }
float GetSeLevel(int id) { return GetVoiceLevel(id); }
void SetBgmLevel(float level, float time) {
    if (Bgm()) Bgm()->SetVolume(level, time);
}
void SetVoiceLevel(int id, float level, float time) {
    With<SoundManager>(&SoundManager::SetCueVolume, id, level, time);
}
void SetSeLevel(int id, float level, float time) { SetVoiceLevel(id, level, time); }

float GetBgmPan() { return Bgm() ? Bgm()->pan : 0; }
float GetVoicePan(int id) { return Manager() ? Manager()->GetCuePan(id) : 0; }
float GetSePan(int id) { return GetVoicePan(id); }
void FadeBgm(float pan, float time) {
    if (Bgm()) Bgm()->SetPan(pan, time);
}
// FadeCue is handed a pan here, just as FadeBgm is above; a level goes through SetCueVolume
// instead.
void SetVoicePan(int id, float pan, float time) { With<SoundManager>(&SoundManager::FadeCue, id, pan, time); }
void SetSePan(int id, float pan, float time) { SetVoicePan(id, pan, time); }

void MuteBgm(bool muted) {
    if (Bgm()) Bgm()->SetMute(muted);
}
void MuteVoice(int id, bool muted) { With<SoundManager>(&SoundManager::MuteCue, id, muted); }
void MuteSe(int id, bool muted) { MuteVoice(id, muted); }

// Snapshots

void SetReplayOnRestore(bool on) {
    // The flag lives in the manager, so it has to be set before ReadState, and without a manager
    // it isn't remembered.
    if (Manager()) Manager()->replayOnRestore = on;
}
// Without a manager not a single byte is written, not even a mark for an empty piece.
void WriteState(ByteStreamWriter& writer) { With<SoundManager>(&SoundManager::WriteState, writer); }
// Without a manager nothing is read either. A snapshot that was written with one must therefore be
// read with one, or the next reader of the stream would start within the sound's data.
void ReadState(ByteStreamReader& reader) { With<SoundManager>(&SoundManager::ReadState, reader); }

}  // namespace mirelane::SoundApi
