#pragma once

#include "engine/sound/audio_source.h"
#include "game/audio/audio_clip_info.h"
#include "game/audio/cue_bundle.h"
#include "game/audio/fade_envelope.h"

namespace mirelane {

/// How a channel plays its cue. Anybody may change it at any time; each new cue begins with these.
struct AudioPlayRequest {
    float delay = 0;       // seconds before it is loaded
    bool autoPlay = true;  // as soon as it is loaded; else it waits until this is set
    bool loop = false;
    bool paused = false;
    bool muted = false;  // it runs on unheard

    FadeEnvelope volume, gain, duck, fadeIn;
    PanEnvelope pan;

    float GetEffectiveVolume() const { return volume.value * gain.value * duck.value * fadeIn.value; }
};

enum class AudioChannelState { Idle, Loading, Loaded, Playing };

/// Plays one cue at a time: the clip of that name in the cue's bundle. The audio system makes the channels,
/// and steps them once a frame.
class AudioChannel final : public Component, public AudioPlayRequest {
public:
    int number = -1;
    std::string_view kindLabel;  // "music", "effect" or "voice"
    bool mutedWithAll = false;

    // Of the cue; empty and null without one.
    std::string cueName;
    /// For the mouths that follow it, if such data lie beside the clip. They may keep it.
    std::shared_ptr<const AudioClipInfo> clipInfo;

    // What was played before ends at once. Where no bundle is given, or there is none to be had, it plays on.
    void Play(std::string cue, CueBundle from);
    /// A bundle file of the content folder. A name that leads out of it raises an error.
    void LoadFromStreaming(std::string cue, std::string_view fileName);
    void LoadFromBytes(std::string cue, const Bytes& file);
    void LoadFromBundle(std::string cue, Owned<Bundle> own) {
        Play(std::move(cue), CueBundle(std::move(own)));
    }
    /// Takes over a reference to the handle.
    void LoadFromResource(std::string cue, const ResourceHandlePtr& lent) {
        Play(std::move(cue), CueBundle(lent));
    }
    /// Fades out what is heard; a fade that is under way stays as it is. Below 0 it ends with its next step.
    void Stop(float fadeTime);
    void StopNow();
    void Step();

    /// It loads, waits or plays.
    bool HasSound() const { return state != AudioChannelState::Idle; }
    bool IsLoaded() const { return state > AudioChannelState::Loading; }

    void Awake() override { source = &gameObject->GetOrAddComponent<AudioSource>(); }
    void OnDestroy() override { StopNow(); }

private:
    void StepLoading();
    void StepPlaying();
    void Apply();

    AudioChannelState state = AudioChannelState::Idle;
    CueBundle bundle;
    FadeEnvelope fadeOut;
    Ref<AudioSource> source;
};

}  // namespace mirelane
