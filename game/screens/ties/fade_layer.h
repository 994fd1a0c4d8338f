#pragma once

#include "engine/motion/tween.h"
#include "game/animation/looks/view_component.h"
#include "game/foundation/singleton.h"
#include "game/screens/common/fade_view.h"

namespace mirelane {

/// Beside a view: something that is faded as a whole.
class FadeLayer final : public Component {
public:
    Ref<ViewComponent> view;

    float Alpha() const { return view->alphaFactor; }
    void SetAlpha(float alpha) { view->SetAlphaFactor(alpha); }
    ValueTween<float> FadeTo(float alpha, float seconds) { return FadeView(*view, alpha, seconds); }

    void Awake() override { view = RequireComponent<ViewComponent>(*this); }
};

}  // namespace mirelane
