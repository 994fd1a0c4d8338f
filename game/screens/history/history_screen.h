#pragma once

#include "engine/tasks/task.h"
#include "game/input/input_button.h"
#include "game/screens/history/i_history_row_view.h"
#include "game/screens/history/ui_handler_window.h"
#include "game/ui/items/ui_scroll_view.h"
#include "game/ui/screen_base.h"

namespace mirelane {

/// A view, and the line that it shows.
struct HistoryRowSlot {
    Ref<IHistoryRowView> view;
    int entry = -1;  // -1 while it is switched off
};

/// The lines so far, the newest one at the bottom. The player hears their voices again, or goes back to one.
class HistoryScreen final : public ScreenBase, public IMenuItemHandler, public IUiWindowHandler {
public:
    /// What an action button does, which its `index` says; also its place in `actionButtons`.
    enum class Action { Jump, Voice };

    // Set by the prefab.

    /// The items of one menu group. Two more than there are rows from `top` to `bottom`: each shows the next
    /// line that comes into sight.
    std::vector<Ref<IHistoryRowView>> rowViews;
    float top = 400, bottom = -370;  // of the room for the rows' middles
    float rowPitch = 300;            // from one to the next

    Ref<UiScrollView> scrollView;
    Ref<UiButtonItem> panel;                       // lies behind everything else, and closes the window
    std::vector<Ref<UiButtonItem>> actionButtons;  // optional; they act on the selected line
    Ref<GameObject> cursor;                        // optional; beside the rows, it lies on the selected one
    std::vector<InputButton> jumpButtons{InputButton::Jump};
    std::string confirmTextKey;  // the question before the player goes back

    int SelectedEntry() const { return selected; }
    /// Null when the window has no button for the action.
    Ref<UiButtonItem> GetActionButton(Action action) const;
    void OnActionButton(const UiButtonItem& button, UiEventKind kind);
    /// Plays the voices of a line that can be seen. The selection stays where it is.
    void ReplayVoiceAt(int entry);
    void SetRowFont(const Ref<Font>& font);
    /// Silences the scene, and hides the screen until it opens.
    void Suspend();

    void Bind(const Ref<UiWindow>& window) override { SetItemGroup(window); }
    bool IsOpen() const override { return busy; }
    Ref<UiButtonItem> GetDragItem() const override { return scrollView->handleItem; }
    void DragTo(Vector2 screenPoint, float seconds) override;
    void Step(float deltaTime) override;
    void Reset() override;

    void Awake() override;
    void Start() override;
    void OnDestroy() override;
    bool OnItemEvent(const UiItemEventRecord& event) override;
    static void Describe(Description& d);

private:
    Task<> Open();
    /// Whoever wants to leave while it still comes isn't kept waiting for the next press.
    Task<> LeaveIfAskedMeanwhile();
    Task<> ConfirmJump();
    Task<> Close(bool jumps);

    void HandleInput(float deltaTime);
    void OnBack();
    void OnRowEvent(const HistoryRowSlot& row, const UiItemEventRecord& event);
    void OnPageKey(const Ref<GameObject>& row, UiBindingPressType press, InputButton button);
    /// Does it through its button, if there is one.
    void Activate(Action action);
    void CarryOut(Action action);
    void Select(int entry);
    void Scroll(float distance);

    float RowY(int entry) const;
    HistoryRowSlot& SlotOf(int entry);
    void OnScrolled(Vector2 position);
    bool RefreshRows();
    void LinkRows();
    void KeepSelectionInSight();
    void MoveCursor();

    std::vector<float> effectVolumes;   // as the scene had them
    std::vector<HistoryRowSlot> slots;  // a ring
    bool hasOpened = false;
    int entryCount = 0;
    int selected = 0;
    float oldestY = 0;        // of the first line, before anything is scrolled
    bool following = false;   // the list is on its way to the selected line
    float heldFor = 0;        // seconds that up or down is held
    float scrollSeconds = 0;  // gets less for who holds the key
};

}  // namespace mirelane
