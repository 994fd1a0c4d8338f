#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/screens/common/menu_screen.h"
#include "game/screens/porch/marker_view.h"

namespace mirelane {

class ParameterStore;

/// The porch before a story: how it is read (0), on from a save (1), from its beginning (2).
class MarkerMenuScreen final : public MenuScreen {
public:
    /// The arrows lead to the first one when the keys are nowhere.
    std::vector<Ref<UiThemedButton>> items;
    /// The markers by the indexes of their items.
    std::vector<Ref<MarkerView>> markers;
    /// The scene that it begins.
    std::string story;
    /// For the sub-window, when that is opened with its option.
    std::shared_ptr<ParameterStore> payload;
    int selected = -1;

    void ChooseEntry0() { Choose(0); }
    void ChooseEntry1() { Choose(1); }
    void ChooseEntry2() { Choose(2); }
    void Close();
    void SelectItem(const UiButtonItem& item, bool recordIndex);
    void HandleItemCode(UiButtonItem& item, UiEventKind code);

    void SlideInAll();
    void SlideOutExcept(int key);
    /// All markers come back at the same time, and can be chosen again.
    void ReturnMarkers(float seconds = 0);
    bool IsAnyMarkerMoving() const;

    void OpenSubWindow(bool option);
    // Closed callbacks: of the sub-window, of the saves, and of the system screen.
    void OnSubWindowClosedC(GameObject& window);
    void OnSubWindowClosedF(GameObject& window);
    static void OnHookDone(GameObject& window);

    /// In place of the start menu, which is back when the story is over. It goes on from a save that was
    /// read, if there is one. The screen must be covered.
    static void OpenStory(const std::string& scene);
    static void ResetHistory();

    void Tick(float deltaTime) override;
    void OnPress(const UiItemEventRecord& event) override;
    static void Describe(Description& d);

private:
    enum class Stage {
        Start,
        Enter,
        Interact,
        AwaitChoice,
        PrepareSubWindow,
        SubWindowOpen,
        SavesOpen,
        AwaitStory,
        AwaitExit,
        OpenNext,
        Done,
    };

    void Choose(int key);
    void Interact();
    void AwaitChoice();
    void PrepareSubWindow();
    void WatchSaves();
    void ReturnFromFailure();
    void LeaveForStory();
    void OpenNext();
    void UpdateMarkers();

    Ref<UiPage> subWindow;
    bool handsPayloadOver = false;
};

class MarkerMenuGroup final : public ControllerGroup<MarkerMenuScreen> {};

}  // namespace mirelane
