#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/tasks/task.h"
#include "game/animation/tween_presets.h"
#include "game/core/scene/scene_launcher.h"
#include "game/input/ui_item_event_relay.h"
#include "game/screens/common/menu_screen.h"
#include "game/ui/items/ui_gesture_button.h"
#include "game/ui/items/ui_themed_button.h"
#include "game/ui/windows/window_manager.h"

namespace mirelane {

/// The panel that slides in over the story, which rests meanwhile. It goes again when the pointer leaves it
/// or clicks beside it, by a swipe to the right, or by the button that cancels.
class SideMenuScreen final : public MenuScreen, public ISceneWindowHook {
public:
    enum class Stage { Begin, Show, Input, OptionsWindow, Confirm, Return, Hide, Closed, Finished };

    // Set by the prefab.

    Ref<UiGestureButton> panel;
    /// The entries from the top. The first leads to the options, the third back to the story.
    std::vector<Ref<UiThemedButton>> Entries;
    float HiddenOffsetX = 0;
    float SlideDuration = 1.0f / 6;
    /// A swipe that closes it is longer than the first, and ends right of and above the second.
    float SwipeMinLength = 120;
    Vector2 SwipeMinPoint;
    std::string returnWindow = "start-menu";

    /// It opens straight into the options, which go on with these.
    void SetPendingSettings(std::shared_ptr<ParameterStore> settings) {
        PendingSettings = std::move(settings);
    }
    void TakeArgument(std::shared_ptr<ParameterStore> settings) override {
        SetPendingSettings(std::move(settings));
    }

    // For its entries.

    void OpenOptionsWindow();
    void OpenConfirmWindow();
    void Close();
    void SetScreenFlag();
    void ClearScreenFlag();

    void Tick(float deltaTime) override;
    bool OnItemEvent(const UiItemEventRecord& event) override;
    void OnPress(const UiItemEventRecord& event) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    void Begin();
    void StepShow();
    void StepInput();
    void StepOptionsWindow();
    void StepReturn();
    void StepHide();
    void StepClosed();
    void Slide(bool in, float seconds);

    void PressEntry(UiThemedButton& entry, UiEventKind code);
    void PressPanel(UiEventKind code);
    void CheckSwipe(const UiItemEventRelayA& swipe);
    void CheckTap(const UiItemEventRelayC& tap);
    void FocusEntry(const UiThemedButton& entry, bool remember);

    void OnOptionsWindowBuilt(GameObject& window);
    void OnOptionsWindowClosed(GameObject& window);
    void OnConfirmClosed(GameObject& window);
    Task<> SaveAndReturn();

    int CurrentEntryId = -1;
    Ref<ViewComponent> ScreenView;
    Ref<TweenPresets> PanelTweens;
    Ref<UiPage> OptionsWindowPage;
    std::shared_ptr<ParameterStore> PendingSettings;
};

/// Its screen hears of swipes beside the items, too.
class SideMenuGroup final : public ControllerGroup<SideMenuScreen, UiWindow> {
public:
    bool HandleEvent(const UiItemEventRecord& event) override;
};

}  // namespace mirelane
