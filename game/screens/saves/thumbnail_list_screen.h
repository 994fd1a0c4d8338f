#pragma once

#include "game/input/input_button.h"
#include "game/platform/saves/save_manager.h"
#include "game/screens/saves/thumbnail_detail_panel.h"
#include "game/screens/saves/thumbnail_slot.h"
#include "game/ui/controller_group.h"
#include "game/ui/screen_base.h"
#include "game/ui/windows/window_manager.h"

namespace mirelane {

/// Where the player saves the story, or goes on from a save: pages of slots, under a row of tabs. What it is
/// for it learns from the save manager when it opens. Without a manager all slots are empty.
class ThumbnailListScreen final : public ScreenBase, public IMenuItemHandler {
public:
    static constexpr int columns = 5, rows = 3, slotsPerPage = columns * rows,
                         pageCount = ThumbnailCache::slotCount / slotsPerPage;

    // Set by the prefab

    Ref<TextLabel> heading;
    Ref<ThumbnailDetailPanel> detailPanel;
    Ref<UiButtonItem> backItem;
    std::vector<Ref<UiButtonItem>> tabs;    // one for each page
    std::vector<Ref<ThumbnailSlot>> slots;  // row by row
    // These lie beside the tabs, or the slots, and are moved to one of them.
    Ref<GameObject> tabCursor, pageMarker;
    Ref<GameObject> slotCursor, latestMarker;  // the latter on the slot that was used last
    std::vector<InputButton> previousPageButtons, nextPageButtons;
    float coverDuration = 0.4f;
    float pageChangeDelay = 0.05f;

    /// A save was loaded, and waits in the save manager. The screen closes, and whoever opened it goes on
    /// from there.
    bool loadDone = false;

    /// Has the screen save, whatever the save manager said.
    void ClearSaveModeFlag() { SetMode(SaveManager::ScreenMode::Save); }
    /// Has the screen load.
    void SetSaveModeFlag() { SetMode(SaveManager::ScreenMode::Load); }

    void Awake() override;
    void Start() override;
    void Step(float deltaTime) override;
    bool OnItemEvent(const UiItemEventRecord& event) override;
    static void Describe(Description& d);

private:
    void SetMode(SaveManager::ScreenMode newMode);
    bool IsToLoad() const { return mode == SaveManager::ScreenMode::Load; }
    std::int32_t FirstSlot() const { return page * slotsPerPage; }

    void LinkItems();
    /// Beyond the upper and the lower edge of the slots lies the tab of the page.
    void LinkTabRow();
    /// Only the links of those that have the cursor are switched on.
    void SetGroupNavigation(bool ofTabs);
    void FocusPress(const Ref<GameObject>& pressed);
    void ActPress(const Ref<GameObject>& pressed);
    /// The cursor goes to the tabs too.
    void SwitchPage(int index);
    void FocusTab(int index);
    void FocusSlot(int position);
    void TurnPages();
    /// Menu input is off as a page comes; whoever knows the way doesn't wait for the pages between.
    void TurnFurther();
    void ShowPage(int index);
    void ShowThumbnails();
    void ShowDetail();
    bool AreSlotsAnimating() const;

    // What the player does. Until it is over no press counts.

    Task<> Open();
    /// If a page is coming already, goes on to this one.
    Task<> ChangePage(int index);
    Task<> ActivateSlot(int position);
    Task<> Save(int position);
    Task<> Load(std::int32_t slot);
    Task<> Close();

    /// The save or the load itself. True when it went well.
    Task<bool> CarryOut(std::int32_t slot);
    /// Opens or closes the covers of all slots.
    Task<> MoveCovers(void (ThumbnailSlot::*move)(float seconds));

    SaveManager::ScreenMode mode = SaveManager::ScreenMode::Save;
    ThumbnailCache cache;
    int page = 0;
    std::optional<int> comingPage;          // while the covers move for it
    int focusedTab = -1, focusedSlot = -1;  // one of them has the cursor
    std::array<ThumbnailCache::EntryPtr, slotsPerPage> shownEntries;
};

/// The group of its window.
class UiScreenF final : public ControllerGroup<ThumbnailListScreen, UiWindow> {
public:
    void UseSaveMode();
    void UseLoadMode();
    static void Describe(Description& d);
};

}  // namespace mirelane
