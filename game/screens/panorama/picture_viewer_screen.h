#pragma once

#include <array>
#include <vector>

#include "game/actors/views/interface_views.h"
#include "game/screens/panorama/pan_zoom_view.h"
#include "game/screens/panorama/picture_screen.h"

namespace mirelane {

/// One large picture to wander about in. It grows out of a thumbnail of the gallery below, and shrinks back
/// into it. A bar along its lower edge opens two panels.
class PictureViewerScreen final : public PictureScreen {
public:
    enum class Stage { Open, WaitOpened, Browse, PanelOpen, WaitClosed, Finish, Finished };

    // Set by the prefab.

    Ref<PanZoomView> panZoom;
    /// The mask around the picture.
    Ref<Image> frame;
    Ref<RectTransform> hintBar;
    /// The back button.
    Ref<SlidePanel> exitPanel;
    Ref<Transform> pulseTarget;
    /// The first pops up, the second slides in by the width of `slideReference`, the third only fades.
    Ref<UiItemAddon> firstPanel, secondPanel, thirdPanel;
    Ref<Image> slideReference;
    Ref<UiThemedButton> firstPanelButton, secondPanelButton;
    /// Those two, and any that stand for a detail by their index.
    std::vector<Ref<UiThemedButton>> items;

    float zoomRate = 0.0001f, minZoom = 0.3f, maxZoom = 3;
    /// Keys and stick push the picture.
    float moveInputFactor = 3, zoomInputFactor = 1;
    Vector2 defaultScale{1, 1};
    // In seconds.
    float frameGrowDuration = 2, introDelay = 0.75f, introDuration = 1, outroDuration = 1;

    /// Whether the bar is there, as the last toggle left it.
    bool barShown = true;
    /// False from the opening of a panel until it has gone; the back button isn't heard meanwhile.
    bool inputReady = true;

    /// Before it starts: which detail, and the thumbnail that shows it.
    void Setup(int index, Vector2 framePosition, Vector2 frameSize, const Ref<Sprite>& sprite);
    /// Leaves the viewer, also while it is still opening. Does nothing when it is on its way out already.
    void Exit();
    void Close() { Exit(); }
    /// 0 leaves, 1 toggles the bar.
    void OnButton(int number);
    /// Menu input is off afterwards.
    void ReturnToBrowse();
    void FadeIn(float seconds) { FadeSelf(0, 1, seconds); }
    void FadeOut(float seconds) { FadeSelf(1, 0, seconds); }

    void ShowBar() { SlideBar(barPositions[0]); }
    void HideBar() { SlideBar(barPositions[1]); }
    void ToggleBar();

    void OpenFirstPanel();
    void CloseFirstPanel();
    void OpenSecondPanel();
    void CloseSecondPanel();
    void FadeThirdPanelIn();
    void FadeThirdPanelOut();

    // For items that stand for details.

    int WrapIndex(int index) const { return mirelane::WrapIndex(index, static_cast<int>(entries.size())); }
    void OnItemPress(UiThemedButton& item, UiEventKind code);
    /// Goes on by the item's index, when that is taken.
    void StepIndex(UiThemedButton& item, UiEventKind code);
    void SetFocus(const UiButtonItem& item, bool takeIndex);
    void ClearFocus() { UiPageManager::SetPageFocus(itemGroup, nullptr); }
    static bool SelectItem(const Ref<UiMenuItem>& item) { return item && item->Select(true); }

    /// Up wins over down and left over right; a diagonal is longer than 1.
    static Vector2 GetKeyDirection();

    void HandlePress(const Ref<GameObject>& pressed, UiEventKind code);
    void OnPress(const UiItemEventRecord& event) override { HandlePress(event.sender, event.kind); }
    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    void OnDisable() override;
    static void Describe(Description& d);

private:
    // Coming and going.
    void Open();
    void WaitOpened();
    void Finish();
    void PlayIntro();
    void PlayOutro();
    void InitBarPositions();
    void SlideBar(Vector2 to);

    // Finding one's way: picture_viewer_input.cpp.
    void Browse();
    void Navigate();
    void HandleTouches();
    void ReadMoveAndZoomInput();
    void DragWithMouse(bool start);
    void HandleBarInput();

    // Presses and panels: picture_viewer_panels.cpp.
    void OnFirstButtonPress(UiThemedButton& button, UiEventKind code);
    void OnSecondButtonPress(UiThemedButton& button, UiEventKind code);
    void OnPanelButtonPress(UiThemedButton& button, UiEventKind code, void (PictureViewerScreen::*open)());
    void OnFirstPanelPress(UiEventKind code);
    void OnSecondPanelPress(UiEventKind code);
    bool DismissesPanel(UiEventKind code) const;
    void OnContentPress(UiEventKind code);
    void OnExitPanelPress(UiEventKind code);
    void PanelOpen();
    void CloseOpenPanel();
    void ShowPanel(UiItemAddon& panel, const Tween& shape);
    void HidePanel(UiItemAddon& panel, const Tween& shape);
    void FreePanelButtons();

    std::vector<Ref<UiThemedButton>> entries;  // all below it
    Ref<RectTransform> frameRect;
    Vector2 frameStartPosition, frameStartSize;
    bool viewReady = false;               // the zoom in, or out, is over
    std::array<Vector2, 2> barPositions;  // shown, hidden
    float secondPanelStartX = 0;
    Tween panelSequence;

    Vector2 moveInput, zoomInput;  // of this frame
    Vector2 lastPointer;
    bool pinching = false;
    float lastPinch = 1;
};

/// Its viewer also hears of presses, drags and pinches beside the items.
class PictureViewerItems final : public ControllerGroup<PictureViewerScreen> {
public:
    bool HandleEvent(const UiItemEventRecord& event) override {
        using enum UiEventKind;
        const bool isOwn = event.kind == PointerDown || event.kind == Drag || event.kind == Pinch;
        return isOwn && IsCursor(event.sender) ? controller->OnItemEvent(event)
                                               : ControllerGroup::HandleEvent(event);
    }
};

}  // namespace mirelane
