#include "game/screens/ties/fade_layer.h"

namespace mirelane {

static const Registered<FadeLayer> registeredFadeLayer;

ValueTween<float> FadeView(ViewComponent& view, float alpha, float seconds) {
    const Ref<ViewComponent> faded = &view;
    return Tweens::To<float>(
        &view, [faded] { return faded->alphaFactor; }, [faded](float now) { faded->SetAlphaFactor(now); },
        alpha, seconds);
}

}  // namespace mirelane
