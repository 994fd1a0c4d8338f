/*
 * Takes a cue through loading, waiting and playing. Play only clears the old cue and notes the new
 * one; Step does the rest, as it waits for the delay and the bundle, fetches the clip, starts it
 * once autoPlay allows and then moves the envelopes. Every ending goes through StopNow, which
 * makes the channel idle again.
 */
#include "game/audio/audio_channel.h"

#include "engine/assets/data_asset.h"
#include "engine/assets/files.h"
#include "engine/assets/zip.h"
#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"

namespace mirelane {

void AudioChannel::Play(std::string cue, CueBundle from) {
    if (from.IsEmpty()) return;
    // This also resets the request, so delay, loop and envelopes must be set after Play, not
    // before.
    StopNow();
    cueName = std::move(cue);
    gameObject->name = cueName;  // as log lines call it
    bundle = std::move(from);
    state = AudioChannelState::Loading;
}

void AudioChannel::LoadFromStreaming(std::string cue, std::string_view fileName) {
    const std::string path = Inside(Files::ContentFolder(), Lower(fileName));
    if (Files::Exists(path))
        Play(std::move(cue), CueBundle(BundleRequest::File(path)));
    else
        Log::Error("there is no sound file " + path, this);
}

void AudioChannel::LoadFromBytes(std::string cue, const Bytes& file) {
    Guard(this, [&] { LoadFromBundle(cue, Owned<Bundle>(new Bundle(cue, ReadZip(file, cue)))); });
}

void AudioChannel::Stop(float fadeTime) {
    if (fadeTime == 0 || state != AudioChannelState::Playing) return StopNow();
    // What has only begun to fade in is gone as soon.
    if (!fadeOut.IsActive()) fadeOut.Set(0, fadeTime * fadeIn.value);
}

void AudioChannel::StopNow() {
    if (source) source->Stop();
    // Only the request part is reset; the channel's number, label and mutedWithAll stay.
    static_cast<AudioPlayRequest&>(*this) = {};
    fadeOut = FadeEnvelope();
    cueName.clear();
    clipInfo.reset();
    bundle = {};
    state = AudioChannelState::Idle;
}

void AudioChannel::Step() {
    // A failed load ends the cue, so it is not tried again in the next frame.
    if (state == AudioChannelState::Loading && !Guard(this, [this] { StepLoading(); })) StopNow();
    if (state == AudioChannelState::Loaded && autoPlay && !paused) {
        // Volume, pan and loop must be on the source before it starts, or it would begin with
        // those of an earlier cue.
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
    // The data are optional and share the clip's name; without them clipInfo stays null.
    if (const auto data = bundle.Load<DataAsset>(cueName))
        clipInfo = std::make_shared<AudioClipInfo>(AudioClipInfo::Parse(number, data->bytes, cueName));
    source->SetClip(clip);
    state = AudioChannelState::Loaded;
}

void AudioChannel::StepPlaying() {
    for (FadeEnvelope* envelope : {&volume, &gain, &duck, &fadeIn, &fadeOut}) envelope->Update();
    pan.Update();
    Apply();
    // The pause is checked first, so that a halted clip is not taken for a finished one.
    const bool isOver = !paused && !source->IsPlaying();  // a clip that loops only ends with its bundle
    if (isOver || fadeOut.value <= 0) StopNow();
}

void AudioChannel::Apply() {
    source->volume = GetEffectiveVolume() * fadeOut.value;
    source->pan = pan.value;
    source->loop = loop;
    source->mute = muted || mutedWithAll;
    if (paused)
        source->Pause();
    else
        source->Resume();
}

}  // namespace mirelane
