#pragma once

#include <array>
#include <string>
#include <vector>

#include "game/screens/common/menu_screen.h"
#include "game/screens/days/schedule_clock.h"
#include "game/screens/days/schedule_idle_animator.h"
#include "game/screens/days/schedule_slot_view.h"
#include "game/ui/items/slide_panel.h"

namespace mirelane {

/// The hub: the village at this hour, with a pin and a card for everybody who is about. A card leads into its
/// scene, the back button to the start menu, the shortcut to the album. It needs a ScheduleEvaluator beside
/// it.
class ScheduleScreen final : public MenuScreen {
public:
    enum class Stage {
        Setup,
        Show,
        Interactive,
        Leave,
        BackdropHide,  // after the bell, or an album that could not be opened
        WaitWindow,    // for the start menu, or the album
        BackdropShow,
        Launch,
        Finished,
    };

    Ref<ScheduleClock> clock;
    /// Stands above the card that has the keys.
    Ref<ViewComponent> cursorMarker;
    /// The door to the album, and the key that presses it.
    Ref<UiThemedButton> shortcut;
    std::string shortcutKey;
    /// The back button.
    Ref<SlidePanel> slidePanel;
    /// The cards by the slots, and where the pin of each stands.
    std::vector<Ref<ScheduleSlotView>> slotViews;
    std::vector<Vector2> popupPositions;
    /// The pins by the groups' ids.
    std::vector<Ref<SchedulePopup>> popups;
    /// For each place in the row the x of a card that is shown, and of one that is hidden.
    std::vector<Vector2> viewPositions;
    Ref<ScheduleIdleAnimator> character;
    /// The bell that calls the mist, and the cat's button. Of each pair the second one is used.
    std::array<Ref<UiButtonItem>, 2> switchParts, characterParts;

    /// The row, from the left.
    std::vector<Ref<ScheduleSlotView>> shownViews;
    /// The card with the keys, and in the end the chosen one; -1 for none.
    int selectedIndex = -1;

    /// On to the album. The first one does that for 0 only.
    void OnHookResult(int result);
    void OnHookClosed();
    /// The player turns to a card.
    void OnSlotViewPoint(ScheduleSlotView& card, UiEventKind code);

    /// Only the interactive step hears of presses.
    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    void StepSetup();
    void DealCards();
    void LinkCards();
    void OrderPopups();
    void StepShow();
    void StepInteractive();
    void StepBackdropHide();
    void StepBackdropShow();
    void StepLaunch();
    void StepWaitWindow();
    void Finish();

    void OnCardPress(ScheduleSlotView& card, UiEventKind code);
    void OnPopupPress(const SchedulePopup& popup, UiEventKind code);
    void OnConfirm(const UiItemEventRecord& event);
    void MoveCursorTo(const ScheduleSlotView& card);
    /// Null leaves without a choice.
    void Leave(const ScheduleSlotView* chosen);
    bool IsSliding() const;

    Ref<ScheduleEvaluator> evaluator;
    Ref<UiButtonItem> switchPart, characterPart;
    bool alternativeExit = false;
    Ref<UiPage> pendingPage;
};

class ScheduleScreenItems final : public ControllerGroup<ScheduleScreen> {};

}  // namespace mirelane
