/*
 * Moves the marks: one sways by an endless tween from enabling to disabling, the other breathes
 * with each `Tick` and fades only when its shown state changes.
 */
#include "game/message/window/marks.h"

#include "engine/motion/transform_tweens.h"
#include "game/foundation/singleton.h"

namespace mirelane {
namespace {

const Registered<WaitMark> registeredWaitMark;
const Registered<AdvanceMark> registeredAdvanceMark;

}  // namespace

void WaitMark::OnEnable() {
    constexpr float sway = 7;
    transform->SetLocalAngles({0, 0, -sway});
    swaying = Tweens::Rotation(*transform, {0, 0, sway}, 0.9f)
                  .SetEase(Ease::InOutSine)
                  .SetLoops(-1, Loop::ThereAndBack)
                  .LinkTo(this);
}

void AdvanceMark::Awake() {
    view = RequireComponent<ViewComponent>(*this);
    view->alphaFactor = 0;
    Require(symbol, *this, "symbol");
}

void AdvanceMark::Fade(bool on, float duration) {
    if (std::exchange(shown, on) != on) DisplayAnim::PlayMaterialFade(*view, on, duration);
}

void AdvanceMark::Tick(float deltaTime) {
    // The root tames high rates: breath grows by 2 a second at rate 1, and by 3 at rate 4. A full
    // breath takes 2.
    breath += deltaTime * (1 + std::sqrt(std::max(rate, 0.0f)));
    symbol->colour.a = 0.7f + 0.3f * std::cos(breath * pi);
}

}  // namespace mirelane
