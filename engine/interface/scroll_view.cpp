/*
 * Turns drags into moves of the content and lets it coast after release. OnBeginDrag notes where
 * pointer and content stood, OnDrag places the content from these, and LateUpdate measures the
 * speed during the drag and applies it afterwards. Both move through MoveTo, which ignores axes
 * that are switched off and, when clamped, corrects the place by WayBack.
 */
#include "engine/interface/scroll_view.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "engine/interface/rectangle.h"
#include "engine/prefab/description.h"

namespace engine {
namespace {

const Registered<ScrollView> registeredScrollView;

constexpr float speedAfterASecond = 0.135f;  // what is left of it
constexpr float slowest = 1;                 // units a second
constexpr float grip = 10;                   // how quickly the speed takes that of the pointer

bool IsLeft(const PointerEvent& event) { return event.button == MouseButton::Left; }

}  // namespace

void ScrollView::OnBeforeDrag(const PointerEvent& event) {
    if (IsLeft(event)) velocity = {};
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    if (dragger || !IsLeft(event) || !IsRunning() || !content) return;
    pointerStart = ScreenToLocal(*transform, event.position).value_or(Vector2{});
    contentStart = content->AnchoredPosition();
    dragger = event.pointerId;
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!IsDragger(event) || !content) return;
    // Counted from the start of the drag and not from the last event, so clamping on the way adds
    // no drift. Content that began at 0, pressed at 50 with the pointer now at 80, goes to 30.
    if (const auto pointer = ScreenToLocal(*transform, event.position))
        MoveTo(contentStart + *pointer - pointerStart);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
    if (IsDragger(event)) dragger.reset();
}

bool ScrollView::IsDragger(const PointerEvent& event) const {
    // An empty `dragger` equals no id, so events outside a drag fail here too.
    return IsLeft(event) && dragger == event.pointerId;
}

void ScrollView::OnDisable() {
    dragger.reset();
    velocity = {};
}

void ScrollView::LateUpdate() {
    const float delta = Clock::Delta();
    if (!content || delta <= 0) return;
    if (dragger) {
        const Vector2 speed = (content->AnchoredPosition() - lastPosition) / delta;
        // At 0.02 seconds a frame the speed takes on a fifth of the difference, which evens out a
        // jerky pointer.
        velocity = Lerp(velocity, speed, delta * grip);
    } else {
        // The power makes the decay independent of the frame rate: 1000 units a second become 135
        // after one second, in however many steps.
        velocity *= std::pow(speedAfterASecond, delta);
        if (std::abs(velocity.x) < slowest) velocity.x = 0;
        if (std::abs(velocity.y) < slowest) velocity.y = 0;
        MoveTo(content->AnchoredPosition() + velocity * delta);
    }
    // Kept up outside drags as well, so that the first frame of a drag does not measure older
    // movement.
    lastPosition = content->AnchoredPosition();
}

void ScrollView::MoveTo(Vector2 position) {
    const Vector2 now = content->AnchoredPosition();
    const auto go = [&](Vector2 to) {
        const Vector2 allowed{horizontal ? to.x : now.x, vertical ? to.y : now.y};
        if (allowed != content->AnchoredPosition()) content->SetAnchoredPosition(allowed);
    };
    // WayBack reads where the content stands, so the wished place has to be set before it is
    // asked.
    go(position);
    if (movement == Movement::Clamped) go(content->AnchoredPosition() + WayBack());
}

Vector2 ScrollView::WayBack() const {
    const Rect inside = content->GetRect(), view = RectangleOf(*this).GetRect();
    const Vector3 low = transform->ToLocal(content->ToWorld({inside.x, inside.y}));
    const Vector3 high = transform->ToLocal(content->ToWorld({inside.XMax(), inside.YMax()}));
    const auto along = [](float low, float high, float viewLow, float viewHigh, float pivot) {
        // A content that is smaller than the view rests at the side where its pivot is.
        const float room = std::max(viewHigh - viewLow - (high - low), 0.0f);
        low -= room * pivot;
        high += room * (1 - pivot);
        // The content now spans at least the view, so at most one side has a gap. For a view from
        // 0 to 100, content from -120 to 80 must move by 20, and content from 5 to 205 by -5.
        if (low > viewLow) return viewLow - low;
        return std::max(viewHigh - high, 0.0f);
    };
    return {along(low.x, high.x, view.x, view.XMax(), content->Pivot().x),
            along(low.y, high.y, view.y, view.YMax(), content->Pivot().y)};
}

}  // namespace engine
