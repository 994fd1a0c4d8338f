/*
 * Follows two pointers in two slots and works out their centre and distance. A press fills a free
 * slot, a drag moves the pointer in it, and a release frees it. Measure, called from all three,
 * does nothing until both slots are taken, and then calls the callback.
 */
#include "game/input/pinch_tracker.h"

#include "engine/interface/event_trigger.h"
#include "game/platform/system_manager.h"

namespace mirelane {

static const Registered<PinchTracker> registeredPinchTracker;

void PinchTracker::Awake() {
    if (!useEventTrigger) return;
    auto& trigger = gameObject->GetOrAddComponent<EventTrigger>();
    trigger.drag.AddListener(Bind(this, &PinchTracker::OnPointerDrag));
    trigger.pointerDown.AddListener(Bind(this, &PinchTracker::OnPointerDown));
    trigger.pointerUp.AddListener(Bind(this, &PinchTracker::OnPointerUp));
}

PinchTracker::PinchPointer* PinchTracker::Find(int id) {
    const auto found = std::ranges::find(pointers, id, &PinchPointer::id);
    return found == pointers.end() ? nullptr : &*found;
}

void PinchTracker::OnPointerDown(const PointerEvent& event) {
    PinchPointer* const free = Find(-1);
    if (!free || Find(event.pointerId)) return;  // two buttons of one mouse are no pinch
    const Vector2 position = event.position * SystemManager::GetScale();
    *free = {event.pointerId, position, position};
    Measure(true);
}

void PinchTracker::OnPointerDrag(const PointerEvent& event) {
    if (PinchPointer* const pointer = Find(event.pointerId))
        pointer->position = event.position * SystemManager::GetScale();
    Measure(false);
}

void PinchTracker::OnPointerUp(const PointerEvent& event) {
    PinchPointer* const pointer = Find(event.pointerId);
    if (!pointer) return;
    pointer->position = event.position * SystemManager::GetScale();
    // Measured before the slot is freed, because afterwards Measure would return early and the
    // callback would miss the final position.
    Measure(false);
    pointer->id = -1;
}

void PinchTracker::Measure(bool initial) {
    if (Find(-1)) return;
    const auto& [first, second] = pointers;
    center = Lerp(first.position, second.position, 0.5f);
    previousDistance = distance;
    distance = Length(second.position - first.position);
    // Changes count from here: pointers at (0, 0) and (30, 40) give 50 for all three distances, so
    // both changes are 0 and the ratio is 1.
    if (initial) previousDistance = startDistance = distance;
    if (callback) callback(*this);
}

}  // namespace mirelane
