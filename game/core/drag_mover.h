#pragma once

#include <functional>

#include "engine/interface/event_handlers.h"
#include "engine/scene/transform.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// A handle by which something is dragged about. The input command map learns where it went.
class DragMover final : public Component, public IDragHandler {
public:
    Ref<Transform> target;
    std::function<void(int, int)> callback;

    void Raise(int a, int b) const {
        if (callback) callback(a, b);
    }

    void OnDrag(const PointerEvent& event) override;
    static void Describe(auto& v) { v.Field("target", &DragMover::target); }
};

}  // namespace mirelane
