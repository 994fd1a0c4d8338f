/*
 * Sorts the script's sound calls by channel and passes them on to SoundApi. One channel number
 * covers music, effects and voices, and the four tests below decide which of them is meant. A
 * number outside their ranges has no sound of its own. Starting an effect or a voice may give
 * Flow::Retry, which repeats the call until SoundApi takes it.
 */
#include "game/script/builtins/sounds.h"

#include "game/audio/sound_api.h"
#include "game/core/system_api.h"

namespace mirelane {
namespace {

// Channel 0 is the music, 4 to 8 are effects and 9 to 14 voices. Nothing belongs to 1, 2 and 3.
constexpr bool IsMusic(int channel) { return channel == 0; }
constexpr bool IsEffect(int channel) { return channel >= 4 && channel <= 8; }
constexpr bool IsVoice(int channel) { return channel >= 9 && channel <= 14; }
constexpr bool HasSlot(int channel) { return IsEffect(channel) || IsVoice(channel); }

}  // namespace

void PlayBgm::Execute(int channel, const std::string& name, bool loop, float fadeOut, float fadeIn,
                      float delay) {
    // An empty name stops the music whatever the channel, at once in a fast run. A name on a
    // channel above 0 does nothing.
    if (channel < 0 || name.empty())
        SoundApi::StopBgm(SystemApi::IsFastForward() ? 0 : fadeOut);
    else if (IsMusic(channel))
        SoundApi::PlayBgm(name, loop, fadeOut, fadeIn, delay, 1);
}

Flow PlaySe::Execute(int channel, const std::string& name, bool loop, float fadeOut) {
    if (name.empty()) SoundApi::StopSe(channel, SystemApi::IsFastForward() ? 0 : fadeOut);
    // After a stop there is nothing to start, so the script goes on.
    if (!IsEffect(channel) || name.empty()) return Flow::Next;
    return SoundApi::PlaySe(channel, name, loop, 1) ? Flow::Next : Flow::Retry;
}

Flow PlayVoice::Execute(int channel, int actorKey, int mode, const std::string& name) {
    // Channel 9 counts as a voice elsewhere, but this call starts none on it.
    constexpr int first = 10, namedByVoice = -9999;
    if (name.empty()) SoundApi::StopVoice(channel);
    if (!IsVoice(channel) || channel < first || name.empty()) return Flow::Next;
    if (!SoundApi::PlayVoice(channel, name, 1)) return Flow::Retry;
    // The link is only set once the voice was taken, so a Retry adds none. The special mode links
    // to -1 and one from 0 up to the given actor; any other below 0, such as -1, sets no link.
    if (mode == namedByVoice)
        SoundApi::AddVoiceLink(channel, -1);
    else if (mode >= 0)
        SoundApi::AddVoiceLink(channel, actorKey);
    return Flow::Next;
}

void AddVoiceLink::Execute(int channel, int actorKey) { SoundApi::AddVoiceLink(channel, actorKey); }

void SetVoiceSource::Execute(int channel, const std::string& optionKey) {
    if (!optionKey.empty()) SoundApi::SetVoiceSource(channel, optionKey);
}

bool IsSoundPlaying::Execute(int channel) {
    if (IsMusic(channel)) return SoundApi::IsBgmPlaying();
    // A channel that belongs to nothing is never playing.
    return IsEffect(channel) ? SoundApi::IsSePlaying(channel)
                             : IsVoice(channel) && SoundApi::IsVoicePlaying(channel);
}

float GetSoundVolume::Execute(int channel) {
    if (IsMusic(channel)) return SoundApi::GetBgmLevel();
    // Voices share the level functions of the effects. A channel without a slot reads 1.
    return HasSlot(channel) ? SoundApi::GetSeLevel(channel) : 1;
}

void SetSoundVolume::Execute(int channel, float level, float time) {
    if (IsMusic(channel)) SoundApi::SetBgmLevel(level, time);
    if (HasSlot(channel)) SoundApi::SetSeLevel(channel, level, time);
}

// Sets the volume, which is apart from the level: GetSoundVolume gives back what SetSoundVolume
// sets, not this. Here voices have a function of their own.
void SetSoundGroupVolume::Execute(int channel, float level, float time) {
    if (IsMusic(channel)) SoundApi::SetBgmVolume(level, time);
    if (IsEffect(channel)) SoundApi::SetSeVolume(channel, level, time);
    if (IsVoice(channel)) SoundApi::SetVoiceVolume(channel, level, time);
}

void FadeSoundVolume::Execute(int channel, float pan, float time) {
    if (IsMusic(channel)) SoundApi::FadeBgm(pan, time);
    // For effects and voices the number is a pan, reached over the given time.
    if (HasSlot(channel)) SoundApi::SetSePan(channel, pan, time);
}

void MuteSound::Execute(int channel, bool mute, float, float) {
    if (IsMusic(channel)) SoundApi::MuteBgm(mute);
    if (HasSlot(channel)) SoundApi::MuteSe(channel, mute);
}

}  // namespace mirelane
