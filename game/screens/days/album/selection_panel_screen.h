#pragma once

#include <string_view>
#include <vector>

#include "engine/motion/tween.h"
#include "game/animation/looks/view_component.h"
#include "game/screens/days/album/cursor_list_page.h"
#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

/// A scene that has been seen, and its position in the ScheduleNameTable.
struct SelectionEntry {
    std::string_view name;
    int position;
};

/// A page of the album with a button for each of its scenes. Those that haven't been seen are covered.
class SelectionPanelScreen final : public CursorListPage {
public:
    enum class Stage { Asleep, Appearing, Idle, Ending, Ended };

    /// The index of each is its scene's position. The arrows lead from one to the next as they stand.
    std::vector<Ref<UiThemedButton>> items;
    /// The cursor, which lies beside the buttons.
    Ref<ViewComponent> cursor;
    /// Seen only with the album's first page.
    Ref<ViewComponent> firstPageMark;

    /// The index of the button that the cursor went to last.
    int selectedIndex = -1;
    std::vector<SelectionEntry> available;

    void OnItemCode(UiThemedButton& button, UiEventKind code);
    void SelectByIndex(int index);
    void ShowCursor();
    void HideCursor();
    /// The buttons slide in, one after the other; the page takes no input meanwhile.
    void AppearList();
    /// The same slides, and nobody waits for them. Answers the one that ends last.
    Tween ReplayList();
    bool IsListAnimating() const { return lastSlide.IsPlaying(); }
    /// It takes no input until the slides are over; or none any more.
    void StartStep1() { GoTo(Stage::Appearing); }
    void StartStep4() { GoTo(Stage::Ended); }
    void EndListWait();
    void RebuildAvailable();
    void RefreshMarkers();

    void RestoreSelection(int index) override { SelectByIndex(index); }
    void OnEntryRaised() override { HideCursor(); }
    bool IsBusy() const override { return IsListAnimating(); }
    void OnActivate() override;
    void StartFadeIn(float seconds) override;
    void StartFadeOut(float seconds) override;

    /// Only the idle step hears of presses.
    bool OnItemEvent(const UiItemEventRecord& event) override;
    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    bool IsAvailable(int position) const;
    void LinkItems();
    Tween Fade(const Ref<ViewComponent>& part, float from, float to, float seconds, Ease ease);

    bool cursorShown = false;
    Tween cursorPulse, lastSlide;
};

}  // namespace mirelane
