#pragma once

#include "game/audio/audio_system.h"

namespace mirelane {

/// What snapshots keep of a sound slot.
struct SoundRecord {
    std::int32_t id = -1;
    std::int32_t channel = -1;  // the id, or -1 when nothing is assigned
    SoundKind kind = SoundKind::Music;
    std::string name;  // also of a sound that is over, until it is cleared
    bool inUse = false;
    bool stopping = false;
    std::string savedOptionKey;

    // These only mean something while a sound plays.
    bool loop = false;
    bool paused = false;
    bool muted = false;
    bool autoStart = false;
    float factor = 1, level = 1;
    float pan = 0;
    float duckLevel = 1, duckTime = 0;
    std::vector<std::int32_t> links;  // the actors who speak; -1 for the one that the voice's own data name

    /// Also true while the sound waits or loads.
    bool IsPlaying() const { return inUse && !stopping; }

    void Serialise(auto& s) {
        s.Value(id, channel, kind, name, inUse, stopping, savedOptionKey);
        if (IsPlaying())
            s.Value(loop, paused, muted, autoStart, factor, level, pan, duckLevel, duckTime, links);
    }
};

/// A change that has to wait for its sound's channel.
struct SoundEnvelope {
    float value = 0, target = 0, time = 0;

    /// One that takes time goes on from where the one before it led.
    void Set(float to, float duration);
    void Apply(FadeEnvelope& envelope, float factor) const;
};

/// The channel loads the cue while it is starting.
enum class SoundCueState { Idle, Starting, Playing };

/// One slot of the sound manager: takes a cue from its name to the audio channel of the same number, and
/// tells that channel how to play it. The manager steps it once a frame.
class SoundCue : public SoundRecord {
public:
    SoundCue(int slotId, SoundKind slotKind) { id = slotId, kind = slotKind; }

    bool mayStart = false;  // for one without autoStart

    /// Ends what was there. A sound that fades out is waited for.
    void Assign(const std::string& cueName, bool startsItself, bool loops, float itsLevel);
    /// The slot is free again once nothing is heard.
    void Stop(float fadeTime);
    /// Forgets the name, so that snapshots and the next request don't take the sound for the present one.
    void Clear();
    /// Frees the slot, and leaves its channel alone. Unless `full`, snapshots still tell of its last sound.
    void Reset(bool full = false);
    /// Frees the slot likewise, and no longer waits for its channel to fall silent either.
    void ResetToIdle(bool full = false);
    void Step();

    /// It can be heard as soon as it may start.
    bool IsReady() const;
    /// Also true of a voice that the player's option will silence as it begins.
    bool IsSilenced() const;

    // Levels go from 0 to 1, the place from -1 to 1. A change of these two that takes time and comes before
    // the sound has begun to load starts at 0, or where the one before it led.
    void SetVolume(float newLevel, float time);
    void SetPan(float newPan, float time);
    /// Silences the sound, or parts of it, whatever its own level.
    void SetFactor(float newFactor, float time);
    /// For the player's settings.
    void FadeTo(float gain, float time);
    void SetDuckLevel(float newLevel, float time);
    void SetMute(bool on);
    void SetPaused(bool on);
    /// Only right after Assign.
    void SetFadeIn(float target, float time, float delay);

    // Voices only.
    void AddLink(std::int32_t actorKey);
    /// The voice is silent when the player's option of that key is 0.
    void SetOptionKey(const std::string& key);

private:
    /// A cue that has no channel yet.
    struct Request {
        std::string cueName;
        float gain = 1;
        float fadeInTarget = 1, fadeInTime = 0, fadeInDelay = 0;
        std::optional<SoundEnvelope> volume;
        SoundEnvelope pan;
    };

    void StepRequest();
    void StepChannel();
    void Load();
    void Start(AudioChannel& channel);
    bool LinkLipSync(const AudioChannel& channel) const;
    /// Null while it doesn't have this slot's cue.
    Ref<AudioChannel> Channel() const;

    SoundCueState state = SoundCueState::Idle;
    std::optional<Request> request;
    std::string optionKey;
};

}  // namespace mirelane
