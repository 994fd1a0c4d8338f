#pragma once

#include "engine/sound/audio_source.h"
#include "game/audio/audio_clip_info.h"
#include "game/audio/cue_bundle.h"
#include "game/audio/fade_envelope.h"

namespace mirelane {

/// How a channel plays its cue. Anybody may change it at any time; each new cue begins with these.
struct AudioPlayback {
    float delay = 0;       // seconds before it is loaded
    bool autoPlay = true;  // as soon as it is loaded; else it waits until this is set
    bool loop = false;
    bool paused = false;
    bool muted = false;  // it runs on unheard
    AudioFilters filters;

    // Its loudness is the product of these.
    FadeEnvelope volume, gain, duck, fadeIn;
    FadeEnvelope pan{0, -1};
};

/// Plays one cue at a time: the clip of that name in the cue's bundle. The audio system makes the channels,
/// and steps them once a frame.
class AudioChannel final : public Component, public AudioPlayback {
public:
    int number = -1;
    bool mutedWithAll = false;

    // Of the cue; empty and null without one.
    std::string cueName;
    /// For the mouths that follow it, if such data lie beside the clip. They may keep it.
    std::shared_ptr<const AudioClipInfo> clipInfo;

    /// What was played before ends at once.
    void Play(std::string cue, CueBundle from);
    /// Fades out what is heard; a fade that is under way stays as it is.
    void Stop(float fadeTime = 0);
    void Step();

    /// It loads, waits or plays.
    bool HasSound() const { return state != State::Idle; }
    bool IsLoaded() const { return state > State::Loading; }

    void Awake() override { source = &gameObject->GetOrAddComponent<AudioSource>(); }
    void OnDestroy() override { Stop(); }

private:
    enum class State { Idle, Loading, Loaded, Playing };

    void StepLoading();
    void StepPlaying();
    void Apply();

    State state = State::Idle;
    CueBundle bundle;
    FadeEnvelope fadeOut;
    Ref<AudioSource> source;
};

}  // namespace mirelane
