#pragma once

#include "game/foundation/game_time.h"

namespace mirelane {

/// A number that goes evenly to where it was last sent, and never beyond its limits. Its owner steps it once
/// a frame.
class FadeEnvelope {
public:
    FadeEnvelope(float value = 1, float least = 0, float most = 1) : value(value), least(least), most(most) {}

    float value;

    /// At once for a time of 0 or less.
    void Set(float target, float time) {
        from = value;
        to = std::max(least, std::min(target, most));  // in this order, NaN from a damaged save is the least
        elapsed = 0;
        duration = time;
        if (!IsActive()) value = to;
    }
    void Update() {
        if (!IsActive()) return;
        elapsed += GameTime::DeltaTime();
        value = Lerp(from, to, elapsed / duration);
        if (elapsed >= duration) duration = 0;
    }
    bool IsActive() const { return duration > 0; }
    /// Where it goes, or already is.
    float Target() const { return IsActive() ? to : value; }

private:
    float least, most;
    float from = 0, to = 0;
    float elapsed = 0, duration = 0;
};

/// From -1 on the left to 1.
struct PanEnvelope : FadeEnvelope {
    PanEnvelope() : FadeEnvelope(0, -1) {}
};

}  // namespace mirelane
