#pragma once

#include <array>

#include "game/ui/ui_page_owner.h"

namespace mirelane {

/// Clicks that follow each other fast, at about one place, and are all meant for what lay there when they
/// began: whoever clicks on and on hasn't even seen what comes there meanwhile. There can be as many such
/// series side by side as a screen has fingers: the heel of the hand may come down with each tap, in several
/// places.
class ClickSeries {
public:
    /// A hand that strays by less than that, from one click to the next, stays at its place.
    static constexpr float reach = 50;

    /// To be told of every press, with what lies there; null is nothing. Whether it is meant for that.
    bool Take(Vector2 place, const Ref<UiPageOwner>& thing);
    /// The hand has gone from all other places to this one.
    void EndElsewhere(Vector2 place);
    /// Those under way, if they have met nothing yet, get nothing that comes either.
    void Close() {
        for (Series& one : series) one.opensUntil = 0;
    }

private:
    struct Series {
        Vector2 lastPlace;
        float lastTime = -1;
        Ref<UiPageOwner> target;
        float opensUntil = 0;  // the first thing that comes until then becomes the target
    };
    std::array<Series, 10> series;
};

}  // namespace mirelane
