/*
 * Runs the dial screen as a set of stages: Tick steps the shown panel, then the current stage,
 * then the needles. A press goes through OnPress to SelectPageButton, which either sends a needle
 * to the page or confirms it. Turning only notes a target in SetTargetPage; MoveNeedles lets the
 * needle go once the lockout has run out, and ConfirmPage refuses as long as that is still to
 * come. Confirming switches the menu input off and opens a window, or fades the panel out for the
 * neutral page; Opening or ResumeWithContent switches the input on again.
 */
#include "game/screens/lore/pointer_screen_controller.h"

#include <algorithm>
#include <utility>

#include "engine/interface/event_system.h"
#include "engine/motion/transform_tweens.h"
#include "game/audio/audio_system.h"
#include "game/message/notice/message_window_service.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/common/widgets/ui_item_group_link.h"
#include "game/screens/lore/paged_panel_b.h"
#include "game/ui/menus/menu_column.h"

namespace mirelane {
namespace {

const Registered<PointerScreenController> registeredPointerScreenController;
const Registered<PointerScreenControllerInput> registeredPointerScreenControllerInput;

// In seconds.
constexpr float doorsTime = 0.8f, contentShowTime = 0.25f, savingTime = 1;
constexpr float moveLockoutTime = 0.5f, lockFlashTime = 0.5f, lockFlashOnTime = 0.25f;

}  // namespace

void PointerScreenController::Describe(Description& d) {
    d.Field("pageButtons", &PointerScreenController::pageButtons);
    d.Field("pageGroup", &PointerScreenController::pageGroup);
    d.Field("currentButton", &PointerScreenController::currentButton);
    d.Field("dials", &PointerScreenController::dials);
    d.Field("dialButtons", &PointerScreenController::dialButtons);
    d.Field("arrowButtons", &PointerScreenController::arrowButtons);
    d.Field("slidePanel", &PointerScreenController::slidePanel);
    d.Field("helpObject", &PointerScreenController::helpObject);
    d.Field("windowRecords", &PointerScreenController::windowRecords);
    d.Field("contentScreens", &PointerScreenController::contentScreens);
    d.Field("contentGroup", &PointerScreenController::contentGroup);
}

void PointerScreenController::Awake() {
    MenuScreen::Awake();
    Require(pageButtons, *this, "pageButtons");
    Require(slidePanel, *this, "slidePanel");
    Require(currentButton, *this, "currentButton");
    Require(helpObject, *this, "helpObject");
    startView = RequireComponent<ViewComponent>(*currentButton);
    // Unseen until Start, which has bound and linked the buttons by the time it sets this to 1.
    startView->SetAlphaFactor(0);
    dials[0].Begin(1);
    dials[1].Begin(firstPageOfDial1);
    exitPrompt.impatient = false;
    // The lore has more letters than any other window.
    if (const auto font = AssetBundleManager::GetCurrentFontAsset(); font && AssetBundleManager::IsReady())
        font->DropGlyphs();
}

void PointerScreenController::Start() {
    for (const auto& button : pageButtons) {
        button->BindMenuHandler(gameObject);
        // The neutral button gets no links: Neighbour counts pages from 1 and has no place for 0.
        if (button->index != neutralPage) LinkPage(*button);
    }
    exitPrompt.Bind(helpObject);
    chosenPage = currentButton->index;
    startView->SetAlphaFactor(1);
    currentButton->menuItem->SelectWithNotify();
    pageGroup->ApplyPending();  // now, or it would take the keys from the first page
    UiItemGroupLink::RefreshAllBelow(*this);
}

void PointerScreenController::LinkPage(const UiThemedButton& button) const {
    using enum InputButton;
    for (const auto& [key, direction] : {std::pair(Left, -1), std::pair(Right, 1)})
        Lead(*button.menuItem, key, At(pageButtons, TideDial::Neighbour(button.index, direction))->menuItem);
    // Up and down share one target, since SwitchDial goes to the other dial whichever of its two
    // buttons is pressed.
    for (const InputButton key : {Up, Down}) {
        UiNavLink& link = button.menuItem->Binding(key);
        link.routed = false;
        link.press.target = dialButtons.front()->menuItem;
    }
}

// The steps.

void PointerScreenController::Tick(float deltaTime) {
    if (currentContent) currentContent->Step(deltaTime);
    switch (Current<Stage>()) {
        case Stage::Open: OpenStep(); break;
        case Stage::Opening:
            if (MenuBackdrop::IsTransitioning()) break;
            UiPageManager::SetMenuInputEnabled(true);
            GoTo(Stage::Interactive);
            break;
        case Stage::Interactive: InteractiveStep(); break;
        case Stage::Chapter: HandOverChapter(); break;
        case Stage::ContentLeaving: SwapContent(); break;
        case Stage::ContentComing: ResumeWithContent(); break;
        case Stage::Closing:
            if (MenuBackdrop::IsTransitioning()) break;
            MessageWindowService::ShowTimed(savingTime);
            GoTo(Stage::Finish);
            break;
        case Stage::Finish: EndIn(Stage::Finished); break;
        case Stage::Finished: break;
    }
    // Runs in every stage, so a turn asked for earlier in this frame sets out at once if the
    // lockout is over.
    MoveNeedles();
}

void PointerScreenController::OpenStep() {
    // The first dial has stood at page 1 since Awake, so this lights the button without a swing.
    SelectPage(1);
    MenuBackdrop::Hide(doorsTime);
    slidePanel->Play(true);
    GoTo(Stage::Opening);
}

void PointerScreenController::InteractiveStep() {
    BobMarker();
    if (currentContent) return SetPageButtonsLocked(false, false);  // the keys are the panel's
    // A click that ConfirmPage refused is tried again in each frame, until it is accepted or
    // TurnTo drops it for another page.
    if (clickedPage) SelectPageButton(*clickedPage, UiEventKind::Click);
    FollowHeldArrow();
    if (const int key = PreviousOrNext()) dialButtons[key < 0 ? 0 : 1]->SimulateSubmit();
    FlashLock();
}

void PointerScreenController::HandOverChapter() {
    constexpr int handOverFrame = 20;
    // Back to Opening and not to Interactive, because ConfirmPage has switched the input off and
    // only Opening switches it on here.
    if (!openedPage) return GoTo(Stage::Opening);  // it could not be built, and has nobody to lead back
    if (UiPageManager::IsBusy()) return;
    // Counts 20 frames in which the page manager isn't busy. After that the window must also be
    // built before it is let go.
    if (int& frames = steps[1]; frames < handOverFrame) {
        ++frames;
    } else if (openedPage->hold && openedPage->IsBuilt()) {
        // Has to be set before the hold is lifted, as the window reads it when it starts. Its
        // groups count from 0, so page 1 gives 0 and page 10 gives 9.
        if (const auto chapter = openedPage->GetPageComponent<PagedPanelB>())
            chapter->pageIndex = chosenPage - 1;
        openedPage->hold = false;
    }
}

void PointerScreenController::SwapContent() {
    // Waits for the old panel to fade out before currentContent is replaced.
    if (steps[1] == 0 && currentContent && currentContent->running) return;
    if (Entering()) {
        if (currentContent) currentContent->gameObject->SetActive(false);
        // A page beyond the end of the list has no panel. With none to show, the step returns here
        // and the next frame goes straight on to ContentComing.
        currentContent = chosenPage < std::ssize(contentScreens) ? At(contentScreens, chosenPage) : nullptr;
        if (!currentContent) return;
        currentContent->gameObject->SetActive(true);
        currentContent->StartFadeIn(contentShowTime);
    } else if (!currentContent || !currentContent->IsOpening()) {
        RebuildItemMaps();
        GoTo(Stage::ContentComing);
    }
}

void PointerScreenController::ResumeWithContent() {
    if (currentContent && currentContent->running) return;
    if (Entering()) {
        UiPageManager::SetMenuInputEnabled(true);
        // OnPress ignores whatever this notification sets off, since the stage isn't Interactive
        // yet. The keys move on to a chapter's button just below.
        At(pageButtons, neutralPage)->menuItem->SelectWithNotify();
        pageGroup->ApplyPending();
        // The selection returns to the page confirmed before the neutral one. If that was neutral
        // as well, no needle can point at it, and the active dial's current page is taken.
        SelectPage(previousChosenPage == neutralPage ? ActiveDial().currentPage : previousChosenPage);
        contentGroup->ApplyPending();
        return;
    }
    if (currentContent) currentContent->OnShow();
    GoTo(Stage::Interactive);
}

// The dials.

void PointerScreenController::SetTargetPage(int page) {
    if (page <= neutralPage) return;
    // Drops a turn that is still waiting on either dial. With the needle at 2, a turn to 4 and
    // back to 2 within the lockout leaves targetChanged false, and the needle stays.
    for (TideDial& dial : dials) dial.pendingPage = dial.currentPage;
    activeDial = page < firstPageOfDial1 ? 0 : 1;
    ActiveDial().pendingPage = page;
    targetChanged = page != ActiveDial().currentPage;
    if (targetChanged && page != targetPage) previousTargetPage = std::exchange(targetPage, page);
}

void PointerScreenController::MoveNeedles() {
    constexpr Vector3 punch{0.5f, 0.5f, 0.5f};
    constexpr float punchSeconds = 0.2f, elasticity = 0.1f;
    moveLockout -= frameTime;
    // The lockout is tested first, so that targetChanged is cleared only when the needle really
    // goes. Until then the target waits, and a later one may replace it.
    if (moveLockout < 0 && std::exchange(targetChanged, false)) {
        ActiveDial().currentPage = ActiveDial().pendingPage;
        ActiveDial().Swing();
        Transform& button = *At(pageButtons, targetPage)->transform;
        // The last punch is ended first, so that two never work on the same scale.
        Tweens::KillOn(&button, true);
        Tweens::PunchScale(button, punch, punchSeconds, 1, elasticity).SetEase(Ease::OutQuad);
        moveLockout = moveLockoutTime;
    }
    for (const TideDial& dial : dials) dial.Show(&dial == &ActiveDial());
}

void PointerScreenController::BobMarker() {
    // bobbedDial starts at -1, so the first call always starts a marker. Later ones act only when
    // the dial has changed, and must kill the old tween, which loops without end.
    if (std::exchange(bobbedDial, activeDial) == activeDial) return;
    bobTween.Kill();
    bobTween = ActiveDial().Bob();
}

void PointerScreenController::FollowHeldArrow() {
    const auto held = std::ranges::find_if(
        arrowButtons, [](const auto& arrow) { return EventSystem::IsPointedAt(arrow->gameObject); });
    // A turn that sets out renews the lockout, so a held arrow moves on by one page about every
    // half second.
    if (held == arrowButtons.end() || moveLockout >= 0) return;
    // Half the index gives the dial, and an odd index goes forward. Arrow 2 is back on the second
    // dial, so from page 6 it leads round to page 10.
    const int place = (*held)->index, direction = place % 2 ? 1 : -1;
    TurnTo(*At(pageButtons, TideDial::Neighbour(At(dials, place / 2).currentPage, direction)));
}

/// After a selection the keys rest, so that a held one doesn't outrun the needle; South is back first.
void PointerScreenController::FlashLock() {
    lockFlashTimer -= frameTime;
    // The timer starts at 0.5 after a selection. At 0.4 all five keys are off, at 0.1 South alone
    // is on again, and below 0 all of them are.
    if (lockFlashTimer >= lockFlashTime - lockFlashOnTime)
        SetPageButtonsLocked(false, false);
    else
        SetPageButtonsLocked(true, lockFlashTimer >= 0);
}

// Presses.

void PointerScreenController::OnPress(const UiItemEventRecord& event) {
    if (!IsIn(Stage::Interactive)) return;
    // Noted before the press is handled, because ConfirmPage clears it on success. A click on
    // something other than a page button sets it to null, which gives up a page that was waiting.
    if (event.kind == UiEventKind::Click) clickedPage = FindByObject(pageButtons, event.sender);
    if (IsFrom(event, slidePanel)) return HandlePanelCode(event.kind);
    if (const auto page = FindByObject(pageButtons, event.sender)) SelectPageButton(*page, event.kind);
    for (const auto& button : dialButtons)
        if (IsFrom(event, button)) SwitchDial(*button, event.kind);
}

void PointerScreenController::SelectPageButton(UiThemedButton& button, UiEventKind code) {
    // The pages don't respond while the exit prompt is armed.
    if (IsEditMode()) return;
    if (IsConfirm(code)) return ConfirmPage(button);
    if (!IsApproach(code)) return;
    lockFlashTimer = lockFlashTime;
    currentButton = &button;
    TurnTo(button);
}

void PointerScreenController::TurnTo(UiThemedButton& button) {
    clickedPage = nullptr;
    SelectOnly(pageButtons, button);
    SetPageButtonsLocked(true, false);
    SetTargetPage(button.index);
}

void PointerScreenController::SwitchDial(UiThemedButton& button, UiEventKind code) {
    if (code != UiEventKind::PointerDown && code != UiEventKind::Submit) return;
    button.Deselect(true, true);
    activeDial = 1 - activeDial;
    // That dial's needle already stands there or is on its way, so no new swing starts, and a turn
    // still waiting on the dial left behind is dropped.
    SelectPage(ActiveDial().currentPage);
    // SelectPage has just set this to half a second. From 0 the next FlashLock goes below zero and
    // switches all keys on, so a change of dial has no rest.
    lockFlashTimer = 0;
}

void PointerScreenController::ConfirmPage(const UiThemedButton& button) {
    constexpr int chapterSortOrder = 11;
    const bool isNeutral = button.index == neutralPage;
    // A refusal leaves clickedPage as it is, which is what lets InteractiveStep try again. The
    // neutral page needn't wait for a swing to get past its early part.
    if (targetChanged || (!isNeutral && std::ranges::any_of(dials, &TideDial::IsEarly))) return;
    if (isNeutral && !currentContent) return;
    clickedPage = nullptr;
    UiPageManager::SetMenuInputEnabled(false);
    AudioSystem::PlayCue(cueSource, confirmCue);
    previousChosenPage = std::exchange(chosenPage, button.index);
    if (isNeutral) {
        currentContent->StartFadeOut(contentShowTime);
        return GoTo(Stage::ContentLeaving);
    }
    openedPage = WindowRegistry::OpenWindow(At(windowRecords, 0), chapterSortOrder);
    // Keeps the window from starting until HandOverChapter has told it its chapter.
    if (openedPage) openedPage->hold = true;
    GoTo(Stage::Chapter);
}

void PointerScreenController::HandlePanelCode(UiEventKind code) {
    if (exitPrompt.Hear(code) == ExitPrompt::Answer::Close) Close(true);
}

void PointerScreenController::Close(bool fadeInAfterClose) {
    slidePanel->list->Press(PressCode::Cancel);
    MenuBackdrop::ShowDayOrNight(doorsTime);
    // Neither Closing nor Finish switches the input on again.
    UiPageManager::SetMenuInputEnabled(false);
    itemGroup->fadeInAfterClose = fadeInAfterClose;
    slidePanel->Close();
    exitPrompt.Disarm();
    GoTo(Stage::Closing);
}

// The page buttons as a list.

Ref<UiThemedButton> PointerScreenController::GetEntry(int page) const {
    // Null for a page out of range, such as the -1 that chosenPage holds before Start.
    return page >= 0 && page < std::ssize(pageButtons) ? At(pageButtons, page) : nullptr;
}

void PointerScreenController::SetEntryTexts(const EntryLinks& links) const {
    for (const auto& button : pageButtons) links.ApplyTo(*button->menuItem, button->index);
}

void PointerScreenController::SetPageButtonsLocked(bool locked, bool lastOnly) const {
    using enum InputButton;
    // With lastOnly the four directions keep their state and aren't switched off, so FlashLock
    // relies on having switched them off before.
    for (const auto& button : pageButtons)
        for (const InputButton key : {Up, Down, Left, Right, South})
            if (key == South || !lastOnly) button->menuItem->Binding(key).enabled = locked;
}

}  // namespace mirelane
