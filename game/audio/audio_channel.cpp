#include "game/audio/audio_channel.h"

#include "engine/assets/data_asset.h"
#include "engine/assets/files.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"

namespace mirelane {

void AudioChannel::Play(std::string cue, CueBundle from) {
    StopNow();
    cueName = std::move(cue);
    gameObject->name = cueName;  // as log lines call it
    bundle = std::move(from);
    state = AudioChannelState::Loading;
}

void AudioChannel::LoadFromStreaming(std::string cue, std::string_view fileName) {
    Play(std::move(cue), CueBundle(BundleRequest::File(Inside(Files::ContentFolder(), Lower(fileName)))));
}

void AudioChannel::Stop(float fadeTime) {
    const bool fades = state == AudioChannelState::Playing && fadeTime > 0;
    if (!fades) return StopNow();
    if (!fadeOut.IsActive()) fadeOut.Set(0, fadeTime);
}

void AudioChannel::StopNow() {
    if (source) source->Stop();
    static_cast<AudioPlayRequest&>(*this) = {};
    fadeOut = FadeEnvelope();
    cueName.clear();
    clipInfo.reset();
    bundle = {};
    state = AudioChannelState::Idle;
}

void AudioChannel::Step() {
    if (state == AudioChannelState::Loading && !Guard(this, [this] { StepLoading(); })) StopNow();
    if (state == AudioChannelState::Loaded && autoPlay) {
        Apply();
        source->Play();
        state = AudioChannelState::Playing;
    } else if (state == AudioChannelState::Playing) {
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
    state = AudioChannelState::Loaded;
}

void AudioChannel::StepPlaying() {
    for (FadeEnvelope* envelope : {&volume, &gain, &duck, &fadeIn, &fadeOut}) envelope->Update();
    pan.Update();
    Apply();
    const bool isOver = !paused && !source->IsPlaying();  // a clip that loops only ends with its bundle
    if (isOver || fadeOut.value <= 0) StopNow();
}

void AudioChannel::Apply() {
    source->volume = volume.value * gain.value * duck.value * fadeIn.value * fadeOut.value;
    source->pan = pan.value;
    source->loop = loop;
    source->mute = muted || mutedWithAll;
    if (paused)
        source->Pause();
    else
        source->Resume();
}

}  // namespace mirelane
