#pragma once

#include "game/animation/looks/view_component.h"

namespace mirelane {

/// Base of what shows one picture. The view beside it has its colour, and fades it with all above it.
class DisplayObject : public Component {
public:
    Ref<ViewComponent> node;

    Color GetColour() const { return node->GetEffectiveColour(); }
    void SetColour(Color colour) { node->SetColour(colour); }

    void Awake() override { node = &gameObject->GetOrAddComponent<ViewComponent>(); }
};

}  // namespace mirelane
