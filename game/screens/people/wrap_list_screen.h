#pragma once

#include <string>
#include <vector>

#include "game/screens/common/exit_prompt.h"
#include "game/screens/common/menu_screen.h"
#include "game/screens/people/wrap_list_entry.h"
#include "game/ui/items/slide_panel.h"
#include "game/ui/items/ui_gesture_button.h"

namespace mirelane {

/// The people of the lane: a row of cards that goes round. That in the middle opens a window of its own.
class WrapListScreen final : public MenuScreen {
public:
    enum class Stage { Open, Opening, Interactive, WindowOpen, Closing, Finish, Finished };
    /// Seconds in which the background moves on by one of its repeats.
    static constexpr float BackgroundScrollDuration = 200;

    /// It stays until the back button is let go.
    WrapListScreen() { exitPrompt.impatient = false; }

    /// A deferred one, which is given the cards.
    Ref<UiMenuItemGroup> menuGroup;
    /// The back button, and what is shown while that is down.
    Ref<SlidePanel> slidePanel;
    Ref<GameObject> editObject;
    Ref<RectTransform> background;
    Ref<UiItemAddon> fadeView;
    /// The index of each is the step that it makes.
    std::vector<Ref<UiThemedButton>> arrows;
    /// These go on stepping while a pointer rests on them. That with index 0 takes the current card instead.
    std::vector<Ref<UiGestureButton>> holdArrows;
    /// Names in the WindowRegistry, by the cards' indexes.
    std::vector<std::string> windowRecords;
    float holdInterval = 0.5f, moveDuration = 1.4f;  // seconds
    float entryGap = 20, entryWidth = 600;
    /// Cards that are as far from the middle as this are switched off.
    int visibleRange = 4;

    std::vector<Ref<WrapListEntry>> entries;
    int currentIndex = -1;

    /// Lays the row out around a card. `animate` shows that card anew.
    void MoveTo(int index, bool animate);
    int WrapIndex(int index) const { return mirelane::WrapIndex(index, Count()); }
    /// From one index to another; round the ends if they lie far apart.
    int ShortestStep(int target, int from) const;
    void EntryPress(UiThemedButton& item, UiEventKind code);

    /// Opens the window of the current card.
    void Confirm();
    /// Has the figure of the current card come back from its window.
    void ReplayHighlight();
    void OnWindowClosed(GameObject&);
    void ResumeList() { GoTo(Stage::Interactive); }

    /// Gives the item the page's focus.
    void SelectItem(const UiButtonItem& item, bool setCurrent);
    static void SelectMenuItem(const Ref<UiMenuItem>& item);
    void ClearFocus() { UiPageManager::SetPageFocus(itemGroup, nullptr); }
    // These fade `fadeView`.
    void FadeIn() { Fade(1); }
    void FadeOut() { Fade(0); }

    /// Shares the row's rectangle out among the cards.
    void MeasureLayout();
    /// After that: where a card's share begins, as parts of the row's size.
    Vector2 GetCellPosition(int index) const;

    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Start() override;
    static void Describe(Description& d);

private:
    int Count() const { return static_cast<int>(entries.size()); }
    /// Null when no card has that index.
    Ref<WrapListEntry> EntryAt(int index) const;
    void BindEntries(const Ref<GameObject>& handler);
    void Fade(float alpha);

    void OpenStep();
    void HoldToScroll(float deltaTime);
    void StepByKeys();
    void HandOver();

    /// The current card hides, and the one so many places on comes to the middle.
    void StepBy(int step);
    void SlideTo(WrapListEntry& entry, int place);
    Vector2 Slot(int place) const { return {static_cast<float>(place) * (entryWidth + entryGap), 0}; }
    void MiddlePress(const UiGestureButton& arrow, UiEventKind code);
    void PanelPress(UiEventKind code);

    ExitPrompt exitPrompt;
    Ref<UiPage> window;
    float holdTimer = 0;
    int keyRepeatPhase = 0;  // a held key moves with every second repeat

    Margins layoutPadding;
    Vector2 cellSize, rowSize;
};

class WrapListScreenInput final : public ControllerGroup<WrapListScreen> {};

}  // namespace mirelane
