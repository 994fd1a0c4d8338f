/*
 * Makes numbers swing as sine waves that can fade out, one for each channel of the set. A channel
 * runs while its `duration` is above 0, and -1 marks it as stopped. `Start` and `Stop` only set up
 * the course; `Update` moves the time and works out `value`.
 */
#include "game/animation/looks/tint_set.h"

#include <numbers>

namespace mirelane {

static const Registered<TintSet> registeredTintSet;

void TintChannel::Set(float newAmplitude, float seconds, float newCycles, bool newLoop) {
    if (newAmplitude > 0 && newCycles > 0)
        Start(newAmplitude, seconds, newCycles, newLoop);
    else
        Stop(seconds);
}

void TintChannel::Start(float newAmplitude, float newDuration, float newCycles, bool newLoop) {
    // A call without a duration leaves a swing that already runs as it was.
    if (newDuration <= 0) return;
    amplitude = std::abs(newAmplitude);
    elapsed = 0;
    duration = newDuration;
    cycles = newCycles;
    loop = newLoop;
    paused = false;
    fadeElapsed = 0;
    // A single swing fades over its whole length; a loop keeps full strength until `Stop` gives it
    // a fade time.
    fadeTime = newLoop ? -1 : newDuration;
}

void TintChannel::Stop(float newFadeTime) {
    // A value held by `SetValue` survives this, because its channel isn't running.
    if (!IsRunning()) return;
    paused = false;
    if (newFadeTime > 0) {
        fadeTime = newFadeTime;
        fadeElapsed = 0;
    } else {
        duration = -1;
        value = 0;
    }
}

void TintChannel::Update(float deltaTime) {
    if (paused || !IsRunning()) return;
    elapsed += deltaTime;
    if (elapsed >= duration) {
        // A loop keeps the excess: with a duration of 1, 1.25 becomes 0.25, and the wave goes on
        // without a jump.
        elapsed = loop ? elapsed - duration : duration;
        if (!loop) duration = -1;
    }
    float strength = 1;
    if (fadeTime > 0) {
        fadeElapsed += deltaTime;
        strength = 1 - fadeElapsed / fadeTime;
        if (strength <= 0) duration = -1;
    }
    // With amplitude 10, duration 2 and one cycle, 0.5 seconds make a quarter turn; a single swing
    // has strength 0.75 by then, so the value is 7.5.
    const float turns = elapsed / duration * cycles;
    // It may end before it has faded out; the picture must not stay aside then.
    value = IsRunning() ? strength * amplitude * std::sin(turns * std::numbers::pi_v<float> * 2) : 0;
}

void TintSet::Set(int channel, float amplitude, float duration, float cycles, bool loop) {
    if (Has(channel)) At(channels, channel).Set(amplitude, duration, cycles, loop);
}
void TintSet::Start(int channel, float amplitude, float duration, float cycles, bool loop) {
    if (Has(channel)) At(channels, channel).Start(amplitude, duration, cycles, loop);
}
void TintSet::Stop(int channel, float fadeTime) {
    if (Has(channel)) At(channels, channel).Stop(fadeTime);
}
void TintSet::SetPaused(int channel, bool paused) {
    if (Has(channel)) At(channels, channel).paused = paused;
}

}  // namespace mirelane
