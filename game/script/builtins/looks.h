#pragma once

#include "game/script/script_builtin.h"

// How things on the stage look. Where it says "screen", a slot below 0 stands for the whole screen.
namespace mirelane {

// The shade multiplies an actor's picture: red, green and blue, each from 0 to 1. A slot below 0 stands for
// all actors.

struct GetObjectShade {
    static float Execute(int slot, int channel);
};
struct SetObjectShade {
    static void Execute(int slot, int channel, float value);
};
/// Channel 3 is the alpha.
struct AnimateObjectShade {
    static void Execute(int slot, int channel, float delay, float duration, int, int easing, float to);
};

// The look is a way to draw the picture, with a name out of GameMain's table.

struct GetObjectMaterialName {
    static std::string Execute(int slot);
};
struct SelectObjectMaterial {
    static void Execute(int slot, const std::string& look);
};

// The display state: three numbers that the picture's shader makes something of. Screen.

struct ApplyObjectDisplayState {
    static void Execute(int slot, bool on);
};
struct IsDisplayStateAnimating {
    static bool Execute(int slot);
};
struct GetDisplayStateValue {
    static float Execute(int slot, int value);
};
struct SetDisplayStateValue {
    static void Execute(int slot, int value, float to);
};
struct AnimateDisplayStateValue {
    static void Execute(int slot, int value, float delay, float duration, int, int easing, int mode,
                        float to);
};
struct StopDisplayValueAnimation {
    static void Execute(int slot, int value, int);
};
struct WaitDisplayValueAnimation {
    static Flow Execute(int slot, int value);
};

/// Shakes it: channel 0 to the side, 1 up and down. Without an amount or cycles it comes to rest. Screen.
struct SetObjectPulse {
    static void Execute(int slot, int channel, float amount, float time, float cycles, bool loop);
};

}  // namespace mirelane
