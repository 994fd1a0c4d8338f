#pragma once

#include <span>
#include <string>
#include <variant>

#include "engine/input/devices.h"

/// Where the window, a recording and tests all report what the player does, and where the game reads it.
namespace engine::Input {

/// The devices as they are in this frame. One that is missing is none.
const Devices& Now();

using Button = std::variant<Key, MouseButton, PadButton>;
/// "Enter", "Mouse.Left", "Pad.A".
std::optional<Button> FindButton(std::string_view name);

struct Press {
    Button button;
    int pad = 0;
};
struct Release {
    Button button;
    int pad = 0;
};
struct MouseMove {
    Vector2 position;
};
/// Out of the window, until it moves there again.
struct MouseLeave {};
struct WheelTurn {
    Vector2 notches;
};
struct StickMove {
    PadStick stick;
    Vector2 position;
    int pad = 0;
};
struct TouchChange {
    int id;
    TouchPhase phase;  // Began, Moved or Ended
    Vector2 position;
    float pressure = 1;
};
struct Typing {
    std::string text;
};
struct LayoutChange {
    std::array<std::string, keyCount> printed;
};
enum class Device { Keyboard, Mouse, Touchscreen, Pad };
struct Unplug {
    Device device;
    int pad = 0;
};
using Event = std::variant<Press, Release, MouseMove, MouseLeave, WheelTurn, StickMove, TouchChange, Typing,
                           LayoutChange, Unplug>;

/// Takes effect in the next frame. A device that reports something is there.
void Post(Event event);
/// The loop's step. A button changes once in a frame, and the mouse doesn't move on in that frame; what
/// follows waits for the next one, so that the game sees the shortest click, and where it was made.
void Step();
void Reset();

/// The touches that are going on or have just ended. Only while somebody wants them: calls are counted.
void WantActiveTouches(bool wanted);
std::vector<Touch> ActiveTouches();

}  // namespace engine::Input
