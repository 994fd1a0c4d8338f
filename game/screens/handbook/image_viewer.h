#pragma once

#include <optional>
#include <vector>

#include "game/animation/value_animation.h"
#include "game/input/pinch_tracker.h"
#include "game/input/ui_item_event_relay.h"
#include "game/screens/common/menu_screen.h"
#include "game/ui/items/ui_themed_button.h"
#include "game/ui/windows/window_manager.h"

namespace mirelane {

/// A row of pages as large as the window, of which one is seen. It can be enlarged, and then pushed about.
class ImageViewer final : public MenuScreen {
public:
    /// What a button does is its index. The first two also stand in these places of the lists.
    enum Button { Previous, Next, Close };

    // Set by the prefab.

    std::vector<Ref<GameObject>> pageObjects, extraObjects;
    Ref<GameObject> stripObject;  // holds the pages, side by side
    Ref<GameObject> otherObject;  // is switched off
    /// An indicator grows dark with its button. With the store's client the second set takes the first's
    /// place.
    Ref<GameObject> defaultControls, steamControls;
    std::vector<Ref<UiThemedButton>> buttons, steamButtons;
    std::vector<Ref<UiButtonItem>> indicators, steamIndicators;
    float swipeDistance = 100, maxScale = 3;

    int pageIndex = 0;
    float scale = 1;
    Vector2 pan;

    void ShowPage(int index);
    /// The page keeps the size that the pinch gave it.
    void EndPinch() { pinching = false; }

    void Tick(float deltaTime) override;
    bool OnItemEvent(const UiItemEventRecord& event) override;
    void OnPress(const UiItemEventRecord& event) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    enum class Stage { FadeIn, Opening, View, Slide, Closing, Final, Finished };

    void PressButton(int what);
    void Swipe(const UiItemEventRelayA& swipe);
    void Pinch(const PinchTracker& pinch);
    void Drag(const UiItemEventRecord& event);

    void UpdateView();
    /// Answers the scale by which the page's edges go in this frame.
    float UpdateZoom();
    void UpdateSlide();
    void SetAvailable(Button button, bool on);
    Transform& Page() const { return At(pageObjects, pageIndex)->GetTransform(); }
    bool IsLastPage() const { return pageIndex >= std::ssize(pageObjects) - 1; }

    Rect pageRect;
    std::optional<ValueAnimation> slideAnimation;
    bool pinching = false, dragging = false;
    float pinchRatio = 0;
    std::optional<float> pendingScale;  // shown during a pinch
    Vector2 dragStart, dragCurrent;
};

/// Its viewer hears of all that pointers do beside the buttons.
class ImageViewerInput final : public ControllerGroup<ImageViewer, UiWindow> {
public:
    bool HandleEvent(const UiItemEventRecord& event) override;
};

}  // namespace mirelane
