#pragma once

#include <array>

#include "engine/motion/tween.h"
#include "game/animation/looks/view_component.h"
#include "game/ui/items/layout_element_proxy.h"
#include "game/ui/items/ui_scroll_view.h"

namespace mirelane {

/// Scrolls a column that is taller than its viewport: by its bar, by up and down, by the wheel, and by drags
/// on its entries. Its screen fills it, refreshes it, steps it once a frame and hands its items' events on.
class ListScroller final : public Component {
public:
    // Set by the prefab.

    /// The buttons below these are its own: the bar's, say.
    std::vector<Ref<GameObject>> roots;
    /// The content has a ColumnLayout and a LayoutElementProxy, and hangs from the viewport's upper edge.
    Ref<GameObject> content, viewport;
    Ref<UiScrollView> scrollView;
    /// Drags on it scroll as those on entries do.
    Ref<UiButtonItem> backgroundItem;
    Ref<UiButtonItem> pressArea;
    /// Shown while the list can scroll, and while it can't. Either may be missing.
    std::array<Ref<ViewComponent>, 2> indicators;
    float dragFactor = 1;
    /// A list that is too tall by less than this doesn't scroll.
    float threshold = 50;
    /// How far a key and a notch of the wheel scroll. Where all rows are of one height, it is that.
    float keyScrollStep = 160;

    bool enabled = true;  // for events
    bool indicatorsEnabled = true;
    bool keyScrollRepeatEnabled = true;  // up and down
    bool keyScrollPressEnabled = true;   // the wheel

    enum class State { Pressed = 1, Released, KeyScroll, Dragged };
    /// The area counts as pressed for some frames after its release.
    State pressAreaState = State::Released, barState = State::Released;
    /// The screen's fade has been over once.
    bool idleSeen = false;
    std::vector<Ref<UiButtonItem>> rootItems;

    void AddItem(const Ref<UiButtonItem>& item) { entries.push_back(item); }
    void ClearItems() { entries.clear(); }
    /// Moves an object into the content; it stays where it is seen.
    void Attach(GameObject& object) const;

    /// To be called after the content has changed: the list begins at its top, with the next step.
    void Refresh();
    void ParkContent() const;
    void RebuildRange();

    void UpdateAnimated(float deltaTime);
    void UpdateKeys();
    void KeyScrollRepeat();
    void KeyScrollPress();
    void ApplyScrollPosition() const;
    /// Always true.
    bool OnEvent(const UiItemEventRecord& event);
    /// Scrolls to where a point of the screen lies on the bar.
    void ScrollBy(Vector2 screenPoint, float seconds) const { scrollView->ScrollBy(screenPoint, seconds); }

    void Awake() override;
    static void Describe(Description& d);

private:
    void ShowIndicators(bool scrolls);
    void KeyScroll(float steps);
    void ReleaseKeyScroll();
    void BeginDrag(const Ref<UiButtonItem>& item, const PointerEvent& pointer);
    void Drag(const Ref<UiButtonItem>& item, const PointerEvent& pointer);
    void FollowPointers();

    std::vector<Ref<UiButtonItem>> entries;
    Ref<LayoutElementProxy> layoutProxy;
    Ref<ViewComponent> barView;
    Tween fade;  // of the bar and the first indicator
    Vector2 pressPosition;
    int pressId = 0;        // of that pointer
    int pressAreaRest = 0;  // frames until the press area counts as released
};

}  // namespace mirelane
