/*
 * Runs a row of cards that goes round, in stages that Tick moves along: it waits for the backdrop,
 * lays out the row, takes input, waits on a card's window and leaves once the backdrop has come
 * back. Presses on arrows and cards come in through OnPress, held arrows and keys through Tick;
 * they change `currentIndex` and have MoveTo lay the cards out around it. Confirm opens the
 * current card's window, HandOver releases it after a short animation, and OnWindowClosed makes
 * the row interactive again.
 */
#include "game/screens/people/wrap_list_screen.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/interface/event_system.h"
#include "engine/interface/layout.h"
#include "engine/motion/transform_tweens.h"
#include "game/input/input_manager.h"
#include "game/message/history/entry_store.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/common/fade_view.h"
#include "game/screens/common/menu_windows.h"
#include "game/screens/common/widgets/ui_item_group_link.h"
#include "game/screens/people/scatter_board_screen.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

static const Registered<WrapListScreen> registeredWrapListScreen;
static const Registered<WrapListScreenInput> registeredWrapListScreenInput;

void WrapListScreen::Describe(Description& d) {
    d.Field("menuGroup", &WrapListScreen::menuGroup);
    d.Field("slidePanel", &WrapListScreen::slidePanel);
    d.Field("editObject", &WrapListScreen::editObject);
    d.Field("background", &WrapListScreen::background);
    d.Field("fadeView", &WrapListScreen::fadeView);
    d.Field("arrows", &WrapListScreen::arrows);
    d.Field("holdArrows", &WrapListScreen::holdArrows);
    d.Field("windowRecords", &WrapListScreen::windowRecords);
    d.Field("holdInterval", &WrapListScreen::holdInterval);
    d.Field("moveDuration", &WrapListScreen::moveDuration);
    d.Field("entryGap", &WrapListScreen::entryGap);
    d.Field("entryWidth", &WrapListScreen::entryWidth);
    d.Field("visibleRange", &WrapListScreen::visibleRange);
    d.Method("FadeIn", &WrapListScreen::FadeIn);
    d.Method("FadeOut", &WrapListScreen::FadeOut);
}

// Its life.

void WrapListScreen::Start() {
    EntryStore::Initialise();
    exitPrompt.Bind(editObject);
    entries = FindAllBelow<WrapListEntry>();
    Require(entries, *this, "entries");
    for (const auto& entry : entries) {
        entry->PlayHide(true);
        entry->item->menuItem->ownerGroup = menuGroup;
    }
    menuGroup->CollectOwnedItems();
    UiItemGroupLink::RefreshAllBelow(*this);
}

void WrapListScreen::Tick(float deltaTime) {
    switch (Current<Stage>()) {
        case Stage::Open:
            if (!MenuBackdrop::IsTransitioning()) OpenStep();
            break;
        case Stage::Opening:
            if (UiPageManager::IsBusy() || steps[1] == 0) break;
            UiPageManager::SetMenuInputEnabled(true);
            BindEntries(gameObject);
            GoTo(Stage::Interactive);
            break;
        case Stage::Interactive:
            if (!IsOwnerPageHidden()) break;  // a question lies above
            HoldToScroll(deltaTime);
            StepByKeys();
            break;
        case Stage::WindowOpen:
            if (!UiPageManager::IsBusy()) HandOver();
            break;
        case Stage::Closing:
            if (!MenuBackdrop::IsTransitioning()) GoTo(Stage::Finish);
            break;
        case Stage::Finish: EndIn(Stage::Finished); break;
        case Stage::Finished: break;
    }
}

void WrapListScreen::OpenStep() {
    constexpr float backgroundRepeat = 3840;
    MenuBackdrop::Hide(ListScreen::backdropSeconds);
    slidePanel->Play(true);
    Settle(*background);
    // The background moves left by 3840 in 200 seconds, about 19 units a second, and then starts
    // over from 0. The jump back does not show if the picture repeats at that width.
    Tweens::AnchoredX(*background, -backgroundRepeat, BackgroundScrollDuration)
        .From(0)
        .SetEase(Ease::Linear)
        .SetLoops(-1);
    MoveTo(currentIndex = 0, true);
    // Has to follow MoveTo, which gives the two neighbours of the middle card a handler again. No
    // card is to take a press before the stage is Interactive.
    BindEntries(nullptr);
    GoTo(Stage::Opening);
}

void WrapListScreen::BindEntries(const Ref<GameObject>& handler) {
    for (const auto& entry : entries) entry->item->BindMenuHandler(handler);
}

void WrapListScreen::Fade(float alpha) {
    constexpr float seconds = 0.5f;
    FadeView(*fadeView->node, alpha, seconds);
}

// The row.

Ref<WrapListEntry> WrapListScreen::EntryAt(int index) const {
    const auto found = std::ranges::find(entries, index, [](const auto& entry) { return entry->Index(); });
    return found == entries.end() ? nullptr : *found;
}

