/*
 * Shows one save slot: its picture, number and date, behind two shutters. Awake keeps the prefab's
 * picture as the look of an empty slot, so ShowDefault relies on Awake having run. Opening and
 * closing share a single animation, which TickCovers advances and drops at its end; a new move
 * replaces one still under way.
 */
#include "game/screens/saves/thumbnail_slot.h"

#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<ThumbnailSlot> registeredThumbnailSlot;

static void SetCover(Image& cover, float amount) {
    cover.transform->SetLocalScale({1, amount, 1});
    cover.color.a = Clamp01(amount);
}

void ThumbnailSlot::Describe(Description& d) {
    d.Field("picture", &ThumbnailSlot::picture);
    d.Field("noDataImage", &ThumbnailSlot::noDataImage);
    d.Field("covers", &ThumbnailSlot::covers);
    d.Field("numberLabel", &ThumbnailSlot::numberLabel);
    d.Field("dateLabel", &ThumbnailSlot::dateLabel);
}

void ThumbnailSlot::Awake() {
    buttonItem = RequireComponent<UiButtonItem>(*this);
    defaultImage = Require(picture, *this, "picture")->texture;
    for (const auto& cover : covers) Require(cover, *this, "covers");
    Require(numberLabel, *this, "numberLabel");
    Require(dateLabel, *this, "dateLabel");
}

bool ThumbnailSlot::IsOwnObject(const Ref<GameObject>& object) const {
    return object.Get() == gameObject || object.Get() == picture->gameObject;
}

void ThumbnailSlot::ShowDate(const std::string& date) {
    dateLabel->SetText(date);
    dateLabel->gameObject->Parent()->SetActive(!date.empty());
}

void ThumbnailSlot::ShowDefault() {
    picture->texture = defaultImage;
    ShowDate("");
}

void ThumbnailSlot::MoveCovers(float from, float to, float seconds) {
    covering = ValueAnimation::Create(EaseValue::firstId, EaseMode::InOut, from, to).Play(seconds);
}

void ThumbnailSlot::TickCovers(float deltaTime) {
    if (!covering) return;
    // The one animation is advanced twice a tick: with 0.4 seconds and ticks of 0.1 the shutters
    // get its values at 0.1 and 0.2, then at 0.3 and 0.4, and it is over after 0.2 seconds.
    const float first = covering->Update(deltaTime), second = covering->Update(deltaTime);
    if (!covering->IsPlaying()) covering.reset();
    SetCover(*covers[0], covering ? first : second);  // the first must not stop short of the end
    SetCover(*covers[1], second);
}

}  // namespace mirelane
