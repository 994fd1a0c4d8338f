#include "game/ui/items/ui_scroll_view.h"

#include <algorithm>

#include "engine/scene/transform.h"
#include "game/foundation/singleton.h"

namespace mirelane {
namespace {

const Registered<UiScrollView> registeredUiScrollView;

/// How much of the way from `start` over `length` lies before `at`.
float PartOf(float at, float start, float length) { return length > 0 ? Clamp01((at - start) / length) : 0; }

}  // namespace

void UiScrollView::Awake() {
    Require(trackItem, *this, "trackItem");
    Require(handleItem, *this, "handleItem");
}

void UiScrollView::SetContent(Vector2 maximum) {
    maxScroll = {std::max(maximum.x, 0.0f), std::max(maximum.y, 0.0f)};
    ScrollTo({}, 0);
}

void UiScrollView::ScrollTo(Vector2 target, float seconds) {
    target = {Clamp(target.x, 0.0f, maxScroll.x), Clamp(target.y, 0.0f, maxScroll.y)};
    tween.reset();
    if (seconds <= 0) return Place(target);
    tweenStart = position;
    tweenEnd = target;
    tween = ValueAnimation::Create(EaseValue::firstId, EaseMode::InOut, 0, 1).Play(seconds);
}

void UiScrollView::Place(Vector2 newPosition) {
    position = newPosition;
    Vector3 place = handleItem->transform->LocalPosition();
    if (maxScroll.x > 0) place.x = band.x + position.x / maxScroll.x * band.width;
    if (maxScroll.y > 0) place.y = band.YMax() - position.y / maxScroll.y * band.height;
    handleItem->transform->SetLocalPosition(place);
}

void UiScrollView::ScrollBy(Vector2 screenPoint, float seconds) {
    ScrollToPoint(trackItem->ScreenToLocal(screenPoint), seconds);
}

void UiScrollView::ScrollToPoint(Vector2 trackPoint, float seconds) {
    const Vector2 parts = {PartOf(trackPoint.x, band.x, band.width),
                           PartOf(band.YMax() - trackPoint.y, 0, band.height)};
    ScrollTo({parts.x * maxScroll.x, parts.y * maxScroll.y}, seconds);
}

void UiScrollView::Step(float deltaTime) {
    if (tween) {
        Place(Lerp(tweenStart, tweenEnd, tween->Update(deltaTime)));
        if (!tween->IsPlaying()) tween.reset();
    }
    FollowPointers();
}

void UiScrollView::FollowPointers() {
    if (trackItem->pressed) {
        const Vector2 point = trackItem->ScreenToLocal(trackItem->pointerPosition);
        if (point.y > band.y && point.y < band.YMax()) ScrollToPoint(point, tweenDuration);
    }
    if (!handleItem->pressed) return grip.reset();
    const Vector2 point = trackItem->ScreenToLocal(handleItem->pointerPosition);
    if (!grip) grip = handleItem->transform->LocalPosition().XY() - point;
    ScrollToPoint(point + *grip, 0);
}

}  // namespace mirelane