int WrapListScreen::ShortestStep(int target, int from) const {
    constexpr int far = 5;
    const int step = target - from;
    // With 9 cards the way from 0 to 8 is a step of 8, which becomes 8 - 9 = -1, and from 8 to 0
    // it is -8, which becomes 1. Steps of up to 4 either way stay as they are.
    return std::abs(step) < far ? step : step < 0 ? step + Count() : step - Count();
}

void WrapListScreen::MoveTo(int index, bool animate) {
    constexpr int waiting = 2;  // on each side, switched off, ready to slide in
    std::vector<Ref<WrapListEntry>> placed;
    if (const auto middle = EntryAt(index)) {
        SlideTo(*middle, 0);
        if (animate) middle->PlayShow();
        SelectItem(*middle->item, true);
        placed.push_back(middle);
    }
    // With a `visibleRange` of 4, the cards at distances 1 to 3 slide to their slots, and those at
    // 4 and 5 are put there at once and switched off below. When the row moves on, they come in
    // from the near side instead of crossing the screen.
    for (int distance = 1; distance < visibleRange + waiting; ++distance)
        for (const int place : {distance, -distance}) {
            const auto entry = EntryAt(WrapIndex(index + place));
            if (!entry) continue;
            // A slide still running would drag the card away from the slot it is given here.
            Tweens::KillOn(entry->rect.Get());
            if (distance >= visibleRange) {
                entry->rect->SetAnchoredPosition(Slot(place));
                continue;
            }
            // After a move the two direct neighbours report here and cards farther out do not, so
            // a pointer passing over those leaves the row where it is.
            entry->item->BindMenuHandler(distance == 1 ? gameObject : nullptr);
            SlideTo(*entry, place);
            placed.push_back(entry);
        }
    for (const auto& entry : entries)
        if (std::ranges::find(placed, entry) == placed.end()) entry->gameObject->SetActive(false);
    RebuildItemMaps();  // which know only of active items
    // Any move, whatever caused it, makes a resting pointer wait a full interval before the next
    // step.
    holdTimer = holdInterval;
}

void WrapListScreen::SlideTo(WrapListEntry& entry, int place) {
    entry.gameObject->SetActive(true);
    Tweens::AnchoredPosition(*entry.rect, Slot(place), moveDuration).SetEase(Ease::OutQuart);
}

void WrapListScreen::StepBy(int step) {
    if (const auto current = EntryAt(currentIndex)) current->PlayHide(false);
    MoveTo(currentIndex = WrapIndex(currentIndex + step), true);
}

void WrapListScreen::SelectItem(const UiButtonItem& item, bool setCurrent) {
    UiPageManager::SetPageFocus(itemGroup, item.menuItem);
    if (setCurrent) currentIndex = item.index;
}

void WrapListScreen::SelectMenuItem(const Ref<UiMenuItem>& item) {
    if (item) item->Select(true);
}

void WrapListScreen::MeasureLayout() {
    // Needs at least one card: the row is found as the parent of the first, and its size is
    // divided by their number.
    const RectTransform& row = RectangleOf(*At(entries, 0)->transform->Parent());
    const auto layout = row.GetComponent<LayoutGroup>();
    if (layout) layout->Arrange();
    layoutPadding = layout ? layout->padding : Margins();
    rowSize = row.SizeDelta();
    const auto [left, right, top, bottom] = layoutPadding;
    cellSize = (rowSize - Vector2{left + right, top + bottom}) / static_cast<float>(Count());
}

Vector2 WrapListScreen::GetCellPosition(int index) const {
    // With a row 1000 wide, 20 of padding on each side and 8 cards, a cell is 120 wide, so card 2
    // begins at (20 + 240) / 1000 = 0.26.
    const Vector2 offset = cellSize * static_cast<float>(index);
    return {(layoutPadding.left + offset.x) / rowSize.x, offset.y / rowSize.y};
}

// Input.

void WrapListScreen::HoldToScroll(float deltaTime) {
    // The timer runs down even while nothing is pointed at, so a pointer that comes later can step
    // at once, and MoveTo then sets the timer anew.
    holdTimer -= deltaTime;
    const auto held = std::ranges::find_if(holdArrows, [](const auto& arrow) {
        return arrow->index != 0 && EventSystem::IsPointedAt(arrow->gameObject);
    });
    if (holdTimer <= 0 && held != holdArrows.end()) StepBy((*held)->index);
}

void WrapListScreen::StepByKeys() {
    using enum InputButton;
    // A fresh press puts the phase at 0, so its first event makes it 1 and steps. The next repeat
    // makes it 0 and is skipped, and the one after that steps again.
    if (InputManager::IsAnyPressed(std::array{Left, Right, LeftShoulder, RightShoulder})) keyRepeatPhase = 0;
    const auto stepBy = [&](int step, InputButton arrow, InputButton shoulder) {
        if (!InputManager::IsRepeatButton(0, arrow) && !InputManager::IsPressedButton(0, shoulder)) return;
        keyRepeatPhase = (keyRepeatPhase + 1) % 2;
        if (keyRepeatPhase != 0) StepBy(step);
    };
    stepBy(-1, Left, LeftShoulder);
    stepBy(1, Right, RightShoulder);
}

