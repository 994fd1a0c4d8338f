#include "game/screens/saves/thumbnail_slot.h"

#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<ThumbnailSlot> registeredThumbnailSlot;

void ThumbnailSlot::Describe(Description& d) {
    d.Field("picture", &ThumbnailSlot::picture);
    d.Field("noDataPicture", &ThumbnailSlot::noDataPicture);
    d.Field("covers", &ThumbnailSlot::covers);
    d.Field("numberLabel", &ThumbnailSlot::numberLabel);
    d.Field("dateLabel", &ThumbnailSlot::dateLabel);
}

void ThumbnailSlot::Awake() {
    button = RequireComponent<UiButtonItem>(*this);
    defaultPicture = Require(picture, *this, "picture")->texture;
    for (const auto& cover : covers) Require(cover, *this, "covers");
    Require(numberLabel, *this, "numberLabel");
    Require(dateLabel, *this, "dateLabel");
}

void ThumbnailSlot::ShowDate(const std::string& date) {
    dateLabel->SetText(date);
    dateLabel->gameObject->Parent()->SetActive(!date.empty());
}

void ThumbnailSlot::ShowDefault() {
    picture->texture = defaultPicture;
    ShowDate("");
}

void ThumbnailSlot::MoveCovers(float from, float to, float seconds) {
    covering = ValueAnimation::Create(EaseValue::firstId, EaseMode::InOut, from, to).Play(seconds);
}

void ThumbnailSlot::TickCovers(float deltaTime) {
    if (!covering) return;
    const float amount = covering->Update(deltaTime);
    if (!covering->IsPlaying()) covering.reset();
    for (const auto& cover : covers) {
        cover->transform->SetLocalScale({1, amount, 1});
        cover->color.a = Clamp01(amount);
    }
}

}  // namespace mirelane
