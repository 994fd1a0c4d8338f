#pragma once

#include "engine/interface/pointer_event.h"
#include "engine/scene/component.h"

namespace engine {

/// On a canvas: lets pointers hit what it shows, as long as it is switched on.
class Raycaster final : public Component {
public:
    /// What lies under a point of the screen: the top-most graphic that pointers may hit, that no filter
    /// refuses and no mask cuts away there.
    static PointerHit HitTest(Vector2 screenPoint);
};

/// Beside a graphic: a say in where it is hit.
class IHitFilter {
public:
    virtual ~IHitFilter() = default;
    virtual bool AcceptsHit(Vector2 screenPoint) = 0;
};

}  // namespace engine
