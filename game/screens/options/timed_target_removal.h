#pragma once

#include "engine/scene/component.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// From its start on turns a component's object upright, and then destroys the component.
class TimedTargetRemoval final : public Component {
public:
    Ref<Component> target;
    float duration = 10;  // seconds

    void Play();
    /// A transform takes its object along.
    void RemoveTarget();

    void Start() override { Play(); }
    static void Describe(Description& d);
};

}  // namespace mirelane
