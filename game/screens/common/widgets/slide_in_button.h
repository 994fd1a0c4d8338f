#pragma once

#include <array>

#include "game/screens/common/axis_slide.h"
#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

/// Beside a button of the start menu that never moves.
class StaticSlideButton : public Component {
public:
    /// Its local x when shown, and when hidden.
    std::array<float, 2> positions{0, 1920};
    Ref<UiThemedButton> listItem;

    void Awake() override;
    static void Describe(auto& v) { v.Field("positions", &StaticSlideButton::positions); }
};

/// Beside a button that comes and goes with its page. The screen steps it.
class SlideInButton final : public StaticSlideButton {
public:
    void SlideIn(float seconds, float delay) { slide.Start(*transform, positions[0], seconds, delay); }
    void SlideOut(float seconds, float delay) { slide.Start(*transform, positions[1], seconds, delay); }
    void Advance(float deltaTime) { slide.Advance(*transform, deltaTime); }
    bool IsSliding() const { return slide.IsRunning(); }

private:
    AxisSlide slide = AxisSlide::AlongX();
};

}  // namespace mirelane
