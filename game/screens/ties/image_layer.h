#pragma once

#include "engine/interface/image.h"
#include "game/animation/looks/view_component.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// Beside an image and its view: a picture that code chooses.
class ImageLayer final : public Component {
public:
    Ref<Image> image;
    Ref<ViewComponent> view;

    /// Shows the picture in its own size.
    void Show(const Ref<Sprite>& sprite) {
        image->sprite = sprite;
        image->SetNativeSize();
    }

    void Awake() override {
        image = RequireComponent<Image>(*this);
        view = RequireComponent<ViewComponent>(*this);
    }
};

}  // namespace mirelane
