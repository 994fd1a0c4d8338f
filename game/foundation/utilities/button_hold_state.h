#pragma once

namespace mirelane {

/// Turns a held button into repeated presses.
struct ButtonHoldState {
    float repeatInterval = 0;  // seconds
    float initialDelay = 0;
    bool held = false;     // both set by the owner before each step
    bool pressed = false;  // went down in this frame
    float countdown = 0;

    /// The step of one frame; true when the button counts as pressed in it.
    bool Update(float deltaTime) {
        if (!held || pressed) countdown = initialDelay;
        if (!held) return false;
        const bool repeats = !pressed && countdown < 0;
        if (repeats) countdown = repeatInterval;
        countdown -= deltaTime;
        return pressed || repeats;
    }
};

}  // namespace mirelane
