#pragma once

#include "engine/base/clock.h"

namespace mirelane {

/// Real seconds, which run on inside a frame. Reading does not stop it.
class RealtimeStopwatch {
public:
    void Start() { start = engine::Clock::RealSeconds(); }
    float Elapsed() const { return static_cast<float>(engine::Clock::RealSeconds() - start); }

private:
    double start = engine::Clock::RealSeconds();
};

}  // namespace mirelane
