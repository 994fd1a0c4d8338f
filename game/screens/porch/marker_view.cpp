/*
 * Ties a marker to the themed button that it requires, as it awakes.
 */
#include "game/screens/porch/marker_view.h"

#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<MarkerView> registeredMarkerView;

void MarkerView::Validate() { item = RequireComponent<UiThemedButton>(*this); }

}  // namespace mirelane
