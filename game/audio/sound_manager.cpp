/*
 * Shares out the numbered slots among music, effects and voices, and decides when a loaded sound
 * may begin. Play calls hand a cue to a slot; each frame Step first sets `mayStart` where music or
 * voices are ready, then steps the slots, which act on it in the same frame. LateStep follows with
 * forgetting ended music and lowering the current track under voices. The player's gains and the
 * music volume are kept here, because a newly assigned slot has to be given them again.
 */
#include "game/audio/sound_manager.h"

#include "engine/base/text.h"
#include "game/core/advance_api.h"
#include "game/core/game_main.h"
#include "game/core/game_state_controller.h"
#include "game/core/system_api.h"
#include "game/foundation/parameters.h"

namespace mirelane {
namespace {

const Registered<SoundManager> registeredSoundManager;

// Without a config store the music is never lowered.
bool IsDuckingEnabled() {
    const SettingKeys* keys = GameMain::GetConfigStore();
    return keys && Parameters::GetInt(keys->soundChoiceKeyA) != 0;
}

}  // namespace

// Ids count on across the kinds: with 4, 6 and 6 slots, music has 0 to 3, effects 4 to 9 and
// voices 10 to 15. Find relies on the id being the place, and `currentBgm` on music coming first.
void SoundManager::Awake() {
    if (!CheckInstance()) return;
    Story::sound = this;
    for (const SoundKind kind : {SoundKind::Music, SoundKind::Effect, SoundKind::Voice})
        for (int i = 0; i < At(slotCounts, static_cast<int>(kind)); ++i)
            slots.emplace_back(static_cast<int>(slots.size()), kind);
}

SoundCue* SoundManager::Find(int id) { return id >= 0 && id < std::ssize(slots) ? &At(slots, id) : nullptr; }

bool SoundManager::IsPlaying(SoundKind kind, int id) const {
    return std::ranges::any_of(slots, [&](const SoundCue& slot) {
        const bool isAsked = slot.kind == kind && (id < 0 || slot.id == id);
        return isAsked && slot.IsPlaying() && (kind != SoundKind::Voice || !slot.IsSilenced());
    });
}

// Unlike IsPlaying, this also lists silenced voices.
std::vector<int> SoundManager::GetPlayingVoiceChannels() {
    std::vector<int> playing;
    Visit(SoundKind::Voice, -1, [&](const SoundCue& slot) {
        if (slot.IsPlaying()) playing.push_back(slot.id);
    });
    return playing;
}

// Playing

bool SoundManager::PlayBgm(const std::string& name, bool loop, float fadeOut, float fadeIn, float delay,
                           float level) {
    SoundCue* slot = CurrentBgm();
    if (!slot) return false;
    // Compared without regard to case. A track that has ended keeps its name until ClearIdleBgm,
    // and up to then counts as still there.
    if (Upper(slot->name) == Upper(name)) return true;
    const bool isUnheard = SystemApi::IsFastForward();
    if (slot->IsPlaying()) {
        // The old track stays in its slot and plays on until StartPendingBgm stops it. The music
        // slots are used in a ring: with 4 of them, 3 is followed by 0.
        currentBgm = (currentBgm + 1) % At(slotCounts, static_cast<int>(SoundKind::Music));
        slot = CurrentBgm();
    }
    slot->Assign(name, false, loop, level);
    // Assign keeps the slot's old factor, which SilenceAll may have set to 0.
    slot->SetFactor(bgmVolume, 0);
    slot->FadeTo(At(gains, static_cast<int>(SoundKind::Music)), 0);
    if (!isUnheard && fadeIn > 0) slot->SetFadeIn(1, fadeIn, delay);
    bgmFadeOut = fadeOut;
    // The new sound starts with a duck level of 1, so UpdateVoiceDucking has to lower it afresh if
    // somebody is speaking.
    isDucked = false;
    return true;
}

SoundCue* SoundManager::PlayOn(SoundKind kind, int id, const std::string& name, bool loop, float level) {
    const auto found = std::ranges::find_if(slots, [&](const SoundCue& slot) {
        // A slot that is still fading out counts as in use when any will do, but may be asked for
        // by its number; the new cue then waits for the fade to end.
        return slot.kind == kind && (id < 0 ? !slot.inUse : slot.id == id);
    });
    if (found == slots.end()) return nullptr;
    if (found->IsPlaying()) {
        found->Stop(0);
        return nullptr;
    }
    // Effects start by themselves once loaded, voices wait for StartReadyVoices.
    found->Assign(name, kind == SoundKind::Effect, loop, level);
    found->FadeTo(At(gains, static_cast<int>(kind)), 0);
    return &*found;
}

SoundCue* SoundManager::PlayVoice(int id, const std::string& name, float level, bool unrecorded) {
    SoundCue* slot = PlayOn(SoundKind::Voice, id, name, false, level);
    if (!slot) return nullptr;
    slot->SetFactor(1, 0);
    // Recorded only once a slot was found, so a caller that got null and asks again doesn't enter
    // the line twice.
    if (!unrecorded && !name.empty()) voiceHistory.push_back(name);
    return slot;
}

SoundCue* SoundManager::PlaySe(int id, const std::string& name, bool loop, float level) {
    return PlayOn(SoundKind::Effect, id, name, loop, level);
}

void SoundManager::StopBgm(float fadeTime) {
    Visit(SoundKind::Music, -1, [&](SoundCue& slot) {
        slot.Stop(fadeTime);
        // With the name gone, the same track can be asked for again while it still fades out.
        slot.Clear();
    });
    // The next track goes to slot 0 and, if that one is still fading out, waits there for silence.
    currentBgm = 0;
}

void SoundManager::StopSe(int id, float fadeTime) {
    Visit(SoundKind::Effect, id, [&](SoundCue& slot) {
        slot.Stop(fadeTime);
        slot.Clear();
    });
}

void SoundManager::StopAll(float fadeTime) {
    StopBgm(fadeTime);
    StopVoicesOver(fadeTime);
    StopAllSe(fadeTime);
}

void SoundManager::Audition(const std::string& name) {
    EndAudition();
    const SoundCue* own = CurrentBgm();
    // The player chose the tune that the story is playing: with the audition ended,
    // MakeWayForAudition brings that one back.
    if (own && Upper(own->name) == Upper(name)) return;
    audition.Assign(name, true, true, 1);
    audition.SetFadeIn(1, defaultFadeOut, 0);
    audition.FadeTo(At(gains, static_cast<int>(SoundKind::Music)), 0);
}

void SoundManager::SilenceAll(float fadeTime) {
    // Music and effects run on unheard. `bgmVolume` is untouched, so the next track is audible
    // again.
    for (const SoundKind kind : {SoundKind::Music, SoundKind::Effect}) SetFactor(kind, -1, 0, fadeTime);
    StopVoicesOver(fadeTime);
}

void SoundManager::SetFactor(SoundKind kind, int id, float factor, float time) {
    Visit(kind, id, [&](SoundCue& slot) { slot.SetFactor(factor, time); });
}

void SoundManager::SetCueFactor(int id, float factor, float time) {
    if (SoundCue* slot = Find(id)) slot->SetFactor(factor, time);
}

void SoundManager::SetCueVolume(int id, float level, float time) {
    if (SoundCue* slot = Find(id)) slot->SetVolume(level, time);
}

void SoundManager::FadeCue(int id, float pan, float time) {
    if (SoundCue* slot = Find(id)) slot->SetPan(pan, time);
}

void SoundManager::MuteCue(int id, bool muted) {
    if (SoundCue* slot = Find(id)) slot->SetMute(muted);
}

void SoundManager::SetBgmVolume(float factor, float time) {
    bgmVolume = factor;
    SetFactor(SoundKind::Music, -1, factor, time);
}

void SoundManager::FadeTo(SoundKind kind, float level, float time) {
    // Kept for sounds that are assigned later.
    At(gains, static_cast<int>(kind)) = level;
    Visit(kind, -1, [&](SoundCue& slot) {
        // Effects and voices that are fading out keep their gain; music follows the setting even
        // then.
        if (kind == SoundKind::Music || slot.IsPlaying()) slot.FadeTo(level, time);
    });
    if (kind == SoundKind::Music) audition.FadeTo(level, time);
}

// The frame. While the story runs through unseen, nothing new begins.

void SoundManager::Step(float) {
    if (!SystemApi::IsFastForward()) {
        StartPendingBgm();
        if (!SystemApi::IsReturnRequested()) StartReadyVoices();
    }
    for (SoundCue& slot : slots) slot.Step();
    audition.Step();
    MakeWayForAudition();
}

/// Once it can't be heard, the story's own tune waits.
void SoundManager::MakeWayForAudition() {
    const auto channel = AudioSystem::FindChannel(currentBgm);
    if (!channel) return;
    const float wanted = audition.IsPlaying() ? 0 : 1;
    // Set only when the goal changes, or the fade would start over in every frame. A new track's
    // own fade-in to 1 is left alone as well.
    if (channel->fadeIn.Target() != wanted) channel->fadeIn.Set(wanted, defaultFadeOut);
    // The value alone would not do: a track that is just fading in can stand at 0, too, and must
    // not be paused.
    channel->paused = CurrentBgm()->paused || (wanted == 0 && channel->fadeIn.value == 0);
}

/// Only when the new music is loaded does the old one make way.
void SoundManager::StartPendingBgm() {
    SoundCue* current = CurrentBgm();
    // `mayStart` makes this happen once for each track.
    if (!current || current->mayStart || !current->IsReady()) return;
    current->mayStart = true;
    Visit(SoundKind::Music, -1, [&](SoundCue& slot) {
        // The old tracks play on up to this point, so a slow load leaves no gap. Those already
        // stopping are not affected.
        if (&slot != current) slot.Stop(bgmFadeOut > 0 ? bgmFadeOut : defaultFadeOut);
    });
}

void SoundManager::StartReadyVoices() {
    Visit(SoundKind::Voice, -1, [](SoundCue& slot) { slot.mayStart |= slot.IsReady(); });
}

void SoundManager::LateStep() {
    if (SystemApi::IsFastForward()) return;
    // Otherwise PlayBgm would take a track that has ended for the present one and not play it
    // again.
    ClearIdleBgm();
    if (GameStateController::HasInstance()) UpdateVoiceDucking();
}

void SoundManager::ClearIdleBgm() {
    Visit(SoundKind::Music, -1, [](SoundCue& slot) {
        if (!slot.IsPlaying()) slot.Clear();
    });
}

/// While the player goes back, those that have not begun wait for him to stay at their line.
void SoundManager::SilenceSkippedVoices() {
    if (!AdvanceApi::IsAdvanceModeActive() || SystemApi::IsOverlayOpen()) return;
    const bool goesBack = SystemApi::IsReturnRequested();
    Visit(SoundKind::Voice, -1, [&](SoundCue& slot) {
        // Going back stops voices that were allowed to start and spares the others; going forward
        // stops them all.
        if (slot.mayStart || !goesBack) slot.Stop(0);
    });
}

bool SoundManager::IsSomebodyHeard() const {
    return At(gains, static_cast<int>(SoundKind::Voice)) > 0 &&
           std::ranges::any_of(slots, [](const SoundCue& slot) {
               // A voice that still waits or loads counts, so the music can sink before the first
               // word.
               return slot.kind == SoundKind::Voice && slot.IsPlaying() && !slot.IsSilenced();
           });
}

void SoundManager::UpdateVoiceDucking() {
    // Comes first, so that voices stopped here no longer hold the music down.
    SilenceSkippedVoices();
    const bool wanted = IsSomebodyHeard() && IsDuckingEnabled();
    // Acts on changes only; a call in every frame would restart the fade.
    if (wanted == isDucked) return;
    isDucked = wanted;
    if (SoundCue* music = CurrentBgm()) music->SetDuckLevel(wanted ? duckLevel : 1, duckTime);
}

// As a part of the story

bool SoundManager::IsAnyPlaying() { return std::ranges::any_of(slots, &SoundCue::IsPlaying); }

bool SoundManager::IsVoicePlaying(std::int32_t id) { return IsPlaying(SoundKind::Voice, id); }

void SoundManager::StopVoicesOver(float fadeTime) {
    Visit(SoundKind::Voice, -1, [fadeTime](SoundCue& slot) { slot.Stop(fadeTime); });
}

void SoundManager::SilenceSeAndVoices() {
    SetFactor(SoundKind::Effect, -1, 0, 0);
    StopVoices();
}

// Stops nothing. Without a name, ReadVoices has nothing to speak again when a later snapshot is
// read.
void SoundManager::ClearVoices() { Visit(SoundKind::Voice, -1, std::mem_fn(&SoundCue::Clear)); }

void SoundManager::ClearSe(int id, bool all) {
    Visit(SoundKind::Effect, id, [&](SoundCue& slot) {
        // A single effect loses its name even while it plays: it is heard to its end, but later
        // snapshots don't bring it back.
        if (all || !slot.loop || !slot.IsPlaying()) slot.Clear();
    });
}

}  // namespace mirelane
