#pragma once

#include "game/foundation/game_time.h"
#include "game/foundation/utilities/button_hold_state.h"

namespace mirelane {

/// How soon and how often a held button counts as pressed again; seconds.
struct RepeatTiming {
    float delay = 0.6f;
    float interval = 0.3f;

    static void Describe(auto& v) {
        v.Field("delay", &RepeatTiming::delay);
        v.Field("interval", &RepeatTiming::interval);
    }
};

/// What a button or key does in this frame.
struct ButtonFlags {
    bool held = false;
    bool pressed = false;   // went down
    bool released = false;  // went up
    bool changed = false;   // either of the two
    bool repeat = false;    // went down, or counts as pressed again

    void Step(bool nowHeld, const RepeatTiming& timing) {
        changed = nowHeld != held;
        pressed = nowHeld && changed;
        released = held && changed;
        held = nowHeld;
        hold.repeatInterval = timing.interval;
        hold.initialDelay = timing.delay;
        hold.held = held;
        hold.pressed = pressed;
        repeat = hold.Update(GameTime::DeltaTime());
    }

private:
    ButtonHoldState hold;
};

}  // namespace mirelane
