#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace mirelane {
class ByteStreamReader;
class ByteStreamWriter;
}  // namespace mirelane

/// The way to the SoundManager for the whole game: music, voices and effects by the names of their cues,
/// which are in capitals. Without a manager nothing happens, and the answers are the plain defaults.
///
/// A number is that of a slot: 0 to 3 for music, 4 to 9 for effects, 10 to 15 for voices. Times are in
/// seconds, 0 is at once. Levels go from 0 to 1, the pan from -1 to 1.
namespace mirelane::SoundApi {

// Playing. An answer of false wants to be asked again in the next frame. -1 stands for any free slot.

/// Music that is already there plays on. Else it fades in, after the delay, while the old one fades out.
bool PlayBgm(const std::string& name, bool loop, float fadeOut, float fadeIn, float delay, float level);
bool PlayVoice(int id, const std::string& name, float level);
/// Plays a voice that the history doesn't keep.
bool PlayVoiceUnrecorded(int id, const std::string& name, float level);
bool PlaySe(int id, const std::string& name, bool loop, float level);
/// An actor whose mouth follows the voice; -1 for the one that the voice's own data name.
void AddVoiceLink(int id, std::int32_t actorKey);
/// The voice is silent when the player's option of that key is 0.
void SetVoiceSource(int id, const std::string& optionKey);

/// The player tries out a tune that isn't the story's. The story's own waits, and goes on from where it was.
void Audition(const std::string& name);
void EndAudition();

// Stopping.

void StopBgm(float fadeTime);
void StopVoice(int id);
void StopVoices();
void StopSe(int id, float fadeTime);
void StopAllSe(float fadeTime);
void StopAll(float fadeTime = 0);
// The slots forget what they played, so that snapshots do, too. Looping effects that still play stay, unless
// `all`.
void ClearVoice(int id);
void ClearVoices();
void ClearSeSlot(int id, bool all);
void ClearSe(bool all);
// All slots fall silent, until something else is played.
void SilenceAll(float fadeTime);
void SilenceSeAndVoices();

// Asking. -1 stands for any slot of the kind.

bool IsBgmPlaying();
bool IsSePlaying(int id);
/// Silenced voices don't count.
bool IsVoicePlaying(int id);
bool IsAnyPlaying();
std::vector<int> GetPlayingVoiceChannels();
/// The voices that were played since the last time.
std::vector<std::string> TakeVoiceHistory();

// The player's settings.

void FadeBgmTo(float level, float time);
void FadeVoiceTo(float level, float time);
void FadeSeTo(float level, float time);

// Volumes apart from the sounds' own levels. -1 stands for all slots of the kind.

void SetBgmVolume(float factor, float time);
void SetVoiceVolume(int id, float factor, float time);
void SetSeVolume(int id, float factor, float time);
/// The volumes of the slots for effects, to put them back later.
std::vector<float> GetSeVolumes();
void SetSeVolumes(const std::vector<float>& factors);
void SetBgmDuckLevel(float level, float time);

// A sound's own level, pan and mute. The names only tell what a call means; each takes any slot.

float GetBgmLevel();
float GetVoiceLevel(int id);
float GetSeLevel(int id);
void SetBgmLevel(float level, float time);
void SetVoiceLevel(int id, float level, float time);
void SetSeLevel(int id, float level, float time);
float GetBgmPan();
float GetVoicePan(int id);
float GetSePan(int id);
/// Beware: the pan, not the level.
void FadeBgm(float pan, float time);
void SetVoicePan(int id, float pan, float time);
void SetSePan(int id, float pan, float time);
void MuteBgm(bool muted);
void MuteVoice(int id, bool muted);
void MuteSe(int id, bool muted);

// The sound's piece of a snapshot.

/// Whether the next snapshot that is read begins with what was said and heard in it.
void SetReplayOnRestore(bool on);
void WriteState(ByteStreamWriter& writer);
void ReadState(ByteStreamReader& reader);

}  // namespace mirelane::SoundApi
