/*
 * Runs a screen of tabs as a machine of steps, moved on by Tick: the backdrop opens, pages turn,
 * the screen closes. Taking a tab sets currentIndex, the page that is wanted, while currentPage is
 * the one that is shown until SwapPages brings the two together. A turn waits twice for the page's
 * `running` flag, once for the fade out and once for the fade in.
 */
#include "game/screens/common/list_screen.h"

#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/common/widgets/ui_item_group_link.h"

namespace mirelane {

void ListScreen::Describe(Description& d) {
    OptionList::Describe(d);
    d.Field("slidePanel", &ListScreen::slidePanel);
    d.Field("editObject", &ListScreen::editObject);
    d.Field("pages", &ListScreen::pages);
    d.Field("confirmedEntry", &ListScreen::confirmedEntry);
    d.Field("currentPage", &ListScreen::currentPage);
    d.Field("fadeTime", &ListScreen::fadeTime);
}

void ListScreen::Awake() {
    OptionList::Awake();
    Require(entries, *this, "entries");
    Require(slidePanel, *this, "slidePanel");
    Require(confirmedEntry, *this, "confirmedEntry");
    Require(editObject, *this, "editObject");
    Require(currentPage, *this, "currentPage");
}

void ListScreen::Start() {
    BindEntries();
    exitPrompt.Bind(editObject);
    // This must be the index of the prefab's currentPage in `pages`, or the first interactive
    // frame turns to another page.
    currentIndex = confirmedEntry->index;
    currentPage->gameObject->SetActive(true);
    // Pages wake up with alpha 0, and this one gets no fade in.
    currentPage->SetAlpha(1);
    ChooseFirstEntry();
    UiItemGroupLink::RefreshAllBelow(*this);
}

void ListScreen::ChooseFirstEntry() {
    // Marking comes first, as EntryPress then makes entry 0 the confirmedEntry. PointerEnter
    // selects but doesn't confirm, so currentIndex stays as it is.
    confirmedEntry->MarkChosen(true);
    EntryPress(*At(entries, 0), UiEventKind::PointerEnter);
}

void ListScreen::Tick(float deltaTime) {
    ChooseClickedTab(entries);
    if (IsTurning() || IsIn(Stage::Interactive)) FollowKeys();
    switch (Current<Stage>()) {
        case Stage::Open: OpenStep(); break;
        case Stage::Opening:
            if (IsInTransition()) break;
            UiPageManager::SetMenuInputEnabled(true);
            GoTo(Stage::Interactive);
            OnOpened();
            break;
        case Stage::Interactive:
            // They differ when another tab was taken while this page was still fading in.
            if (currentPage != At(pages, currentIndex)) LeavePage();
            break;
        case Stage::PageLeaving:
            if (!currentPage->running) SwapPages();
            break;
        case Stage::PageComing:
            if (currentPage->running) break;
            UiPageManager::SetMenuInputEnabled(true);
            OnPageShown();
            break;
        case Stage::Closing:
            if (!IsInTransition()) GoTo(Stage::Finish);
            break;
        case Stage::Finish: Finish(); break;
        case Stage::Finished: break;
    }
    // Coming after the switch, this gives a page that was swapped in just now the first step of
    // its fade in the same frame.
    currentPage->Step(deltaTime);
}

void ListScreen::OpenStep() {
    ShowOnlyCurrentPage();
    MenuBackdrop::Hide(backdropSeconds);
    slidePanel->Play(true);
    GoTo(Stage::Opening);
}

void ListScreen::ShowOnlyCurrentPage() {
    for (const auto& page : pages) page->gameObject->SetActive(page == currentPage);
}

bool ListScreen::IsInTransition() const { return MenuBackdrop::IsTransitioning(); }

void ListScreen::OnOpened() {
    currentPage->OnActivate();
    currentPage->PushEntryTexts();
    // OnShow comes last here, but before OnActivate when a page is turned to, so pages can't rely
    // on one order.
    currentPage->OnShow();
}

void ListScreen::OnPress(const UiItemEventRecord& event) {
    // During a turn only Submit and Click pass, which can still change the page that is wanted.
    if (!IsIn(Stage::Interactive) && !(IsTurning() && IsConfirm(event.kind))) return;
    if (IsFrom(event, slidePanel)) return PanelPress(event.kind);
    const auto entry = FindByObject(entries, event.sender);
    if (entry && !IsEditMode()) EntryPress(*entry, event.kind);
}

void ListScreen::EntryPress(UiItemSubclassC& entry, UiEventKind code) {
    if (IsApproach(code) || code == UiEventKind::Submit) {
        SelectEntry(entry);
        RaiseOnly(entries, &entry);
    }
    if (IsConfirm(code)) ChangePage(entry);
}

void ListScreen::SelectEntry(UiItemSubclassC& entry) {
    entry.menuItem->Select();
    SetEntriesLocked(true);
    currentPage->SetCurrentItem(nullptr);
    confirmedEntry = &entry;
}

void ListScreen::ChangePage(UiItemSubclassC& entry) {
    // Select is an approach and no confirmation, so this sets confirmedEntry without leading back
    // here.
    if (!confirmedEntry) EntryPress(entry, UiEventKind::Select);
    if (entry.index == currentIndex) return;
    currentIndex = entry.index;
    // During a turn the new index is enough: SwapPages reads it, or the next interactive frame
    // does.
    if (!IsTurning()) LeavePage();
}

void ListScreen::LeavePage() {
    UiPageManager::SetMenuInputEnabled(false);
    // The fade sets `running`. Without that, PageLeaving would swap the pages at once.
    currentPage->StartFadeOut(fadeTime);
    GoTo(Stage::PageLeaving);
}

void ListScreen::SwapPages() {
    // Reading the index only now lets the last choice count: tabs 1 and 2, taken in turn while
    // page 0 fades out, lead straight to page 2.
    const Ref<FadePage> next = At(pages, currentIndex);
    currentPage->gameObject->SetActive(false);
    currentPage = next;
    currentPage->gameObject->SetActive(true);
    RebuildItemMaps();
    currentPage->StartFadeIn(fadeTime);
    GoTo(Stage::PageComing);
    OnPageSwapped();
}

void ListScreen::OnPageShown() {
    GoTo(Stage::Interactive);
    currentPage->OnActivate();
    currentPage->PushEntryTexts();
}

void ListScreen::PanelPress(UiEventKind code) {
    const bool isWayBack = exitPrompt.IsWayBack(code);
    if (!panelMode && isWayBack) OnBack();
    // With panelMode off the prompt hears nothing, so it can't be armed, and OnBack has already
    // done the work.
    switch (panelMode ? exitPrompt.Hear(code) : ExitPrompt::Answer::Nothing) {
        case ExitPrompt::Answer::Nothing:
            if (isWayBack) slidePanel->list->menuItem->SetCurrentState(true);  // the button comes to rest
            break;
        case ExitPrompt::Answer::Arm: SetAllLinks(false); break;
        case ExitPrompt::Answer::Disarm: SetAllLinks(true); break;
        case ExitPrompt::Answer::Close:
            // Closing is neither interactive nor a turn, so OnPress ignores what comes after this.
            Close(true);
            slidePanel->list->Press(PressCode::Cancel);
            break;
    }
}

void ListScreen::SetAllLinks(bool on) {
    SetEntryLinks(on);
    currentPage->SetItemLinks(on);
}

void ListScreen::Close(bool fadeInAfterClose) {
    ShowBackdrop();
    UiPageManager::SetMenuInputEnabled(false);
    itemGroup->fadeInAfterClose = fadeInAfterClose;
    slidePanel->Close();
    GoTo(Stage::Closing);
}

void ListScreen::ShowBackdrop() { MenuBackdrop::ShowDayOrNight(backdropSeconds); }

void ListScreen::Finish() { EndIn(Stage::Finished); }

}  // namespace mirelane
