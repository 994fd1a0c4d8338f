#pragma once

#include "game/audio/sound_cue.h"
#include "game/core/story/story.h"

namespace mirelane {

/// Plays the game's music, effects and voices on numbered slots: first those for music, where one track fades
/// out while the next one begins, then those for effects, then those for voices. `SoundApi` is the way in for
/// everybody else.
class SoundManager final : public SingletonBehaviour<SoundManager>, public IStorySound {
public:
    // Set by the scene. Snapshots only fit the counts that they were taken with.
    std::array<int, 3> slotCounts{4, 6, 6};  // by SoundKind
    float duckLevel = 0.5f;                  // of the music while somebody speaks
    float duckTime = 1.0f / 6;
    float defaultFadeOut = 0.5f;  // of the old music, where a script gives no time

    /// When a snapshot is read next, what was said and heard in it is heard again.
    bool replayOnRestore = true;
    /// The voices since somebody took them.
    std::vector<std::string> voiceHistory;

    // Slots.

    /// Null for a number that no slot has.
    SoundCue* Find(int id);
    /// The slot of the present music, or of the last.
    SoundCue* CurrentBgm() { return Find(currentBgm); }
    /// Makes the call for the slot of that number, if it is of that kind; below 0 for all of the kind.
    template <class Call>
    void Visit(SoundKind kind, int id, Call call) {
        for (SoundCue& slot : slots)
            if (slot.kind == kind && (id < 0 || slot.id == id)) call(slot);
    }
    /// A number below 0 asks for any slot of the kind. A silenced voice doesn't count.
    bool IsPlaying(SoundKind kind, int id) const;
    /// The same for a slot of any kind.
    bool IsCuePlaying(int id) { return Find(id) && Find(id)->IsPlaying(); }
    std::vector<int> GetPlayingVoiceChannels();

    /// Music that is already there plays on. Else it fades in, after the delay, while the old one fades out.
    bool PlayBgm(const std::string& name, bool loop, float fadeOut, float fadeIn, float delay, float level);
    // These take any free slot for a number below 0. What still plays in the slot is stopped, and the answer
    // is null: then ask again in the next frame.
    SoundCue* PlayVoice(int id, const std::string& name, float level, bool unrecorded);
    SoundCue* PlaySe(int id, const std::string& name, bool loop, float level);
    void StopBgm(float fadeTime);
    /// A number below 0 stops all effects.
    void StopSe(int id, float fadeTime);
    void StopAllSe(float fadeTime) { StopSe(-1, fadeTime); }
    void StopAll(float fadeTime = 0);
    /// Fades over to a tune that the player tries out, and back.
    void Audition(const std::string& name);
    void EndAudition() { audition.Stop(defaultFadeOut); }
    /// All slots fall silent, until something else is played.
    void SilenceAll(float fadeTime);

    /// A number below 0 stands for all slots of the kind.
    void SetFactor(SoundKind kind, int id, float factor, float time);
    // These reach a slot of any kind. For a number that none has, they answer 0 and do nothing.
    float GetCueVolume(int id) { return Find(id) ? Find(id)->level : 0; }
    float GetCuePan(int id) { return Find(id) ? Find(id)->pan : 0; }
    void SetCueFactor(int id, float factor, float time);
    void SetCueVolume(int id, float level, float time);
    /// Beware: the pan, not the level.
    void FadeCue(int id, float pan, float time);
    void MuteCue(int id, bool muted);
    /// The volume of the music, apart from the player's setting.
    void SetBgmVolume(float factor, float time);
    // The player's settings.
    void FadeBgmTo(float level, float time) { FadeTo(SoundKind::Music, level, time); }
    void FadeVoiceTo(float level, float time) { FadeTo(SoundKind::Voice, level, time); }
    void FadeSeTo(float level, float time) { FadeTo(SoundKind::Effect, level, time); }

    /// A number below 0 clears all effects. One that loops and still plays stays, unless `all`.
    void ClearSe(int id, bool all);

    // As a part of the story.
    void Step(float deltaTime) override;
    void LateStep() override;
    void Clear() override { StopAll(); }
    void WriteState(ByteStreamWriter& writer) override;
    void ReadState(ByteStreamReader& reader) override;
    bool IsAnyPlaying() override;
    bool IsVoicePlaying(std::int32_t id) override;
    void StopVoices() override { StopVoicesOver(0); }
    void SilenceSeAndVoices() override;
    void ClearVoices() override;
    void ClearSe(bool all) override { ClearSe(-1, all); }
    std::vector<std::string> TakeVoiceHistory() override { return std::exchange(voiceHistory, {}); }

    void Awake() override;
    static void Describe(auto& v) {
        v.Field("slotCounts", &SoundManager::slotCounts);
        v.Field("duckLevel", &SoundManager::duckLevel);
        v.Field("duckTime", &SoundManager::duckTime);
        v.Field("defaultFadeOut", &SoundManager::defaultFadeOut);
    }

private:
    SoundCue* PlayOn(SoundKind kind, int id, const std::string& name, bool loop, float level);

    void StopVoicesOver(float fadeTime);
    void FadeTo(SoundKind kind, float level, float time);
    void StartPendingBgm();
    void MakeWayForAudition();
    void StartReadyVoices();
    void SilenceSkippedVoices();
    void ClearIdleBgm();
    bool IsSomebodyHeard() const;
    void UpdateVoiceDucking();

    // The steps of ReadState. The music is null where there was none; the others get the records of all
    // slots.
    void ReadBgm(const SoundRecord* saved);
    void ReadBgmKeepingCurrent(const SoundRecord* saved);
    void ReadSe(const std::vector<SoundRecord>& records);
    void ReadVoices(const std::vector<SoundRecord>& records);

    std::vector<SoundCue> slots;                // a slot's id is its place
    SoundCue audition{1000, SoundKind::Music};  // far behind them; no snapshot tells of it
    int currentBgm = 0;
    float bgmFadeOut = 0;  // of the music before, once the current one begins
    float bgmVolume = 1;
    std::array<float, 3> gains{1, 1, 1};  // by SoundKind
    bool isDucked = false;
};

}  // namespace mirelane
