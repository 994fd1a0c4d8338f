#pragma once

#include "game/script/script_builtin.h"

// How actors move and change. Types of motions stand at SceneObject.
namespace mirelane {

// An actor's own colour: red, green, blue, alpha, and an opacity on top of that. Any other channel reads 0
// and can't be changed.

struct GetObjectColour {
    static float Execute(int slot, int channel);
};
struct SetObjectColourBase {
    static void Execute(int slot, int channel, float value);
};
/// The opacity goes to a target of its own, and only its easing has a parameter.
struct AnimateObjectColour {
    static void Execute(int slot, int channel, float delay, float duration, int, int easing, int mode,
                        float to, float opacity, float parameter);
};
/// The channel stays as it is now. A slot below 0 stands for all actors.
struct StopObjectColourTrack {
    static void Execute(int slot, int channel, int);
};
/// Beware: ends a change of colour. The channels are those above.
struct PlayObjectMotionPreset {
    static void Execute(int slot, int channel, bool);
};

/// Place, angles and scale, by their number. Loops below 0 go on for ever.
struct AnimateObjectTransform {
    static void Execute(int slot, int component, float delay, float duration, int loops, int easing, int mode,
                        float to, float parameter);
};
/// Beware: ends the motion of that type; below 0, all.
struct PlayObjectMotion {
    static void Execute(int slot, int type, bool);
};
struct SetObjectMotionParam {
    static void Execute(int slot, int type, bool paused);
};
/// Also for what moves the whole screen, for a slot below 0. A type below 0 means any.
struct WaitObjectMotion {
    static Flow Execute(int slot, int type);
};

// Ways through several values: first each is recorded, then the actor sets out, in the time of the shared
// curve.

struct RecordObjectMotionKey {
    static void Execute(int slot, int type, float value, int restart);
};
struct PlayRecordedMotion {
    static void Execute(int slot, int mode, int uniform);
};

}  // namespace mirelane
