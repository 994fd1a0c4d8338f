#pragma once

#include "game/animation/value_animation.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

/// The bar beside a list. It knows how far the list is scrolled, shows that by a handle on its track, and
/// scrolls when somebody drags the one or presses the other. The list steps it once a frame, and moves its
/// own content by the position.
class UiScrollView final : public Component {
public:
    // Set by the prefab.
    Ref<UiButtonItem> trackItem, handleItem;  // the handle lies on the track
    Rect band;                                // of the track: where the handle's middle goes
    float tweenDuration = 1.0f / 12;          // seconds

    /// The list shows its beginning. An axis without a maximum doesn't scroll.
    void SetContent(Vector2 maximum);
    Vector2 MaxScroll() const { return maxScroll; }
    /// From 0, at the upper left end, to the maximum.
    Vector2 Position() const { return position; }

    void ScrollTo(Vector2 target, float seconds);
    /// To where a point of the screen lies on the track.
    void ScrollBy(Vector2 screenPoint, float seconds);
    bool IsTweening() const { return tween.has_value(); }
    bool IsDragging() const { return grip.has_value(); }

    void Step(float deltaTime);

    void Awake() override;
    static void Describe(auto& v) {
        v.Field("trackItem", &UiScrollView::trackItem);
        v.Field("handleItem", &UiScrollView::handleItem);
        v.Field("band", &UiScrollView::band);
        v.Field("tweenDuration", &UiScrollView::tweenDuration);
    }

private:
    void Place(Vector2 newPosition);
    void ScrollToPoint(Vector2 trackPoint, float seconds);
    void FollowPointers();

    Vector2 position, maxScroll;
    Vector2 tweenStart, tweenEnd;
    std::optional<ValueAnimation> tween;  // from the one to the other
    std::optional<Vector2> grip;          // from the pointer that drags the handle to the handle's middle
};

}  // namespace mirelane
