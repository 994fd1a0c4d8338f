#pragma once

#include "game/animation/looks/view_component.h"
#include "game/platform/saves/i_save_flow_step.h"

namespace mirelane {

/// A picture that turns while something is saved or loaded. It fades at a pace of its own.
class SpinnerIndicator final : public Component, public ISaveFlowStep {
public:
    Ref<ViewComponent> target;
    float fadeDuration = 1.0f / 6;

    void Show(float) override;
    void Hide(float) override;
    /// Turns the picture by a degree in each frame.
    void Step(float) override;
    /// It has faded in, at some time.
    bool IsShown() override { return shown; }
    bool IsHiding() override { return hiding; }
    /// True until the picture has faded out.
    bool IsVisible() const { return visible; }

    /// Nothing is seen of it until it is shown.
    void ResetView();
    void Awake() override;
    static void Describe(Description& d);

private:
    float angle = 0;
    bool showing = false, hiding = false;
    bool shown = false, visible = true;
};

}  // namespace mirelane
