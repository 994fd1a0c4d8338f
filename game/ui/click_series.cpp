#include "game/ui/click_series.h"

#include <algorithm>

#include "engine/base/clock.h"

namespace mirelane {

bool ClickSeries::Take(Vector2 place, const Ref<UiPageOwner>& thing) {
    constexpr float pause = 1;
    constexpr float patience = 5;  // of a hand that was there too early
    const float now = Clock::Now();
    auto its = std::ranges::find_if(series, [&](const Series& one) {
        return now - one.lastTime < pause && Length(place - one.lastPlace) < reach;
    });
    if (its == series.end()) {
        its = std::ranges::min_element(series, {}, &Series::lastTime);
        its->opensUntil = now + patience;
    }
    its->lastPlace = place;
    its->lastTime = now;
    if (now < its->opensUntil) {
        its->target = thing;
        if (thing) its->opensUntil = now;
    }
    // One on nothing is meant for what comes there, unless the series has met something already.
    return thing ? thing == its->target : now < its->opensUntil;
}

void ClickSeries::EndElsewhere(Vector2 place) {
    for (Series& one : series)
        if (Length(place - one.lastPlace) >= reach) one = {};
}

}  // namespace mirelane
