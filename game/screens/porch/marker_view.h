#pragma once

#include <array>

#include "game/screens/common/axis_slide.h"
#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

/// Beside an entry of the porch, which comes up over the lower edge. The screen steps it.
class MarkerView final : public Component {
public:
    /// Its local y in view, and out of it.
    std::array<float, 2> positions{-340, -620};
    Ref<UiThemedButton> item;

    void SlideIn(float seconds, float delay) { slide.Start(*transform, positions[0], seconds, delay); }
    void SlideOut(float seconds, float delay) { slide.Start(*transform, positions[1], seconds, delay); }
    /// Not `Update`, which is the engine's message.
    void Advance(float deltaTime) { slide.Advance(*transform, deltaTime); }
    bool IsMoving() const { return slide.IsRunning(); }

    void Validate();
    void Awake() override { Validate(); }
    static void Describe(auto& v) { v.Field("positions", &MarkerView::positions); }

private:
    AxisSlide slide = AxisSlide::AlongY();
};

}  // namespace mirelane
