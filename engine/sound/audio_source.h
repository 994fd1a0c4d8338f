#pragma once

#include "engine/scene/component.h"
#include "engine/sound/mixer.h"

namespace engine {

/// Plays one clip at a time. The fields may change while it plays.
class AudioSource final : public Component {
public:
    float volume = 1;  // a factor
    float pan = 0;     // -1 left, 1 right
    bool loop = false;
    bool mute = false;  // it runs on unheard

    Ref<AudioClip> Clip() const { return clip; }
    /// A new clip stops the old one.
    void SetClip(Ref<AudioClip> newClip);

    void Play();
    void Stop();
    /// Keeps the position; `Resume` goes on from there.
    void Pause();
    void Resume();
    bool IsPlaying() const;

    /// Seconds. It follows the sound, not the frames: above 0 once playing, 0 again when the clip has ended.
    float Position() const;

    void LateUpdate() override;
    void OnDisable() override { Stop(); }

private:
    void HandOver() const;

    Ref<AudioClip> clip;
    std::shared_ptr<Voice> voice;
};

}  // namespace engine