void WrapListScreen::OnPress(const UiItemEventRecord& event) {
    // Other windows switch input on as they come and go. A card must not open once the way back is taken.
    if (IsIn(Stage::Closing) || IsIn(Stage::Finish) || IsIn(Stage::Finished)) return;
    // The panel comes before the check below, since its own release is what an armed prompt waits
    // for.
    if (IsFrom(event, slidePanel)) return PanelPress(event.kind);
    if (exitPrompt.IsArmed()) return;  // the way back is taken as soon as its key is let go
    if (const auto arrow = FindByObject(arrows, event.sender); arrow && IsConfirm(event.kind))
        return StepBy(arrow->index);
    if (const auto arrow = FindByObject(holdArrows, event.sender)) return MiddlePress(*arrow, event.kind);

    // A card hears of its selection a frame later, when the row may have moved on: it must not turn back.
    if (event.kind == UiEventKind::Select && event.sender != EventSystem::Selected()) return;
    const auto pressed =
        std::ranges::find_if(entries, [&](const auto& it) { return IsFrom(event, it->item); });
    if (pressed != entries.end()) EntryPress(*(*pressed)->item, event.kind);
}

void WrapListScreen::MiddlePress(const UiGestureButton& arrow, UiEventKind code) {
    if (arrow.index != 0 || !IsConfirm(code)) return;
    UiThemedButton& item = *EntryAt(currentIndex)->item;
    item.Press(PressCode::Submitted);
    EntryPress(item, UiEventKind::Click);
}

void WrapListScreen::EntryPress(UiThemedButton& item, UiEventKind code) {
    const bool confirms = IsConfirm(code);
    // Pointing at a card or selecting it is enough to bring it to the middle; a confirmation also
    // opens its window.
    const bool selects = confirms || code == UiEventKind::PointerEnter || code == UiEventKind::Select;
    if (confirms) item.SendCode(code);
    if (selects || code == UiEventKind::PointerExit) item.menuItem->SetCurrentState(true);
    if (!selects) return;

    item.menuItem->Select();
    SelectMenuItem(item.menuItem);
    // The current card is laid out again without unfolding anew; another one is brought to the
    // middle, round the ends if it lies far off.
    if (item.index == currentIndex)
        MoveTo(currentIndex, false);
    else
        StepBy(ShortestStep(item.index, currentIndex));
    // Has to come last, since Confirm opens the window of `currentIndex`, which the move above may
    // have changed.
    if (confirms) Confirm();
}

void WrapListScreen::PanelPress(UiEventKind code) {
    if (exitPrompt.Hear(code) != ExitPrompt::Answer::Close) return;
    slidePanel->Close();
    slidePanel->list->Press(PressCode::Cancel);
    MenuBackdrop::ShowByTimeOfDay(ListScreen::backdropSeconds);
    UiPageManager::SetMenuInputEnabled(false);
    itemGroup->fadeInAfterClose = true;
    GoTo(Stage::Closing);
}

// The window of a card.

void WrapListScreen::Confirm() {
    window = WindowRegistry::Open(At(windowRecords, currentIndex), menuSortOrder, {},
                                  Bind(this, &WrapListScreen::OnWindowClosed));
    if (window) {
        UiPageManager::SetMenuInputEnabled(false);
        // Keeps the window waiting until HandOver lets it go, which leaves time for the punch of
        // the card.
        window->hold = true;
        EntryAt(currentIndex)->PlayPunch();
        GoTo(Stage::WindowOpen);
    }
    Log::Info(Format("opens the window of card {0}", currentIndex), this);
}

void WrapListScreen::HandOver() {
    constexpr int punchFrames = 20;
    if (!window) {  // it could not be built, and so will never be closed
        UiPageManager::SetMenuInputEnabled(true);
        return ResumeList();
    }
    // Each tick adds one until 20 is reached. At 60 frames a second that is a third of a second,
    // so most of the punch, which takes 0.4 seconds, is seen first.
    if (steps[1] < punchFrames) {
        ++steps[1];
        return;
    }
    // The flag is left alone until the window is built. Then it is cleared once, and later ticks
    // return here, so that the figure steps out a single time.
    if (!window->IsBuilt() || !std::exchange(window->hold, false)) return;
    if (const auto board = window->GetPageComponent<ScatterBoardScreen>()) {
        EntryAt(currentIndex)->PlayFocus();
        board->boardKind = currentIndex;
    }
}

void WrapListScreen::ReplayHighlight() {
    if (const auto current = EntryAt(currentIndex)) current->PlayHighlight();
    Log::Info(Format("is back at card {0}", currentIndex), this);
}

void WrapListScreen::OnWindowClosed(GameObject&) {
    UiPageManager::SetMenuInputEnabled(false);
    ResumeList();
}

}  // namespace mirelane
