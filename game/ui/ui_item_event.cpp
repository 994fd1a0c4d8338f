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

}  // namespace mirelane
