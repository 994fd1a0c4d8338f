#pragma once

#include "engine/interface/pointer_event.h"
#include "engine/scene/component.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Two pointers that move apart or together. Whoever owns the tracker tells it what pointers do, or it
/// listens to its own object. Of more than two it follows the first ones.
class PinchTracker final : public Component {
public:
    bool useEventTrigger = false;  // listens to its own object
    /// At each change while both are down.
    std::function<void(PinchTracker&)> callback;

    struct PinchPointer {
        int id = -1;  // nobody
        Vector2 startPosition, position;
    };
    const std::array<PinchPointer, 2>& Pointers() const { return pointers; }

    Vector2 center;
    float startDistance = 0, previousDistance = 0, distance = 0;

    float GetTotalChange() const { return distance - startDistance; }
    float GetStepChange() const { return distance - previousDistance; }
    /// 2 when they are twice as far apart as at the start; 0 when they started at one point.
    float GetRatio() const { return startDistance > 0 ? distance / startDistance : 0; }

    void OnPointerDown(const PointerEvent& event);
    void OnPointerDrag(const PointerEvent& event);
    void OnPointerUp(const PointerEvent& event);
    void Reset() { pointers = {}; }

    void Awake() override;
    static void Describe(auto& v) { v.Field("useEventTrigger", &PinchTracker::useEventTrigger); }

private:
    PinchPointer* Find(int id);
    void Measure(bool initial);

    std::array<PinchPointer, 2> pointers;
};

}  // namespace mirelane
