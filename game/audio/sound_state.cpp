#include "game/audio/sound_manager.h"
#include "game/core/system_api.h"

// The sound in snapshots. What is read back begins anew: a line that the player returns to is spoken again.
namespace mirelane {
namespace {

constexpr float loopFadeIn = 0.5f;  // seconds

void Vacate(SoundCue& slot) {
    AudioSystem::StopChannel(slot.id, 0);  // also what fades out
    slot.ResetToIdle(true);
}

/// After its slot was given the saved cue again.
void Resume(SoundCue* slot, const SoundRecord& saved) {
    if (!slot) return;
    // On the way back, each line begins its water anew.
    if (saved.loop && !SystemApi::IsReturnRequested()) slot->SetFadeIn(1, loopFadeIn, 0);
    slot->SetPan(saved.pan, 0);
    slot->SetMute(saved.muted);
    for (const std::int32_t key : saved.links) slot->AddLink(key);
    slot->SetOptionKey(saved.savedOptionKey);
}

}  // namespace

void SoundManager::WriteState(ByteStreamWriter& writer) {
    writer.Value(duckLevel, defaultFadeOut, duckTime, currentBgm);
    for (SoundCue& slot : slots) {
        writer.Value(slot);
        slot.savedOptionKey.clear();  // only the first snapshot of a voice carries it
    }
}

void SoundManager::ReadState(ByteStreamReader& reader) {
    float savedDuckLevel, savedFadeOut, savedDuckTime;
    std::int32_t savedBgm;
    reader.Value(savedDuckLevel, savedFadeOut, savedDuckTime, savedBgm);
    // A record belongs to the slot at its place, whatever slot and kind it says it is.
    std::vector<SoundRecord> records(slots.size());
    for (SoundRecord& record : records) reader.Value(record);

    duckLevel = savedDuckLevel;
    defaultFadeOut = savedFadeOut;
    duckTime = savedDuckTime;
    voiceHistory.clear();
    const SoundCue* bgmSlot = Find(savedBgm);
    const bool hasBgm = bgmSlot && bgmSlot->kind == SoundKind::Music && At(records, savedBgm).IsPlaying();
    const SoundRecord* bgm = hasBgm ? &At(records, savedBgm) : nullptr;
    if (SystemApi::IsReturnRequested())
        ReadBgmKeepingCurrent(bgm);
    else
        ReadBgm(bgm);
    ReadSe(records);
    ReadVoices(records);
    replayOnRestore = true;
}

void SoundManager::ReadBgm(const SoundRecord* saved) {
    Visit(SoundKind::Music, -1, Vacate);
    currentBgm = 0;
    if (!saved) return;
    PlayBgm(saved->name, saved->loop, 0, 0, 0, saved->level);
    Resume(CurrentBgm(), *saved);
}

void SoundManager::ReadBgmKeepingCurrent(const SoundRecord* saved) {
    if (!saved || CurrentBgm()->name != saved->name) ReadBgm(saved);
}

void SoundManager::ReadSe(const std::vector<SoundRecord>& records) {
    Visit(SoundKind::Effect, -1, [&](SoundCue& slot) {
        Vacate(slot);
        const SoundRecord& saved = At(records, slot.id);
        if (!saved.name.empty() && saved.IsPlaying() && (saved.loop || replayOnRestore))
            Resume(PlaySe(slot.id, saved.name, saved.loop, saved.level), saved);
    });
}

void SoundManager::ReadVoices(const std::vector<SoundRecord>& records) {
    Visit(SoundKind::Voice, -1, [&](SoundCue& slot) {
        Vacate(slot);
        const SoundRecord& saved = At(records, slot.id);
        // One that is over has no slot any more: it takes the first free one, which is this one at the
        // latest.
        if (!saved.name.empty() && replayOnRestore)
            Resume(PlayVoice(saved.inUse ? slot.id : -1, saved.name, saved.level, false), saved);
    });
}

}  // namespace mirelane
