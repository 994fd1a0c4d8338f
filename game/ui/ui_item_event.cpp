/*
 * Describes an event in one line and tells whether a lifted pointer had left its sender.
 */
#include "game/ui/ui_item_event.h"

#include "engine/base/enum_names.h"
#include "engine/base/text.h"
#include "engine/scene/game_object.h"

namespace mirelane {

std::string UiItemEventRecord::ToString() const {
    if (!sender) return "";
    return Format("event: {0}, {1}, {2}", sender->name, NameOf(kind),
                  pointer.type == PointerType::Touch ? pointer.touchId : pointer.pointerId);
}

bool UiItemEventRecord::IsTakenBack() const {
    if (kind != UiEventKind::PointerUp || pointer.type == PointerType::None || !sender) return false;
    const auto& under = pointer.hit.object;
    // A pointer that hits nothing when it lets go has slid off as well.
    return !under || !under->GetTransform().IsBelow(sender->GetTransform());
}

}  // namespace mirelane
