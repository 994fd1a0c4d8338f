/*
 * Runs a page of scene buttons: it reads from the system variables which scenes have been seen,
 * covers the others, slides the buttons in and hands a chosen scene to the host. RebuildAvailable
 * fills `available`, which the labels, covers and confirmations then consult. Input counts only in
 * the Idle stage: AppearList enters Appearing and keeps the last slide, and EndListWait moves on
 * once that has ended. Presses then go through OnPress to OnItemCode, which also moves the cursor.
 */
#include "game/screens/days/album/selection_panel_screen.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/interface/rectangle.h"
#include "engine/motion/transform_tweens.h"
#include "game/audio/audio_system.h"
#include "game/platform/system_manager.h"
#include "game/screens/common/button_grid.h"
#include "game/screens/days/album/cursor_list_screen.h"
#include "game/screens/days/album/list_item_marker.h"
#include "game/screens/days/schedule_name_table.h"

namespace mirelane {
namespace {

const Registered<SelectionPanelScreen> registeredSelectionPanelScreen;

}  // namespace

void SelectionPanelScreen::Describe(Description& d) {
    CursorListPage::Describe(d);
    d.Field("items", &SelectionPanelScreen::items);
    d.Field("cursor", &SelectionPanelScreen::cursor);
    d.Field("firstPageMark", &SelectionPanelScreen::firstPageMark);
}

void SelectionPanelScreen::Awake() {
    CursorListPage::Awake();
    Require(cursor, *this, "cursor");
    Require(firstPageMark, *this, "firstPageMark");
}

void SelectionPanelScreen::Start() {
    CursorListPage::Start();
    RebuildAvailable();
    for (const auto& marker : FindAllBelow<ListItemMarker>(true)) {
        // An unseen predecessor comes first: its text is shown whatever the scene's own state. A
        // marker that has a text to show needs its `when` too.
        if (marker->previous && !IsAvailable(marker->previous->index))
            marker->when->SetKey(marker->afterPrevious);
        else if (!marker->untilSeen.empty() && !IsAvailable(marker->index))
            marker->when->SetKey(marker->untilSeen);
    }
    // Agrees with `cursorShown`, which begins as false, so the first ShowCursor fades it in.
    cursor->SetAlphaFactor(0);
    LinkItems();
}

/// Up from the top row leads to the page's own tab.
void SelectionPanelScreen::LinkItems() {
    // The page's place among the host's pages is also the number of its tab.
    const auto number = std::ranges::find(host->pages, Ref<FadePage>(this)) - host->pages.begin();
    const auto tab = host->GetEntry(static_cast<int>(number));
    LinkByPlace({items.begin(), items.end()}, tab ? tab->menuItem : nullptr);
}

// What has been seen.

void SelectionPanelScreen::RebuildAvailable() {
    // Emptied first, so a rebuild leaves no duplicates, and without a variable table no scene
    // counts as seen.
    available.clear();
    const VariableTable* variables = SystemManager::GetVariableTable();
    if (!variables) return;
    for (int position = 0; position < std::ssize(ScheduleNameTable); ++position) {
        const auto& [name, index] = At(ScheduleNameTable, position);
        // Position and variable differ: "heron" stands at position 25, but its variable is 40. The
        // position is kept, since buttons and markers go by that.
        if (variables->GetInt(index) == 1) available.push_back({name, position});
    }
}

bool SelectionPanelScreen::IsAvailable(int position) const {
    return std::ranges::find(available, position, &SelectionEntry::position) != available.end();
}

void SelectionPanelScreen::RefreshMarkers() {
    // A marker on an inactive object is passed over and keeps its last state.
    for (const auto& button : items)
        if (const auto marker = button->GetComponent<ListItemMarker>();
            marker && marker->gameObject->IsActive())
            marker->SetState(!IsAvailable(marker->index));
}

// Coming and going.

void SelectionPanelScreen::StartFadeIn(float seconds) {
    CursorListPage::StartFadeIn(seconds);
    RefreshMarkers();
    AppearList();
}

void SelectionPanelScreen::StartFadeOut(float seconds) {
    CursorListPage::StartFadeOut(seconds);
    RefreshMarkers();
}

void SelectionPanelScreen::AppearList() {
    StartStep1();
    // Kept for IsListAnimating, which holds back input; a ReplayList called on its own leaves
    // `lastSlide` alone.
    lastSlide = ReplayList();
    // On the first page the mark fades from 0 to 1, on the others from 1 to 0.
    const float markShown = host->currentIndex == 0 ? 1 : 0;
    Fade(firstPageMark, 1 - markShown, markShown, 0.2f, Ease::Linear);
}

Tween SelectionPanelScreen::ReplayList() {
    constexpr float fromX = -660, seconds = 0.4f, stagger = 0.01f;
    Tween slide;
    for (std::size_t i = 0; i < items.size(); ++i) {
        const UiThemedButton& button = *items[i];
        if (!button.gameObject->IsActive()) continue;
        // Inactive buttons count for the delay too: the one at place 20 starts after 0.2 seconds
        // and ends at 0.6. As the slides last equally long, the last active button's ends last,
        // and that one is returned.
        const float delay = static_cast<float>(i) * stagger;
        slide = Tweens::AnchoredX(RectangleOf(button), fromX, seconds).From();
        slide.SetDelay(delay).SetEase(Ease::OutQuart).LinkTo(gameObject);
        // Hidden at once, since its fade waits for the same delay before it begins.
        button.view->SetAlphaFactor(0);
        Fade(button.view, 0, 1, seconds, Ease::Linear).SetDelay(delay);
    }
    return slide;
}

Tween SelectionPanelScreen::Fade(const Ref<ViewComponent>& part, float from, float to, float seconds,
                                 Ease ease) {
    // The start is the given `from`, not the part's alpha at that moment; a caller that wants to
    // go on from there has to pass it.
    return Tweens::Float([from] { return from; }, [part](float alpha) { part->SetAlphaFactor(alpha); }, to,
                         seconds)
        .SetEase(ease)
        .LinkTo(gameObject);
}

void SelectionPanelScreen::EndListWait() {
    if (!IsListAnimating()) GoTo(Stage::Idle);
}

/// A button that was selected while they all slid gets the cursor now.
void SelectionPanelScreen::OnActivate() {
    EndListWait();
    for (const auto& button : items)
        if (button->menuItem->IsCurrent()) OnItemCode(*button, UiEventKind::Select);
}

void SelectionPanelScreen::Tick(float deltaTime) {
    switch (Current<Stage>()) {
        case Stage::Asleep: StartStep1(); break;
        case Stage::Appearing: EndListWait(); break;
        case Stage::Ending: StartStep4(); break;
        case Stage::Idle:
        case Stage::Ended: break;
    }
    CursorListPage::Tick(deltaTime);
}

// The player's turn.

bool SelectionPanelScreen::OnItemEvent(const UiItemEventRecord& event) {
    return IsIn(Stage::Idle) && CursorListPage::OnItemEvent(event);
}

void SelectionPanelScreen::OnPress(const UiItemEventRecord& event) {
    if (!host->IsListening()) return;
    if (const auto button = FindByObject(items, event.sender)) OnItemCode(*button, event.kind);
}

void SelectionPanelScreen::OnItemCode(UiThemedButton& button, UiEventKind code) {
    constexpr int cueSource = 1;
    if (code == UiEventKind::PointerEnter) {
        TakeKeys(button);
    } else if (code == UiEventKind::Select) {
        selectedIndex = button.index;
        Tweens::AnchoredPosition(RectangleOf(*cursor), PlaceOnPage(button), 0.2f)
            .SetEase(Ease::OutCubic)
            .LinkTo(gameObject);
        host->SetEntriesLocked(false);
        ShowCursor();
    } else if (IsConfirm(code)) {
        // An unseen scene can be confirmed as well, but that only plays "cancel" and the host
        // stays as it is.
        const bool wasSeen = IsAvailable(button.index);
        if (wasSeen) host->SelectAndClose(button.index);
        AudioSystem::PlayCue(cueSource, wasSeen ? "page" : "cancel");
    }
}

void SelectionPanelScreen::SelectByIndex(int index) {
    // An index that no button has raises an ArgumentError, before any state has changed.
    const auto button = std::ranges::find(items, index, [](const auto& item) { return item->index; });
    if (button == items.end()) throw ArgumentError(ToText() + " has no button " + std::to_string(index));
    (*button)->pressedThisFrame = true;  // without a sound
    OnItemCode(**button, UiEventKind::PointerEnter);
}

void SelectionPanelScreen::ShowCursor() {
    constexpr float seconds = 0.4f;
    // Going from one button to the next calls this again; a cursor that is already shown must not
    // start its fade over.
    if (std::exchange(cursorShown, true)) return;
    cursorPulse.Kill();
    Fade(cursor, 0, 1, seconds, Ease::OutCubic);
    // Waits the 0.4 seconds of the fade-in, as both write the same alpha, then swings between 1
    // and 0.5 until it is killed.
    cursorPulse = Fade(cursor, 1, 0.5f, 1, Ease::Linear).SetDelay(seconds).SetLoops(-1, Loop::ThereAndBack);
}

void SelectionPanelScreen::HideCursor() {
    if (!std::exchange(cursorShown, false)) return;
    cursorPulse.Kill();
    // Begins at the present alpha, because the pulse may have stopped anywhere between 1 and 0.5
    // and a fixed start would make a jump.
    Fade(cursor, cursor->alphaFactor, 0, 0.5f, Ease::OutCubic);
}

}  // namespace mirelane
