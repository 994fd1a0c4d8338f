/*
 * Registers two views of the interface and lets an image draw with a second texture, without
 * changing the default material.
 */
#include "game/actors/views/interface_views.h"

namespace mirelane {

static const Registered<UiItemAddon> registeredUiItemAddon;
static const Registered<RawImageView> registeredRawImageView;

void RawImageView::SetSecondaryTexture(const Ref<Texture>& texture) {
    if (image->GetMaterial() == Material::Default()) {  // others draw with that one, too
        ownMaterial = MakeOwned<Material>(*Material::Default());
        image->SetMaterial(ownMaterial);
    }
    // Any material but the default, the copy from an earlier call included, is changed in place.
    image->GetMaterial()->SetTexture(MaterialValue::SecondTexture, texture);
}

}  // namespace mirelane
