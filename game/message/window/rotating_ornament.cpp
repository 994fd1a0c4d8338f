/*
 * Fades a ring and a glow in and out together, pulses the glow while shown and turns the ring in
 * every state. FadeIn and FadeOut start an animation and set the state; Tick advances it, hands
 * its value to both nodes through SetLevel and settles the state once it has played out.
 */
#include "game/message/window/rotating_ornament.h"

#include <cmath>

#include "game/animation/transform_ext.h"

namespace mirelane {

static const Registered<RotatingOrnament> registeredRotatingOrnament;

void RotatingOrnament::Awake() {
    Require(ringAddOn, *this, "ringAddOn");
    Require(glowAddOn, *this, "glowAddOn");
}

void RotatingOrnament::FadeIn(float duration) {
    if (state != State::Hidden && state != State::FadingOut) return;
    StartFade(0, 1, duration);
    state = State::FadingIn;
}

void RotatingOrnament::FadeOut(float duration) {
    if (state != State::FadingIn && state != State::Shown) return;
    StartFade(1, 0, duration);
    state = State::FadingOut;
}

void RotatingOrnament::StartFade(float from, float to, float duration) {
    const float seconds = speed > 0 ? duration / speed : 0;
    fadeAnimation = ValueAnimation::Create(AnimId::Linear, EaseMode::InOut, from, to);
    // Skips the part of the fade that the current level already covers. A fade-in of 2 seconds
    // that takes over at level 0.3 starts 0.6 seconds in, which fits because the animation is
    // linear.
    fadeAnimation->Play(seconds).Update(seconds * std::abs(level - from));
}

void RotatingOrnament::SetLevel(float newLevel) {
    level = Clamp01(newLevel);
    ringAddOn->node->SetAlphaFactor(level);
    glowAddOn->node->SetAlphaFactor(level);
}

void RotatingOrnament::Tick(float deltaTime) {
    constexpr float degreesPerSecond = 90;
    if (fadeAnimation) {
        SetLevel(fadeAnimation->Update(deltaTime));
        if (!fadeAnimation->IsPlaying()) {
            fadeAnimation.reset();
            state = state == State::FadingIn ? State::Shown : State::Hidden;
            // The cosine of 0 is 1, so the pulse sets in at full glow, where the fade-in ended.
            pulsePhase = 0;
        }
    } else if (state == State::Shown) {
        pulsePhase = std::fmod(pulsePhase + deltaTime * speed, 2 * pi);
        glowAddOn->node->SetAlpha(std::abs(std::cos(pulsePhase)));
    }
    rotationAngle += deltaTime * speed * degreesPerSecond;
    // Keeps the angle small, so that it doesn't lose precision: 182 becomes -178.
    if (rotationAngle >= 180) rotationAngle -= 360;
    TransformExt::SetLocalEulerZ(*ringAddOn->transform, -rotationAngle);
}

}  // namespace mirelane
