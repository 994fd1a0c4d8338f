/*
 * Turns three clock hands to the present time at each Refresh and plays a tick when the second
 * changes.
 */
#include "game/screens/days/schedule_clock.h"

#include "game/animation/transform_ext.h"
#include "game/audio/audio_system.h"
#include "game/foundation/date_time_value.h"

namespace mirelane {

static const Registered<ScheduleClock> registeredScheduleClock;

void ScheduleClock::Awake() {
    Require(hourHand, *this, "hourHand");
    Require(minuteHand, *this, "minuteHand");
    Require(secondHand, *this, "secondHand");
}

void ScheduleClock::Refresh(bool withSound) {
    constexpr int tickSource = 2;
    const auto clockwise = [](int part, float ofTurn) { return static_cast<float>(part) / ofTurn * -360; };
    const DateTimeValue now;
    // Clockwise is negative: at 3:30 the hour hand gets -90 - 15 = -105 degrees.
    TransformExt::SetLocalEulerZ(*hourHand, clockwise(now.hour, 12) + clockwise(now.minute, 12 * 60));
    TransformExt::SetLocalEulerZ(*minuteHand, clockwise(now.minute, 60));
    // Refresh runs each frame, but this lets one tick through per second. The initial -1 matches
    // no second, so Start sets the hand.
    if (now.second == lastSecond) return;
    TransformExt::SetLocalEulerZ(*secondHand, clockwise(now.second, 60) + clockwise(now.millisecond, 60'000));
    lastSecond = now.second;
    if (withSound) AudioSystem::PlayCue(tickSource, "tick");
}

}  // namespace mirelane
