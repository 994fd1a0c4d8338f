#pragma once

#include "engine/scene/component.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Lets an event of a prefab take an object away.
class SelfDestructor final : public Component {
public:
    void DestroySelf() { Destroy(gameObject); }
    static void Describe(Description& d);
};

}  // namespace mirelane
