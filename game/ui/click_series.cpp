#include "game/ui/click_series.h"

#include "engine/base/clock.h"

namespace mirelane {

bool ClickSeries::Take(Vector2 place, const Ref<UiPageOwner>& thing) {
    constexpr float pause = 1;
    constexpr float patience = 5;  // of a hand that was there too early
    const float now = Clock::Now();
    const bool begins = now - lastTime >= pause || Length(place - lastPlace) >= reach;
    lastPlace = place;
    lastTime = now;
    if (begins) opensUntil = now + patience;
    if (now < opensUntil) {
        target = thing;
        if (thing) opensUntil = now;
    }
    // One on nothing is meant for what comes there, unless the series has met something already.
    return thing ? thing == target : now < opensUntil;
}

}  // namespace mirelane
