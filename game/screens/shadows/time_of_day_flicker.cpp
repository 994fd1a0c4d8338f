/*
 * Swings a view's alpha slowly at night, with fast noise on top, and fades it out by day. `Init`
 * sets the light for the hour at which it starts, and `CheckTime` then acts only when the clock
 * has passed from one mode to the other. The tweens move `level`, and `ApplyFlicker` turns it into
 * alpha on their updates.
 */
#include "game/screens/shadows/time_of_day_flicker.h"

#include "engine/base/clock.h"
#include "engine/base/random.h"

namespace mirelane {
namespace {

const Registered<TimeOfDayFlicker> registeredTimeOfDayFlicker;

// Both hours count as day: 15:59 is still day, 16:00 is night.
constexpr int firstDayHour = 6, lastDayHour = 15;
constexpr float lowLevel = 0.5f;
constexpr float swingSeconds = 10, dawnSeconds = 10, firstViewSeconds = 1;

}  // namespace

void TimeOfDayFlicker::Describe(Description& d) {
    d.Field("views", &TimeOfDayFlicker::views);
    d.Field("flickerView", &TimeOfDayFlicker::flickerView);
    d.Field("fadeInFirstView", &TimeOfDayFlicker::fadeInFirstView);
    d.Field("noiseFrequency", &TimeOfDayFlicker::noiseFrequency);
    d.Field("noiseAmplitude", &TimeOfDayFlicker::noiseAmplitude);
}

TimeOfDayFlicker::Mode TimeOfDayFlicker::ReadClock() {
    now.SetFromDateTime(Clock::LocalDate());
    return now.hour >= firstDayHour && now.hour <= lastDayHour ? Mode::Day : Mode::Night;
}

void TimeOfDayFlicker::Init() {
    if (ReadClock() == Mode::Day) return Stop();
    StartFlicker();
    if (!fadeInFirstView) return;
    Tweens::Float({}, Bind(this, &TimeOfDayFlicker::SetFirstViewLevel), 1, firstViewSeconds)
        .From(0)
        .LinkTo(gameObject);
}

void TimeOfDayFlicker::CheckTime() {
    const Mode found = ReadClock();
    if (found == mode) return;
    found == Mode::Night ? RestartFlicker() : FadeOut(dawnSeconds);
    mode = found;
}

void TimeOfDayFlicker::StartFlicker() {
    RestartFlicker();
    SetFirstViewLevel(1);
}

void TimeOfDayFlicker::RestartFlicker() {
    // The old tween must end first, or two would write `level` at once.
    tween.Kill(true);
    tween = MoveLevel(lowLevel, 1, swingSeconds).SetLoops(-1, Loop::ThereAndBack);
}

void TimeOfDayFlicker::FadeOut(float seconds) {
    // Starts from the present level, so that the light does not jump.
    tween.Kill(true);
    tween = MoveLevel(level, 0, seconds);
}

void TimeOfDayFlicker::Stop() {
    tween.Kill(true);
    flickerView->SetAlphaFactor(0);
    SetFirstViewLevel(1);
}

Tween TimeOfDayFlicker::MoveLevel(float from, float to, float seconds) {
    return Tweens::Float({}, Bind(this, [this](float value) { level = value; }), to, seconds)
        .From(from)
        .OnUpdate(Bind(this, &TimeOfDayFlicker::ApplyFlicker))
        .LinkTo(gameObject);
}

void TimeOfDayFlicker::ApplyFlicker() {
    // Noise of 0.5 leaves the level as it is; at an amplitude of 0.1, noise of 0.9 adds 0.04.
    flickerView->SetAlphaFactor((SmoothNoise(Clock::Now() * noiseFrequency) - 0.5f) * noiseAmplitude + level);
}

}  // namespace mirelane
