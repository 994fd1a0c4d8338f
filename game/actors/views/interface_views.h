#pragma once

#include "engine/interface/image.h"
#include "game/actors/views/display_object.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// An image of the interface that screens colour and fade.
class UiItemAddon final : public DisplayObject {
public:
    Ref<Image> image;

    void Awake() override {
        image = RequireComponent<Image>(*this);
        DisplayObject::Awake();
    }
};

/// An image of the interface that shows a whole texture. Its material may draw that with a second one.
class RawImageView final : public DisplayObject {
public:
    Ref<RawImage> image;

    void SetSecondaryTexture(const Ref<Texture>& texture);

    void Awake() override {
        image = RequireComponent<RawImage>(*this);
        DisplayObject::Awake();
    }

private:
    Owned<Material> ownMaterial;
};

}  // namespace mirelane
