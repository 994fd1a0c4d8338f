/*
 * Turns a picture and fades it in and out for the save flow. `Show` and `Hide` only start a fade
 * and note its direction; `Step` notices its end and sets the lasting flags, so it has to run in
 * every frame.
 */
#include "game/screens/common/widgets/spinner_indicator.h"

#include <cmath>

#include "game/animation/transform_ext.h"
#include "game/ui/ui_fade_helper.h"

namespace mirelane {

static const Registered<SpinnerIndicator> registeredSpinnerIndicator;

void SpinnerIndicator::Describe(Description& d) {
    d.Field("target", &SpinnerIndicator::target);
    d.Field("fadeDuration", &SpinnerIndicator::fadeDuration);
}

void SpinnerIndicator::Awake() {
    Require(target, *this, "target");
    ResetView();
}

void SpinnerIndicator::ResetView() {
    target->SetAlpha(1);
    target->SetAlphaFactor(0);
}

void SpinnerIndicator::Show(float) {
    // Both fades use the same slot of the view.
    target->SetSlot(UiFadeHelper::viewSlot, UiFadeHelper::StartFadeIn(fadeDuration));
    showing = true;
    hiding = false;
}

void SpinnerIndicator::Hide(float) {
    target->SetSlot(UiFadeHelper::viewSlot, UiFadeHelper::StartFade(fadeDuration));
    showing = false;
    hiding = true;
}

void SpinnerIndicator::Step(float) {
    // Keeps the angle below 360: after 359 comes 0.
    angle = std::fmod(angle + 1, 360.0f);
    TransformExt::SetLocalEulerZ(*target->transform, angle);
    // Nothing is settled while the fade runs, so `IsHiding` stays true until the first step after
    // its end.
    if (target->animating) return;
    if (showing) shown = true;
    if (hiding) visible = false;
    showing = hiding = false;
}

}  // namespace mirelane
