/*
 * Gives the images below a screen their sprites' sizes. A link must have awoken before it is
 * refreshed, since `Awake` finds its image.
 */
#include "game/screens/common/widgets/ui_item_group_link.h"

#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<UiItemGroupLink> registeredUiItemGroupLink;

void UiItemGroupLink::RefreshAllBelow(const Component& screen) {
    for (const auto& link : screen.FindAllBelow<UiItemGroupLink>()) link->Refresh();
}

void UiItemGroupLink::BindComponent() { image = RequireComponent<Image>(*this); }

}  // namespace mirelane
