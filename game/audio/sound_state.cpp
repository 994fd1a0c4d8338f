#include "game/audio/sound_manager.h"
#include "game/core/system_api.h"

// The sound in snapshots. What is read back begins anew: a line that the player returns to is spoken again.
namespace mirelane {
namespace {

/// After its slot was given the saved cue again.
void Resume(SoundCue* slot, const SoundRecord& saved) {
    if (!slot) return;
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
    voiceHistory.clear();
    std::int32_t savedBgm;
    reader.Value(duckLevel, defaultFadeOut, duckTime, savedBgm);
    // A record belongs to the slot at its place, whatever slot and kind it says it is.
    std::vector<SoundRecord> records(slots.size());
    for (SoundRecord& record : records) reader.Value(record);

    const SoundCue* bgmSlot = Find(savedBgm);
    const bool hasBgm = bgmSlot && bgmSlot->kind == SoundKind::Music && At(records, savedBgm).IsPlaying();
    RestoreBgm(hasBgm ? &At(records, savedBgm) : nullptr);

    for (SoundCue& slot : slots) {
        if (slot.kind == SoundKind::Music) continue;
        AudioSystem::StopChannel(slot.id, 0);  // also what fades out
        slot = SoundCue(slot.id, slot.kind);
    }
    for (int id = 0; id < std::ssize(slots); ++id) {
        const SoundRecord& saved = At(records, id);
        const SoundKind kind = At(slots, id).kind;
        if (saved.name.empty()) continue;
        if (kind == SoundKind::Effect && saved.IsPlaying() && (saved.loop || replayOnRestore))
            Resume(PlaySe(id, saved.name, saved.loop, saved.level), saved);
        // One that is over has no slot any more.
        if (kind == SoundKind::Voice && replayOnRestore)
            Resume(PlayVoice(saved.inUse ? id : -1, saved.name, saved.level, false), saved);
    }
    replayOnRestore = true;
}

void SoundManager::RestoreBgm(const SoundRecord* saved) {
    const SoundCue* current = CurrentBgm();
    if (saved && SystemApi::IsReturnRequested() && current->name == saved->name) return;
    StopBgm(0);
    if (!saved) return;
    PlayBgm(saved->name, saved->loop, 0, 0, 0, saved->level);
    Resume(CurrentBgm(), *saved);
}

}  // namespace mirelane
