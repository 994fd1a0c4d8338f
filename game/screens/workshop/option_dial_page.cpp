/*
 * Shows a list of notes that scrolls and a picture that changes with the chosen option. Events and
 * keys come in through `OnPress` and `FollowOptions`, `SelectOption` stores the choice, and the
 * stages in `RunStep` fade the old picture out, swap its sprites and fade the new one in. `Tick`
 * runs the step first and then moves the fade on; `running` stays set while a fade lasts and holds
 * the stages back. `Awake` must have found `parentList`, as the other methods use it unchecked.
 */
#include "game/screens/workshop/option_dial_page.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "game/ui/menus/menu_column.h"

namespace mirelane {

static const Registered<OptionDialPage> registeredOptionDialPage;

void OptionDialPage::Describe(Description& d) {
    OptionDialPageBase::Describe(d);
    d.Field("sections", &OptionDialPage::sections);
    d.Field("layout", &OptionDialPage::layout);
    d.Field("optionItems", &OptionDialPage::optionItems);
    d.Field("detailView", &OptionDialPage::detailView);
    d.Field("detailImageB", &OptionDialPage::detailImageB);
    d.Field("detailSpritesA", &OptionDialPage::detailSpritesA);
    d.Field("detailSpritesB", &OptionDialPage::detailSpritesB);
    d.Field("detailFadeTime", &OptionDialPage::detailFadeTime);
    d.Field("pageParts", &OptionDialPage::pageParts);
    d.Field("pageSpeeds", &OptionDialPage::pageSpeeds);
    d.Method("SelectOption0", &OptionDialPage::SelectOption0);
    d.Method("SelectOption1", &OptionDialPage::SelectOption1);
}

void OptionDialPage::Awake() {
    OptionDialPageBase::Awake();
    parentList = RequireComponent<OptionDialScreen>(*owner);
    Require(sections, *this, "sections");
    Require(layout, *this, "layout");
}

void OptionDialPage::Start() {
    OptionDialPageBase::Start();
    // Gathered once, so that `OnPress` can find the sender of an event and `OnActivate` can set
    // where Up leads. Entries that come under the sections later are not in the list.
    for (const auto& section : sections)
        std::ranges::copy(section->FindAllBelow<UiItemSubclassC>(), std::back_inserter(allEntries));
    std::ranges::copy(optionItems, std::back_inserter(allEntries));
}

// Coming and going.

void OptionDialPage::StartFadeIn(float seconds) {
    OptionDialPageBase::StartFadeIn(seconds);
    // Each fade-in starts the stages over, so `Begin` takes the menu's input away until
    // `TakeInput` gives it back.
    GoTo(Stage::Begin);
}

void OptionDialPage::OnShow() {
    if (!layout->gameObject->IsActive()) return;
    layout->Refresh();
    layout->ApplyScrollPosition();  // or the notes would stay out of sight until the fade is over
}

void OptionDialPage::OnActivate() {
    if (parentList->currentIndex == 0) {
        SetCurrentItem(nullptr);
        for (const auto& entry : allEntries)
            Lead(*entry->menuItem, InputButton::Up, parentList->confirmedEntry->menuItem);
        return;
    }
    UiItemSubclassC& option = *At(optionItems, optionIndex);
    SetCurrentItem(option.menuItem);
    OptionPress(option, UiEventKind::Select);
}

void OptionDialPage::SetCurrentItem(const Ref<UiMenuItem>& item) {
    OptionDialPageBase::SetCurrentItem(item);
    RaiseChosen(optionItems, At(optionItems, optionIndex));
}

void OptionDialPage::OnCloseRequest() {
    if (const auto first = parentList->GetEntry(0)) parentList->ChangeSelection(*first, true);
    parentList->panelMode = true;
}

// The frame.

void OptionDialPage::Tick(float deltaTime) {
    RunStep();
    if (!IsRunning()) return;
    OptionDialPageBase::Tick(deltaTime);
    // The end of the fade clears `running`, and the stage that waits for it goes on in the next
    // step. With 0.3 seconds each way, a change of picture takes about 0.6.
    if (UiFadeHelper::Advance(detailFade, *detailView->node, deltaTime)) running = false;
    SpinParts(deltaTime);
    if (!IsFading() && layout->gameObject->IsActive()) layout->UpdateAnimated(deltaTime);
}

void OptionDialPage::RunStep() {
    if (TakesOptions()) FollowOptions();
    switch (Current<Stage>()) {
        case Stage::Begin:
            running = false;
            OnShow();
            MarkCurrentOption();
            UiPageManager::SetMenuInputEnabled(false);
            GoTo(Stage::Interactive);
            break;
        case Stage::ShowDetail:
            // Waits for the fade-out, so that the sprites change only when it is over. The option
            // is read here and not when the fade began: after 0 to 1 and quickly back to 0, the
            // picture of 0 returns.
            if (running) break;
            shownOption = optionIndex;
            detailView->image->sprite = At(detailSpritesA, optionIndex);
            detailImageB->image->sprite = At(detailSpritesB, optionIndex);
            OnShow();
            FadeDetailIn(detailFadeTime);
            GoTo(Stage::Interactive);
            break;
        case Stage::Interactive:
            if (running || !parentList->IsListening()) break;
            // Catches a choice made during the fade-in, when `SelectOption` starts nothing: with 1
            // coming in and 0 chosen again, the picture turns once more before input is given
            // back.
            if (shownOption != optionIndex)
                HideDetail();
            else if (Entering())
                TakeInput();
            break;
        case Stage::HideDetail:
            FadeDetailOut(detailFadeTime);
            GoTo(Stage::ShowDetail);
            break;
        case Stage::Finish: RestIn(Stage::Finished); break;
        case Stage::Finished: break;
    }
}

void OptionDialPage::TakeInput() {
    if (parentList->currentIndex != 0) parentList->panelMode = false;
    UiPageManager::SetMenuInputEnabled(true);
}

void OptionDialPage::FollowOptions() {
    ChooseClickedTab(optionItems);
    // The direction doesn't matter: either way the first option that isn't chosen is taken, which
    // of two is the other one.
    if (PreviousOrNext() == 0) return;
    const auto other = std::ranges::find_if(optionItems, [](const auto& item) { return !item->IsChosen(); });
    if (other != optionItems.end()) (*other)->NavigateTo();
}

// The options.

void OptionDialPage::OnPress(const UiItemEventRecord& event) {
    if (!TakesOptions()) return;
    if (const auto entry = FindByObject(allEntries, event.sender)) EntryPress(*entry, event.kind);
    layout->OnEvent(event);
}

void OptionDialPage::EntryPress(UiItemSubclassC& entry, UiEventKind code) {
    // The list holds the options too, so they are sorted out first. What remains are the sections'
    // entries, which take the keys and the focus but choose no option here.
    if (FindByObject(optionItems, entry.gameObject)) return OptionPress(entry, code);
    if (!IsApproach(code)) return;
    TakeKeys(entry);
    FocusItem(entry);
    RaiseChosen(optionItems, At(optionItems, optionIndex));
}

void OptionDialPage::OptionPress(UiItemSubclassC& item, UiEventKind code) {
    if (IsConfirm(code)) {
        item.SendCode(code);
        item.MarkChosen(true);
    } else if (code == UiEventKind::PointerEnter || code == UiEventKind::Select) {
        item.menuItem->Select(true);
    } else {
        return;
    }
    parentList->SetEntriesLocked(false);
    RaiseOnly(optionItems, &item);
}

void OptionDialPage::SelectOption(int option) {
    // The new option is stored in any case, but a turn begins only if it differs and none is under
    // way. A turn that is under way picks it up in `ShowDetail` or `Interactive`.
    if (std::exchange(optionIndex, option) != option && !IsTurning()) HideDetail();
}

void OptionDialPage::HideDetail() {
    UiPageManager::SetMenuInputEnabled(false);
    GoTo(Stage::HideDetail);
}

void OptionDialPage::MarkCurrentOption() {
    if (!At(optionItems, 0)->IsRunning()) return;
    UiItemSubclassC& option = *At(optionItems, optionIndex);
    option.pressedThisFrame = true;  // without a sound
    option.MarkChosen(true);
    RaiseOnly(optionItems, &option);
}

// Fade and flag are set together, because the stages look only at the flag and `Tick` clears it
// when the fade ends.
void OptionDialPage::BeginDetailFade(const ValueAnimation& newFade) {
    detailFade = newFade;
    running = true;
}

}  // namespace mirelane
