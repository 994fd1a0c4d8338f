#include "game/audio/audio_channel.h"

#include "engine/assets/data_asset.h"

namespace mirelane {

void AudioChannel::Play(std::string cue, CueBundle from) {
    Stop();
    cueName = std::move(cue);
    gameObject->name = cueName;  // as log lines call it
    bundle = std::move(from);
    state = State::Loading;
}

void AudioChannel::Stop(float fadeTime) {
    if (state == State::Playing && fadeTime > 0) {
        if (!fadeOut.IsActive()) fadeOut.Set(0, fadeTime);
        return;
    }
    if (source) source->Stop();
    static_cast<AudioPlayback&>(*this) = {};
    fadeOut = FadeEnvelope();
    cueName.clear();
    clipInfo.reset();
    bundle = {};
    state = State::Idle;
}

void AudioChannel::Step() {
    if (state == State::Loading && !Guard(this, [this] { StepLoading(); })) Stop();
    if (state == State::Loaded && autoPlay) {
        Apply();
        source->Play();
        state = State::Playing;
    } else if (state == State::Playing) {
        StepPlaying();
    }
}

void AudioChannel::StepLoading() {
    delay -= GameTime::DeltaTime();
    if (delay > 0 || bundle.IsBusy()) return;
    const auto clip = bundle.Load<AudioClip>(cueName);
    if (!clip) throw Error("there is no such sound in its bundle");
    if (const auto data = bundle.Load<DataAsset>(cueName))
        clipInfo = std::make_shared<AudioClipInfo>(AudioClipInfo::Parse(number, data->bytes, cueName));
    source->SetClip(clip);
    state = State::Loaded;
}

void AudioChannel::StepPlaying() {
    for (FadeEnvelope* envelope : {&volume, &gain, &duck, &fadeIn, &pan, &fadeOut}) envelope->Update();
    Apply();
    const bool isOver = !paused && !source->IsPlaying();  // a clip that loops only ends with its bundle
    if (isOver || fadeOut.value <= 0) Stop();
}

void AudioChannel::Apply() {
    source->volume = volume.value * gain.value * duck.value * fadeIn.value * fadeOut.value;
    source->pan = pan.value;
    source->loop = loop;
    source->mute = muted || mutedWithAll;
    source->filters = filters;
    if (paused)
        source->Pause();
    else
        source->Resume();
}

}  // namespace mirelane
