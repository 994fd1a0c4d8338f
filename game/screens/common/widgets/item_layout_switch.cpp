/*
 * Puts the second look on a button and passes alpha on to the view beside it. `Awake` must have
 * found that view before alpha is read or set.
 */
#include "game/screens/common/widgets/item_layout_switch.h"

#include "game/animation/looks/view_component.h"

namespace mirelane {

static const Registered<ItemLayoutSwitch> registeredItemLayoutSwitch;

void ItemLayoutSwitch::Describe(Description& d) {
    d.Field("layouts", &ItemLayoutSwitch::layouts);
    d.Field("item", &ItemLayoutSwitch::item);
}

void ItemLayoutSwitch::Awake() { view = RequireComponent<ViewComponent>(*this); }

float ItemLayoutSwitch::GetAlpha() const { return view->alphaFactor; }
void ItemLayoutSwitch::SetAlpha(float alpha) { view->SetAlphaFactor(alpha); }

void ItemLayoutSwitch::ApplySecondLayout() {
    // `layouts` needs at least two elements, even if the second isn't enabled.
    if (const MenuLinkRecord& second = At(layouts, 1); second.enabled) item->defaultTheme = second;
    item->SetStyle(true, true, true);
    // Comes after the style, because the size is taken from the sprite that is then in place.
    RequireComponent<Image>(*item)->SetNativeSize();
}

}  // namespace mirelane
