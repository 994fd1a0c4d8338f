#pragma once

#include "game/script/script_builtin.h"

// The cameras of the stage, and colours over the whole screen. Properties are those of CameraProperty; any
// other number reads 0 and changes nothing.
namespace mirelane {

struct SelectCamera {
    static void Execute(int target, int);
};
/// What was set since the last time takes effect, for the current camera, another one, or for -2 the first
/// two.
struct RefreshCamera {
    static void Execute(int target);
};
struct GetCameraProperty {
    static float Execute(int property);
};
/// Waits for RefreshCamera.
struct SetCameraProperty {
    static void Execute(int property, float value);
};
struct AnimateCameraProperty {
    static void Execute(int property, float delay, float duration, int, int easing, int mode, float to,
                        float parameter);
};
/// For -1, any property.
struct WaitCameraAnimation {
    static Flow Execute(int property);
};

// One coordinate of a point.

struct ScreenToWorld {
    static float Execute(int axis, float x, float y, float z);
};
struct WorldToScreen {
    static float Execute(int axis, float x, float y, float z);
};

/// From one colour to another, on one of three layers above the stage. Below 0, above all: there only a
/// colour that comes or goes as a whole.
struct FadeScreen {
    static Flow Execute(int layer, float fromRed, float fromGreen, float fromBlue, float fromAlpha,
                        float toRed, float toGreen, float toBlue, float toAlpha, float time);
};

}  // namespace mirelane
