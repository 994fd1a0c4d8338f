/*
 * Keeps a scroll position between 0 and a maximum on each axis, and converts it to the handle's
 * place on the track and back. Update first steps the tween, whose steps go through ScrollTo and
 * Place, and then reads the presses on track and handle. Moving doesn't call the listeners; that
 * takes a call of Setup.
 */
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
    trackItem->repeats = handleItem->repeats = true;
    // Turns a band drawn backwards round without moving it: x 50 with width -10 becomes x 40 with
    // width 10.
    if (band.width < 0) band.x += std::exchange(band.width, -band.width);
    if (band.height < 0) band.y += std::exchange(band.height, -band.height);
}

void UiScrollView::SetContent(Vector2 maximum, std::function<void(Vector2)> changed) {
    maxScroll = {std::max(maximum.x, 0.0f), std::max(maximum.y, 0.0f)};
    scrollChanged = std::move(changed);
    position = {};
    trackPressed = false;  // on the page as it was before
}

void UiScrollView::Setup() const {
    if (scrollChanged) scrollChanged(position);
    // Goes through a copy, so that a listener may join or leave the list while it is called.
    for (const auto& listener : std::vector(listeners))
        if (listener) listener->OnScrolled(position);
}

void UiScrollView::ScrollTo(Vector2 target, float seconds) {
    target = {Clamp(target.x, 0.0f, maxScroll.x), Clamp(target.y, 0.0f, maxScroll.y)};
    if (seconds <= 0) return Place(target);
    if (maxScroll == Vector2()) return;
    tweenStart = position;
    tweenEnd = target;
    tween = ValueAnimation::Create(EaseValue::firstId, EaseMode::InOut, 0, 1).Play(seconds);
}

void UiScrollView::Place(Vector2 newPosition) {
    position = newPosition;
    Vector3 place = handleItem->transform->LocalPosition();
    // An axis without a maximum keeps the handle's place, which also avoids a division by zero.
    if (maxScroll.x > 0) place.x = band.x + position.x / maxScroll.x * band.width;
    // Upside down, as position 0 is at the top: in a band from 0 to 100 with a maximum of 400,
    // position 100 gives 75.
    if (maxScroll.y > 0) place.y = band.YMax() - position.y / maxScroll.y * band.height;
    handleItem->transform->SetLocalPosition(place);
}

void UiScrollView::ScrollBy(Vector2 screenPoint, float seconds) {
    const Vector2 trackPoint = trackItem->ScreenToLocal(screenPoint);
    const Vector2 parts = {PartOf(trackPoint.x, band.x, band.width),
                           PartOf(band.YMax() - trackPoint.y, 0, band.height)};
    ScrollTo({parts.x * maxScroll.x, parts.y * maxScroll.y}, seconds);
}

void UiScrollView::StepTween(float deltaTime) {
    if (!tween) return;
    // With 0 seconds this only places the handle and leaves the tween alone, so it can still be
    // asked below.
    ScrollTo(Lerp(tweenStart, tweenEnd, tween->Update(deltaTime)), 0);
    if (!tween->IsPlaying()) tween.reset();
}

void UiScrollView::UpdateDrag() {
    const bool wasPressed = std::exchange(trackPressed, trackItem->pressed);
    if (trackPressed || wasPressed) {  // a quick hand lets go further on
        dragOffset.reset();
        ScrollBy(trackItem->pointerPosition, tweenDuration);
    }
    if (!handleItem->pressed) {
        dragOffset.reset();
    } else if (!dragOffset) {
        StopTween();
        dragOffset = handleItem->transform->LocalPosition().XY() -
                     trackItem->ScreenToLocal(handleItem->pointerPosition);
    }
}

}  // namespace mirelane
