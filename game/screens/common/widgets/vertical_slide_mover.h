#pragma once

#include <array>

#include "game/screens/common/axis_slide.h"

namespace mirelane {

/// Moves its object between two heights. Its owner steps it.
class VerticalSlideMover : public Component {
public:
    std::array<float, 2> stops{-340, -620};  // local y

    void MoveToFirst(float seconds, float delay) { slide.Start(*transform, stops[0], seconds, delay); }
    void MoveToSecond(float seconds, float delay) { slide.Start(*transform, stops[1], seconds, delay); }
    void Tick(float deltaTime) { slide.Advance(*transform, deltaTime); }
    bool IsMoving() const { return slide.IsRunning(); }

    static void Describe(Description& d);

private:
    AxisSlide slide = AxisSlide::AlongY();
};

}  // namespace mirelane
