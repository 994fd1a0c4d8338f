#pragma once

#include <array>
#include <vector>

#include "engine/motion/sequence.h"
#include "game/actors/views/interface_views.h"
#include "game/screens/shadows/i_menu_scene.h"
#include "game/screens/shadows/menu_scene_view.h"
#include "game/screens/shadows/time_of_day_flicker.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

class UiScreenI;

/// The shadow theatre. Each of its items, the `entries`, has a window with another such screen. The first
/// one shows the title and opens the frame; each further one is laid over the one that opened it, its parent,
/// fades its view in, and sends the parent away. The last one closes the frame again.
class MenuSceneScreen final : public OptionList, public IMenuScene {
public:
    enum class Stage {
        Begin,
        Intro,
        FadeIn,  // where a child begins
        TakeOver,
        Interactive,
        ViewLeaving,  // these two only for an item that has no window
        ViewComing,
        HandOver,
        Closing,
        Finish,
        Finished,
    };
    /// A part of the frame: as it looks shut, and open.
    using FrameParts = std::array<Ref<UiItemAddon>, 2>;

    // Set by the prefab.

    /// The first has the view of all that is seen only while the frame is open.
    std::vector<Ref<GameObject>> overlayObjects;
    Ref<UiItemAddon> previewHolder;
    /// Ten, of which the first item has the second.
    std::vector<Ref<Sprite>> previewSprites;
    /// The back button, and what shows that it is down.
    Ref<SlidePanel> sidePanel;
    Ref<GameObject> exitPromptObject;
    /// The lamp.
    Ref<TimeOfDayFlicker> cursorTween;
    /// By index. A view may be null where a window shows it.
    std::vector<Ref<MenuSceneView>> views;
    std::vector<WindowRecord> windows;
    Ref<UiItemSubclassC> currentItem;
    Ref<MenuSceneView> currentView;
    float viewEnterTime = 0.25f;
    Ref<UiItemAddon> title;
    /// Takes the presses that cut the intro short.
    Ref<GameObject> introOverlay;
    /// What a child leaves to its parent until it takes over.
    Ref<GameObject> frameRoot;
    /// A is the whole at rest. The others move, B up and down, C and D sideways, before `frameGraphic`.
    FrameParts framePartsA, framePartsB, framePartsC, framePartsD;
    Ref<Graphic> frameGraphic;
    /// Collapsed, and full.
    std::array<Vector3, 2> scaleB{{{1, 0, 1}, {1, 1, 1}}}, scaleCD{{{0, 1, 1}, {1, 1, 1}}};
    float transitionTimeScale = 1;

    bool skipRequested = false;
    /// The intro or a fade runs; the frame moves.
    bool animating = false, transitionBusy = false;
    /// No press counts any more.
    bool windowOpening = false;
    Ref<UiPage> openedWindow;
    Ref<UiScreenI> parentGroup;

    /// Before it starts. Nothing happens without a parent.
    void SetParent(const Ref<Object>& value, const Ref<UiScreenI>& parent);
    void SetCarriedValue(const Ref<Object>& value) override;
    Ref<Object> GetCarriedValue() const override { return carriedValue; }

    Ref<UiItemSubclassC> GetItem(int place) const { return GetEntry(place); }
    int NextEnabledItem(int from, int direction) const { return NextEnabledEntry(from, direction); }
    void SetItemsHeld(bool held) { SetEntriesLocked(held); }
    void ApplyItemLayouts(const EntryLinks& links) { SetEntryTexts(links); }
    void SetItemsEnabled(bool on);

    /// Chooses the item before that of the view for 0, and the one after it for 1.
    void MoveCursor(int direction);
    void MovePrevious() { GetItem(NextEnabledItem(currentIndex, -1))->NavigateTo(); }
    void MoveNext() { GetItem(NextEnabledItem(currentIndex, 1))->NavigateTo(); }
    void ChooseItem(UiItemSubclassC& item);
    void ShowPreview(int index);
    /// Going down on something skips the intro.
    void OnCode(UiEventKind code) { skipRequested |= code == UiEventKind::PointerDown; }

    void BeginClose(bool fadeInAfterClose);
    /// It goes as soon as nothing moves any more.
    void EnterCloseWait();

    // In menu_scene_transitions.cpp. The screen's steps wait for all but the overlay's.
    void FadeSelfIn(float seconds) { Animate(selfView, 0, 1, seconds); }
    void FadeSelfOut(float seconds) { Animate(selfView, 1, 0, seconds); }
    void FadeViewIn(float seconds) { Animate(currentView->view, 0, 1, seconds); }
    void FadeViewOut(float seconds) { Animate(currentView->view, 1, 0, seconds); }
    Tween FadeOverlayIn(float seconds);
    Tween FadeOverlayOut(float seconds);

    void Tick(float deltaTime) override;
    void OnPress(const UiItemEventRecord& event) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    enum Look { Shut, Open };
    enum Extent { Collapsed, Full };

    void StartAsChild();
    void BeginStep();
    void IntroStep();
    void TakeOver();
    void OpenMenu();
    void SwapViews();
    void Finish();

    void HandleItemCode(UiItemSubclassC& item, UiEventKind code);
    void HandleSidePanelCode(UiEventKind code);

    void OpenItemWindow();
    void HandOverStep();
    void DoWithoutWindow();

    // In menu_scene_transitions.cpp.
    Tween Animate(const Ref<ViewComponent>& view, float from, float to, float seconds);
    void PlayIntro();
    void CheckSkip();
    void PlayFrameOpen();
    void PlayFrameOpenSecond();
    void FinishFrameOpen();
    void PlayFrameClose();
    void PlayFrameCloseSecond();
    void FinishFrameClose();
    void MoveFrame(Look look, Extent to, void (MenuSceneScreen::*then)());
    void HideMovingParts();

    Ref<ViewComponent> currentItemView, selfView, overlayView;
    /// The start menu's group.
    Ref<Object> carriedValue;
    /// The index of `currentView`, while `currentIndex` is on its way to another.
    int shownIndex = -1;
    Tween intro;
};

class UiScreenI final : public ControllerGroup<MenuSceneScreen> {};

}  // namespace mirelane
