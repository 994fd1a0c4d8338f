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
    void Follow(Vector2 position, bool scrolls);
    Vector2 Position() const { return place; }

    /// A press where it is. What has come while it rested takes none until the pointer has moved, or a second
    /// has passed without one.
    bool TakesPress();

private:
    const float reach;
    Vector2 place;
    bool moves = false;
    Ref<UiPageOwner> under;
    std::optional<float> unseenSince;  // none when the player has brought the two together
    float scrolledAt = -1;
};

}  // namespace mirelane
