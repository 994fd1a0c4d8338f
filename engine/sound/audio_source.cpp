/*
 * Plays a clip through a Voice that is shared with the mixer. Play makes a new one each time,
 * LateUpdate copies the fields into it every frame, and stopping or pausing only sets flags on it.
 */
#include "engine/sound/audio_source.h"

namespace engine {

void AudioSource::SetClip(Ref<AudioClip> newClip) {
    if (newClip != clip) Stop();
    clip = newClip;
}

void AudioSource::Play() {
    Stop();
    if (!clip || !IsRunning()) return;
    voice = std::make_shared<Voice>();
    voice->stream = clip->Open();
    voice->length = static_cast<double>(clip->Length());
    // Before Add, so that the mixer gets the voice with its volume, pan and loop already set.
    HandOver();
    Mixer::Add(voice);
}

void AudioSource::Stop() {
    // The mixer may still hold the voice after this handle is gone, so the flag has to be set
    // first.
    if (voice) voice->stopped = true;
    voice.reset();
}

void AudioSource::Pause() {
    if (voice) voice->paused = true;
}

void AudioSource::Resume() {
    if (voice) voice->paused = false;
}

bool AudioSource::IsPlaying() const { return voice && !voice->over && !voice->paused; }

float AudioSource::Position() const { return voice ? static_cast<float>(voice->position.load()) : 0; }

void AudioSource::LateUpdate() {
    if (!voice) return;
    if (clip)
        HandOver();
    else
        Stop();  // its bundle was unloaded
}

void AudioSource::HandOver() const {
    voice->volume = mute ? 0 : volume;
    voice->pan = pan;
    voice->loop = loop;
}

}  // namespace engine
