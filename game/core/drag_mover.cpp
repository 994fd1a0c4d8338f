#include "game/core/drag_mover.h"

#include "game/core/input_command_map.h"

namespace mirelane {

static const Registered<DragMover> registeredDragMover;

void DragMover::OnDrag(const PointerEvent& event) {
    if (!target) return;
    target->SetLocalPosition(target->LocalPosition().XY() + event.movement);
    if (InputCommandMap::HasInstance()) InputCommandMap::Instance()->settingVector = target->Position();
}

}  // namespace mirelane
