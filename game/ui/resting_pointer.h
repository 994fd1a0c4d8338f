#pragma once

#include <optional>

#include "game/ui/ui_page_owner.h"

namespace mirelane {

/// The place where a pointer rests, be it the mouse or a finger that was lifted. Nobody has aimed at what
/// comes there meanwhile, and whoever clicks on and on hasn't even seen it.
class RestingPointer {
public:
    /// A pointer that strays by less than that still rests.
    explicit RestingPointer(float reach) : reach(reach) {}

    /// Once a frame, with the place where it is now. Whoever scrolls brings things under it just as by moving
    /// it.
    void Follow(Vector2 position, bool scrolls, bool presses);
    Vector2 Position() const { return place; }

    /// A press where it is. What has come while it rested takes none until the pointer has moved, or a second
    /// has passed without one. What the player has pointed at is known when it comes back, as from under a
    /// window, unless something else was pressed meanwhile.
    bool TakesPress();

private:
    const float reach;
    Vector2 place;
    bool moves = false;
    Ref<UiPageOwner> under, known;
    std::optional<float> unseenSince;  // none when the player has brought the two together
    float broughtAt = -1;              // when the player last moved it or scrolled, and hasn't pressed since
};

}  // namespace mirelane
