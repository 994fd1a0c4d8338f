#include "game/screens/saves/thumbnail_slot.h"

#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<ThumbnailSlot> registeredThumbnailSlot;

void ThumbnailSlot::Describe(Description& d) {
    d.Field("picture", &ThumbnailSlot::picture);
    d.Field("noDataPicture", &ThumbnailSlot::noDataPicture);
    d.Field("covers", &ThumbnailSlot::covers);
}

void ThumbnailSlot::Awake() {
    button = RequireComponent<UiButtonItem>(*this);
    defaultPicture = Require(picture, *this, "picture")->texture;
    for (const auto& cover : covers) Require(cover, *this, "covers");
}

void ThumbnailSlot::SetCovered(float amount) {
    for (const auto& cover : covers) {
        cover->transform->SetLocalScale({1, amount, 1});
        cover->color.a = Clamp01(amount);
    }
}

}  // namespace mirelane
