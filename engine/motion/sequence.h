#pragma once

#include <vector>

#include "engine/motion/tween.h"

namespace engine {

/// Tweens, pauses and calls, one after another or side by side. What it takes in is sent on by it alone.
class Sequence : public Tween {
public:
    Sequence();

    Sequence& Append(const Tween& tween);
    /// Starts where the last appended item began, be it a pause.
    Sequence& Join(const Tween& tween);
    Sequence& Insert(float at, const Tween& tween);
    Sequence& AppendInterval(float seconds);
    Sequence& AppendCallback(std::function<void()> call);
    Sequence& InsertCallback(float at, std::function<void()> call);
};

}  // namespace engine
