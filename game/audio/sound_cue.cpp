/*
 * Takes one sound at a time from request to loading, start and end, on the channel with the slot's
 * number. Assign only files a request. Step, called once a frame, waits for an earlier sound to
 * fade out, loads the cue, lets it play when allowed and frees the slot once the channel is no
 * longer active. Until the load, changes are kept in the request or the record; afterwards they go
 * straight to the channel as well. Settings for a sound must follow Assign, which wipes what the
 * sound before left.
 */
#include "game/audio/sound_cue.h"

#include "game/audio/speaker.h"
#include "game/core/game_main.h"
#include "game/core/story/story.h"
#include "game/core/system_api.h"
#include "game/foundation/parameters.h"

namespace mirelane {
namespace {

/// The archives of the three kinds stand behind that of the stage.
std::string ArchiveOf(SoundKind kind) { return GameMain::GetIndexedString(1 + static_cast<int>(kind)); }

}  // namespace

void SoundCue::Assign(const std::string& cueName, bool startsItself, bool loops, float itsLevel) {
    // A sound that is already stopping is not cut off here: its fade goes on, and the new request
    // waits for it in StepRequest.
    if (IsPlaying()) AudioSystem::StopChannel(id, 0);
    const float silencing = factor;
    // Of the old settings only the factor survives. `state` isn't part of the reset, so
    // StepRequest can still see that an earlier sound was Playing.
    Reset(true);
    factor = silencing;
    request.emplace().cueName = cueName;

    channel = id;
    name = cueName;
    inUse = true;
    loop = loops;
    autoStart = startsItself;
    level = itsLevel;
}

void SoundCue::Stop(float fadeTime) {
    // A second Stop changes nothing: after Stop(2), a Stop(0) does not cut the fade short.
    if (!IsPlaying()) return;
    AudioSystem::StopChannel(id, fadeTime);
    // `inUse` stays set, so PlayOn doesn't take the slot for a free one before Step finds the
    // channel inactive.
    stopping = true;
}

void SoundCue::Clear() {
    name.clear();
    loop = false;
    // Only the field changes; a channel that still fades out keeps its volume.
    factor = 1;
}

void SoundCue::Reset(bool full) {
    SoundRecord record;
    record.id = id;
    record.kind = kind;
    // A name that outlives its sound lets ReadVoices speak a finished voice again.
    if (!full) {
        record.name = std::move(name);
        record.savedOptionKey = std::move(savedOptionKey);
    }
    static_cast<SoundRecord&>(*this) = std::move(record);

    mayStart = false;
    request.reset();
    optionKey.clear();
}

void SoundCue::ResetToIdle(bool full) {
    Reset(full);
    state = SoundCueState::Idle;
}

// From the name to the channel

void SoundCue::Step() {
    if (request)
        StepRequest();
    else if (state != SoundCueState::Idle || stopping)
        StepChannel();
}

void SoundCue::StepRequest() {
    const bool earlierFadesOut = state == SoundCueState::Playing && AudioSystem::IsChannelActive(id);
    if (earlierFadesOut) return;
    // Stopped before it was loaded: the cue never reaches the channel.
    if (stopping)
        ResetToIdle();
    else
        Load();
}

void SoundCue::StepChannel() {
    if (!AudioSystem::IsChannelActive(id))
        ResetToIdle();
    else if (state == SoundCueState::Starting && (mayStart || autoStart))
        Start(*AudioSystem::FindChannel(id));
}

void SoundCue::Load() {
    // The request stays, so each Step tries again until the resources are idle.
    if (ResourceManager::HasInstance() && !ResourceManager::IsIdle()) return;
    state = SoundCueState::Idle;
    const std::string archive = ArchiveOf(kind), cue = request->cueName;
    if (!ResourceManager::HasAsset(archive, cue)) {
        Log::Warning("there is no sound " + cue + " in the archive \"" + archive + "\"");
        return ResetToIdle();
    }
    if (SystemApi::IsFastForward()) {
        // Only what would still be heard afterwards stays, for the snapshot.
        ResourceManager::GetAssetHandle(archive, cue, stageResourceKind);  // it counts as heard
        // With no request and an Idle state, Step passes the slot by, while `inUse` still makes
        // snapshots record it as playing.
        request.reset();
        if (kind != SoundKind::Music && !loop) ResetToIdle();
        return;
    }
    const auto handle = ResourceManager::LoadAssetMarked(archive, cue, stageResourceKind);
    if (!handle) return;  // too many are held; maybe in the next frame

    // The same cue would go on as it is, even if it fades out.
    AudioSystem::StopChannel(id, 0);
    const auto audio = AudioSystem::PlayFromResource(id, kind, cue, handle, autoStart, loop, level * factor);
    if (!audio) return ResetToIdle();

    // Setters that were called during the wait could not reach this channel, so their values are
    // handed over now.
    audio->paused = paused;
    audio->muted = muted;
    audio->gain.Set(request->gain, 0);
    audio->duck.Set(duckLevel, 0);
    if (request->volume) request->volume->Apply(audio->volume, factor);
    request->pan.Apply(audio->pan, 1);
    if (request->fadeInTime > 0)
        AudioSystem::SetChannelFadeIn(id, request->fadeInTarget, request->fadeInTime, request->fadeInDelay);
    // Must come after the last use of the request. From here on Channel() finds the channel, and
    // setters act on it directly.
    request.reset();
    state = SoundCueState::Starting;
}

void SoundCue::Start(AudioChannel& audio) {
    // The option is asked once, before its key is cleared; the factor of 0 then keeps the answer,
    // even if the start has to be tried again in later frames.
    if (IsSilenced()) SetFactor(0, 0);
    optionKey.clear();
    if (!audio.autoPlay && !LinkLipSync(audio)) return;
    audio.autoPlay = true;
    state = SoundCueState::Playing;
}

/// False as long as one of the actors is not on the stage.
bool SoundCue::LinkLipSync(const AudioChannel& audio) const {
    const auto speakers = Story::objects.As<ISpeakers>();
    std::vector<Ref<ISpeaker>> found;
    for (std::int32_t key : links) {
        if (key < 0 && audio.clipInfo) key = audio.clipInfo->speakerKey;
        const auto speaker = speakers ? speakers->FindSpeaker(key) : nullptr;
        // The speakers are collected first, so that no mouth moves before all of them are on the
        // stage. A key without a speaker holds nothing up.
        if (speaker && !speaker->IsOnStage()) return false;
        if (speaker) found.push_back(speaker);
    }
    for (const auto& speaker : found) speaker->SetLipSyncVoice(audio.clipInfo);
    return true;
}

bool SoundCue::IsReady() const {
    const auto audio = Channel();
    return audio && audio->IsLoaded() && !stopping;
}

bool SoundCue::IsSilenced() const {
    return factor == 0 || (!optionKey.empty() && Parameters::GetInt(optionKey) == 0);
}

Ref<AudioChannel> SoundCue::Channel() const {
    return request || state == SoundCueState::Idle ? nullptr : AudioSystem::FindChannel(id);
}

// How it sounds

void SoundEnvelope::Set(float to, float duration) {
    // Set(0.4, 0) and then Set(1, 2) leave value 0.4, target 1 and time 2: the fade starts where
    // the earlier change ended.
    value = duration > 0 ? target : to;
    target = to;
    time = duration;
}

void SoundEnvelope::Apply(FadeEnvelope& envelope, float factor) const {
    // The first call jumps to the start, the second fades from there. With the values 0.4 and 1
    // and a factor of 0.5, the channel goes from 0.2 to 0.5.
    envelope.Set(value * factor, 0);
    envelope.Set(target * factor, time);
}

void SoundCue::SetVolume(float newLevel, float time) {
    if (!inUse) return;
    level = Clamp01(newLevel);
    // Without this envelope Load leaves the volume at level * factor, as given to
    // PlayFromResource.
    if (request && !request->volume) request->volume.emplace();
    if (request) request->volume->Set(level, time);
    if (const auto audio = Channel()) audio->volume.Set(level * factor, time);
}

void SoundCue::SetPan(float newPan, float time) {
    if (!inUse) return;
    pan = Clamp(newPan, -1.0f, 1.0f);
    if (request) request->pan.Set(pan, time);
    if (const auto audio = Channel()) audio->pan.Set(pan, time);
}

void SoundCue::SetFactor(float newFactor, float time) {
    factor = Clamp01(newFactor);
    // As it was given: above 1 it lifts a quiet sound.
    if (const auto audio = Channel()) audio->volume.Set(level * newFactor, time);
}

void SoundCue::FadeTo(float gain, float time) {
    // The record has no field for the gain, so it must be given again after each Assign.
    if (request) request->gain = gain;
    if (const auto audio = Channel()) audio->gain.Set(gain, time);
}

void SoundCue::SetDuckLevel(float newLevel, float time) {
    duckLevel = Clamp01(newLevel);
    duckTime = time;
    if (const auto audio = Channel()) audio->duck.Set(duckLevel, time);
}

void SoundCue::SetMute(bool on) {
    if (!inUse) return;
    muted = on;
    if (const auto audio = Channel()) audio->muted = on;
}

void SoundCue::SetPaused(bool on) {
    if (!inUse) return;
    paused = on;
    if (const auto audio = Channel()) audio->paused = on;
}

void SoundCue::SetFadeIn(float target, float time, float delay) {
    if (!request) return;
    request->fadeInTarget = target;
    request->fadeInTime = time;
    request->fadeInDelay = delay;
}

void SoundCue::AddLink(std::int32_t actorKey) {
    if (inUse && kind == SoundKind::Voice) links.push_back(actorKey);
}

void SoundCue::SetOptionKey(const std::string& key) {
    // Start uses up `optionKey`; the saved copy stays for the snapshot.
    if (inUse && kind == SoundKind::Voice) optionKey = savedOptionKey = key;
}

}  // namespace mirelane
