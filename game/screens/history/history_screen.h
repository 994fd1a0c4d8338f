#pragma once

#include "game/screens/history/history_row_view.h"
#include "game/ui/controller_group.h"
#include "game/ui/items/ui_scroll_view.h"
#include "game/ui/screen_base.h"
#include "game/ui/window_manager.h"

namespace mirelane {

/// The lines so far, the newest one at the bottom. The player hears their voices again, or goes back to one.
class HistoryScreen final : public ScreenBase, public IMenuItemHandler {
public:
    // Set by the prefab.

    /// Two more than there are rows between `top` and `bottom`: each shows the next line that comes into
    /// sight.
    std::vector<Ref<HistoryRowView>> rowViews;
    float top = 400, bottom = -370;  // of the room for the rows' middles
    float rowPitch = 300;            // from one to the next

    Ref<UiScrollView> scrollView;
    Ref<UiButtonItem> panel;     // a click beside everything else closes the window
    std::string confirmTextKey;  // the question before the player goes back

    int SelectedEntry() const { return selected; }

    void Awake() override;
    void Start() override;
    void Step(float deltaTime) override;
    bool OnItemEvent(const UiItemEventRecord& event) override;
    static void Describe(Description& d);

private:
    enum class Wish { None, Jump, Leave };

    Task<> Run();

    bool IsBrowsing() const;
    void ReadButtons(float deltaTime);
    void Ask(Wish newWish);
    void PlayVoices() const;
    void MoveTo(int entry);
    void Scroll(float distance);

    float RowY(int entry) const;
    void KeepSelectionInSight();
    HistoryRowView& ViewOf(int entry) const;
    void ShowRows();

    int entryCount = 0;
    int selected = 0;
    float oldestY = 0;       // of the first line, before anything is scrolled
    bool following = false;  // the list is on its way to the selected line
    float heldFor = 0;       // seconds that up or down is held
    Wish wish = Wish::None;
    Task<> run;
};

/// The history's window. The scene under it stands still, and only its music goes on.
class UiHandlerWindow final : public ControllerGroup<HistoryScreen, UiWindow> {
public:
    void Initialise() override;
    void Release() override;
};

}  // namespace mirelane
