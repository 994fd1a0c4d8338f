#pragma once

#include "engine/base/clock.h"

namespace mirelane {

/// Starts when it is made, and runs on inside a frame. Reading does not stop it.
class RealtimeStopwatch {
public:
    /// Begins again at 0.
    void Start() { *this = {}; }
    /// Real seconds.
    float Elapsed() const { return static_cast<float>(engine::Clock::RealSeconds() - start); }

private:
    double start = engine::Clock::RealSeconds();
};

}  // namespace mirelane
