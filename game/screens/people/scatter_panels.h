#pragma once

#include <array>
#include <vector>

#include "game/screens/common/list_page.h"

// The pages of a board.
namespace mirelane {

using ScatterPanel = FadePage;

/// "Look closer": a picture that grows when it is pressed. While it is large, the way back only shrinks it.
class ScatterTogglePanel final : public ScatterPanel {
public:
    std::vector<Ref<UiButtonItem>> buttons;
    Ref<UiButtonItem> toggleButton;
    Ref<RectTransform> viewRect;
    /// Shown while the keys are the button's.
    Ref<GameObject> marker;
    // The places and the scales of the view, by `viewIndex`.
    std::array<Vector2, 2> positions{{{196, -29}, {532, 210}}};
    std::array<float, 2> scales{1, 1.5f};
    float toggleTime = 0.4f, toggleDelay = 0;  // seconds

    /// 1 while it is large.
    int viewIndex = 0;

    /// Enlarges or shrinks the view. Does nothing while that is on its way.
    void Toggle();
    /// Small again, whatever it is doing.
    void ResetView();

    void SetCurrentItem(const Ref<UiMenuItem>& item) override;
    void StartFadeOut(float seconds) override;
    void OnCloseRequest() override { Toggle(); }
    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    Vector3 Scale() const { return Vector3{1, 1, 1} * At(scales, viewIndex); }
    /// Moves the view to where `viewIndex` has it. Answers the tween that ends last.
    Tween MoveView();
    void OnToggled();

    bool toggling = false;
};

/// "About": a list.
class ScatterListPanel final : public ListPage {
public:
    void OnCloseRequest() override { listPanel->Refresh(); }
};

}  // namespace mirelane
