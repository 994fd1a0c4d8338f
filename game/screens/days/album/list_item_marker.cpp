/*
 * Links a button of the album to its scene through the name of its object, and switches the button
 * between its marked and its titled state.
 */
#include "game/screens/days/album/list_item_marker.h"

#include "game/foundation/singleton.h"
#include "game/screens/days/schedule_name_table.h"
#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

static const Registered<ListItemMarker> registeredListItemMarker;

void ListItemMarker::Awake() {
    constexpr std::string_view prefix = "leaf-";
    // The name must be at least as long as the prefix: "leaf-x" gives the scene "x".
    const std::string_view scene = std::string_view(gameObject->name).substr(prefix.size());
    // The distance from the start of the table is the scene's position, which the button then
    // carries as its index.
    index = static_cast<int>(&SceneNamed(scene) - ScheduleNameTable.data());
    RequireComponent<UiThemedButton>(*this)->index = index;
}

void ListItemMarker::SetState(bool on) {
    state = on;
    markerPart->SetEnabled(on);
    title->SetActive(!on);
    if (on) RequireComponent<Image>(*this)->sprite = markerPart->sprite;
}

}  // namespace mirelane
