#pragma once

#include <vector>

#include "game/screens/common/exit_prompt.h"
#include "game/screens/common/text_by_key.h"
#include "game/screens/lore/entry_rows.h"
#include "game/ui/items/slide_panel.h"

namespace mirelane {

/// The window of one chapter of the lore, which fades in over the dials: a list of its entries, five at a
/// time, that gives way to the card of the one that is opened.
class PagedPanelB final : public MenuScreen {
public:
    enum class Stage { Opening, Opened, List, Detail, Closing = 5, Finish, Finished };

    /// The group of the catalogue. Whoever opens the window sets it before it starts.
    int pageIndex = 0;

    // Set by the prefab.
    EntryRows list;
    /// The back button, and what is shown while that is down.
    Ref<SlidePanel> slidePanel;
    Ref<GameObject> noticeObject;
    /// The ground behind the rows.
    Ref<GameObject> listArea;
    std::vector<Ref<UiButtonItem>> buttonRoots;
    /// The chapter's emblem, one for each group, and its name.
    Ref<Image> titleImage;
    std::vector<Ref<Sprite>> titleSprites;
    Ref<TextByKey> titleText;

    /// Gives the keys to a row, and previews the entry at `selectedIndex`.
    void SelectEntry(const UiThemedButton& item);
    void OpenEntry();
    void ShowList();
    /// The selection follows a list that was scrolled away from it.
    void SyncSelectionToScroll();
    /// The dials take over again.
    void Close();

    void FadeIn(float seconds) { Fade(1, seconds); }
    void FadeOut(float seconds) { Fade(0, seconds); }
    void SetAlpha(float alpha) { view->SetAlphaFactor(alpha); }

    /// For rows that are handled as a plain menu's.
    void OnItemPress(UiThemedButton& item, UiEventKind code);

    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    void OpenStep();
    /// Makes two rows in each frame.
    void BuildEntries();
    void ComputeCellSize();
    void Reveal();

    void UpdateList();
    void ShowLabels(int first, int count) const;
    void FollowSelection() const;
    float Scrolled() const { return list.listPanel->scrollView->Position().y; }

    void PanelPress(UiEventKind code);
    void EntryPress(UiThemedButton& item, const UiItemEventRecord& event);
    void MakeCurrent(const UiThemedButton& item) const;

    void Fade(float to, float seconds);
    void FadeList(float from, float to) const;

    Ref<UiMenuItemGroup> menuGroup;
    Ref<ViewComponent> view;
    ExitPrompt exitPrompt;
    Tween fade;

    int filledRows = 0;
    bool rowsReady = false;
    Vector2 padding, cell;  // the padding of both sides together

    bool scrollRequest = false;  // the selection has moved, and may be out of sight
    bool dragging = false;
    bool dragEnded = false;   // the ground has been dragged at some time
    bool pressArmed = false;  // a pointer is down on a row, and hasn't dragged it
};

class PagedPanelBInput final : public ControllerGroup<PagedPanelB> {};

}  // namespace mirelane
