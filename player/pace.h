#pragma once

namespace player {

/// Spreads frames evenly over real time.
class Pace {
public:
    explicit Pace(double now) : due(now) {}

    /// When the next frame begins.
    double Due() const { return due; }
    /// Begins that frame and tells how long it is. After a delay it makes up for the frames that were missed,
    /// so that the game's time keeps up with the real one; a delay of more than a third of a second is
    /// forgotten.
    float Begin(double now, int framesPerSecond);

private:
    double due;
};

}  // namespace player
