/*
 * Works out how long a frame counts and when the next is due, making up short delays in whole
 * frames.
 */
#include "player/pace.h"

#include <algorithm>

namespace player {

float Pace::Begin(double now, int framesPerSecond) {
    const double length = 1.0 / std::max(framesPerSecond, 1);
    const double late = now - due;
    // At 60 frames a second, 0.04 s late is 2.4 frames, so this one counts as 1 + 2 = 3, or 0.05
    // s.
    const double frames = 1 + (late > length ? static_cast<int>(std::min(late, 1.0 / 3) / length) : 0);
    due = std::max(due, now - 1.0 / 3) + frames * length;
    return static_cast<float>(frames * length);
}

}  // namespace player
