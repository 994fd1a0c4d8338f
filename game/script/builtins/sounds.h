#pragma once

#include "game/script/script_builtin.h"

// Music, effects and voices. Scripts know them by channels: 0 is the music, 4 to 8 are effects, 9 to 14
// voices. Any other channel is silent and stays so.
namespace mirelane {

/// An empty name stops the music, which takes as long as the change to another one would.
struct PlayBgm {
    static void Execute(int channel, const std::string& name, bool loop, float fadeOut, float fadeIn,
                        float delay);
};
// An empty name stops the sound.
struct PlaySe {
    static Flow Execute(int channel, const std::string& name, bool loop, float fadeOut);
};
/// The actor with the key moves the mouth; for mode -9999 the one that the voice itself names, and for any
/// other one below 0 nobody. There is no channel 9 here.
struct PlayVoice {
    static Flow Execute(int channel, int actorKey, int mode, const std::string& name);
};
struct AddVoiceLink {
    static void Execute(int channel, int actorKey);
};
/// The player's option that can silence the voice.
struct SetVoiceSource {
    static void Execute(int channel, const std::string& optionKey);
};

struct IsSoundPlaying {
    static bool Execute(int channel);
};
struct GetSoundVolume {
    static constexpr float dryResult = 1;
    static float Execute(int channel);
};
struct SetSoundVolume {
    static void Execute(int channel, float level, float time);
};
/// Apart from the sounds' own levels, also for what plays there later.
struct SetSoundGroupVolume {
    static void Execute(int channel, float level, float time);
};
/// Beware: moves the sound to the side, from -1 on the left to 1.
struct FadeSoundVolume {
    static void Execute(int channel, float pan, float time);
};
struct MuteSound {
    static void Execute(int channel, bool mute, float, float);
};

}  // namespace mirelane
