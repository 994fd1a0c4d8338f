#pragma once

#include "game/animation/value_animation.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

/// Follows the position of a scroll view, whose listeners it joins by itself.
struct IUiScrollListener {
    virtual ~IUiScrollListener() = default;
    virtual void OnScrolled(Vector2 position) = 0;
};

/// The bar beside a list. It knows how far the list is scrolled, shows that by a handle on its track, and
/// scrolls when somebody presses the track. The list steps it once a frame, calls `ScrollBy` when it hears
/// that the handle is dragged, and moves its own content by the position.
class UiScrollView final : public Component {
public:
    // Set by the prefab.
    Ref<UiButtonItem> trackItem, handleItem;  // the handle lies on the track
    Rect band;                                // of the track: where the handle's middle goes
    float tweenDuration = 1.0f / 12;          // seconds

    std::vector<Ref<IUiScrollListener>> listeners;

    /// The position begins anew, but the handle stays where it is. An axis without a maximum doesn't scroll.
    void SetContent(Vector2 maximum, std::function<void(Vector2)> changed = {});
    /// Tells that callback the position, and then the listeners. Nothing else does.
    void Setup() const;
    Vector2 MaxScroll() const { return maxScroll; }
    /// From 0, at the upper left end, to the maximum.
    Vector2 Position() const { return position; }
    /// Where it will be when it has come to rest.
    Vector2 Destination() const { return tween ? tweenEnd : position; }

    /// Without any seconds at once; a tween that runs then still goes on.
    void ScrollTo(Vector2 target, float seconds);
    /// Scrolls to where a point of the screen lies on the track.
    void ScrollBy(Vector2 screenPoint, float seconds);
    bool IsTweening() const { return tween.has_value(); }
    void StopTween() { tween.reset(); }
    bool IsDragging() const { return dragOffset.has_value(); }
    /// From the pointer to the handle's middle, when the drag began.
    Vector2 DragOffset() const { return dragOffset.value_or(Vector2()); }

    bool IsHandleVisible() const { return handleItem->gameObject->IsActiveSelf(); }
    void SetHandleVisible(bool visible) { handleItem->gameObject->SetActive(visible); }

    void Update(float deltaTime) {
        StepTween(deltaTime);
        UpdateDrag();
    }
    void StepTween(float deltaTime);
    void UpdateDrag();

    void Awake() override;
    static void Describe(auto& v) {
        v.Field("trackItem", &UiScrollView::trackItem);
        v.Field("handleItem", &UiScrollView::handleItem);
        v.Field("band", &UiScrollView::band);
        v.Field("tweenDuration", &UiScrollView::tweenDuration);
    }

private:
    void Place(Vector2 newPosition);

    Vector2 position, maxScroll;
    std::function<void(Vector2)> scrollChanged;
    Vector2 tweenStart, tweenEnd;
    std::optional<ValueAnimation> tween;  // from the one to the other
    std::optional<Vector2> dragOffset;
    bool trackPressed = false;  // at the last update
};

}  // namespace mirelane
