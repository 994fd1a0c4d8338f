/*
 * Passes the current item on to the menu group that Awake finds on the panel's own object.
 */
#include "game/screens/sea_chest/gallery_sub_panel.h"

#include "game/screens/common/menu_helpers.h"

namespace mirelane {

static const Registered<GallerySubPanel> registeredGallerySubPanel;

void GallerySubPanel::Awake() { menuGroup = RequireComponent<UiMenuItemGroup>(*this); }

void GallerySubPanel::SetCurrentItem(const Ref<UiMenuItem>& item) { GiveKeysTo(*menuGroup, item); }

}  // namespace mirelane
