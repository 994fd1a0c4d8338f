#include "game/screens/days/album/list_item_marker.h"

#include "game/foundation/singleton.h"
#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

static const Registered<ListItemMarker> registeredListItemMarker;

void ListItemMarker::Awake() { index = RequireComponent<UiThemedButton>(*this)->index; }

void ListItemMarker::SetState(bool on) {
    state = on;
    markerPart->SetEnabled(on);
    if (on) RequireComponent<Image>(*this)->sprite = markerPart->sprite;
}

}  // namespace mirelane
