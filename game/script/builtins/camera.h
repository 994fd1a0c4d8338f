#pragma once

#include "game/script/script_builtin.h"

// The cameras of the stage, and what lies over the whole picture. Properties are those of CameraProperty; any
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
/// The value takes effect with the next RefreshCamera.
struct SetCameraProperty {
    static void Execute(int property, float value);
};
struct AnimateCameraProperty {
    static void Execute(int property, float delay, float duration, int, int easing, int mode, float to,
                        float parameter);
};
/// Waits until the property stands still; for -1, until all do.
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

/// What is seen of the stage stays, and gives way to what comes next: through a mask of that name, or else it
/// fades away. The edge of a mask is hard for a softness of 0, and for 1 as wide as the whole way.
struct StartScreenTransition {
    static Flow Execute(int, const std::string& mask, int, float time, int softness);
    static Flow DryRun(int, const std::string& mask, int, float, int);
};

}  // namespace mirelane
