#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "game/screens/lore/paged_panel_base.h"
#include "game/screens/lore/tide_dial.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

/// The lore: two tide dials with five chapters each. A needle swings to the one that the player turns to, and
/// confirming opens its window. What was read is saved when the screen is left.
class PointerScreenController final : public MenuScreen {
public:
    /// The chapter's window leads back to `Opening`. `ContentLeaving` shows the panel of `chosenPage` in
    /// place of a window.
    enum class Stage {
        Open,
        Opening,
        Interactive,
        Chapter,
        ContentLeaving,
        ContentComing,
        Closing,
        Finish,
        Finished
    };
    static constexpr int neutralPage = 0, firstPageOfDial1 = 6;
    static constexpr int cueSource = 1;
    /// Beside the sound of the press itself.
    static constexpr std::string_view confirmCue = "page";

    // Set by the prefab.

    /// The chapters' buttons by their pages, which are their indexes too. The neutral one stands for none.
    std::vector<Ref<UiThemedButton>> pageButtons;
    Ref<UiMenuItemGroup> pageGroup;
    /// The chapter's button that was selected last.
    Ref<UiThemedButton> currentButton;
    std::array<TideDial, 2> dials;
    /// Either changes to the other dial.
    std::array<Ref<UiThemedButton>, 2> dialButtons;
    /// A needle goes on turning while the pointer rests on one. By index: back and forward on the first dial,
    /// then on the second.
    std::vector<Ref<UiButtonItem>> arrowButtons;
    /// The back button, and what is shown while that is down.
    Ref<SlidePanel> slidePanel;
    Ref<GameObject> helpObject;
    /// The first record is the window of a chapter.
    std::vector<WindowRecord> windowRecords;
    /// The panels by their pages; not every page has one.
    std::vector<Ref<PagedPanelBase>> contentScreens;
    Ref<UiMenuItemGroup> contentGroup;

    /// The page that was confirmed, and the one before.
    int chosenPage = -1, previousChosenPage = 0;
    /// The page that a needle was sent to last, and the one before.
    int targetPage = 1, previousTargetPage = 1;
    int activeDial = 0;
    Ref<PagedPanelBase> currentContent;

    /// Selects it for codes that turn to it, and confirms it for those that take it.
    void SelectPageButton(UiThemedButton& button, UiEventKind code);
    /// Its dial becomes the active one. Of several pages that wait for the needles only the last one counts.
    void SetTargetPage(int page);
    /// Opens its chapter, unless a needle has yet to set out or has only just done so. The neutral one leaves
    /// the panel that is shown.
    void ConfirmPage(const UiThemedButton& button);
    void SwitchDial(UiThemedButton& button, UiEventKind code);
    void HandlePanelCode(UiEventKind code);
    void Close(bool fadeInAfterClose);

    // As a row of tabs has them.
    bool IsEditMode() const { return exitPrompt.IsArmed(); }
    int CurrentIndex() const { return chosenPage; }
    Ref<UiThemedButton> GetEntry(int page) const;
    void SetEntryTexts(const EntryLinks& links) const;
    /// True switches the keys of the pages on. With `lastOnly` that is about South alone.
    void SetPageButtonsLocked(bool locked, bool lastOnly) const;

    /// Presses count only in the interactive step.
    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    /// Left and right lead round its dial, up and down to the other one.
    void LinkPage(const UiThemedButton& button) const;
    void SelectPage(int page) { SelectPageButton(*At(pageButtons, page), UiEventKind::Select); }
    /// It is lit, and the needle of its dial is sent there.
    void TurnTo(UiThemedButton& button);
    TideDial& ActiveDial() { return At(dials, activeDial); }

    void OpenStep();
    void InteractiveStep();
    void HandOverChapter();
    void SwapContent();
    void ResumeWithContent();

    void MoveNeedles();
    void BobMarker();
    void FollowHeldArrow();
    void FlashLock();

    ExitPrompt exitPrompt;
    Ref<ViewComponent> startView;
    Ref<UiPage> openedPage;
    /// The player has turned to it and clicked at once: it opens as soon as the needle is on its way.
    Ref<UiThemedButton> clickedPage;

    bool targetChanged = false;  // and no needle has set out for it yet
    float moveLockout = 0;       // seconds until the next one may
    float lockFlashTimer = 0;    // seconds until all keys work again
    int bobbedDial = -1;
    Tween bobTween;
};

class PointerScreenControllerInput final : public ControllerGroup<PointerScreenController> {};

}  // namespace mirelane
