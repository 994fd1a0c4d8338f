/*
 * Runs the hub as a chain of stages, one step per Tick. Setup deals the evaluator's slots out as
 * cards and pins, Show waits for the mist and slides them in, and Interactive answers presses. A
 * chosen card or the back button slides the row out through Leave, while the shortcut goes
 * straight to BackdropShow; both ways meet in Launch, which plays a scene or opens a page. The
 * steps share shownViews: a card's recordIndex and its pin's value are both its index there.
 */
#include "game/screens/days/schedule_screen.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/motion/transform_tweens.h"
#include "game/animation/transform_ext.h"
#include "game/audio/audio_system.h"
#include "game/input/input_action_registry.h"
#include "game/input/input_manager.h"
#include "game/platform/system_manager.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/common/exit_prompt.h"
#include "game/screens/common/menu_windows.h"
#include "game/screens/days/extra_builtins.h"
#include "game/screens/days/lane_windows.h"
#include "game/screens/start_menu/start_menu_screen.h"
#include "game/ui/menus/menu_column.h"

namespace mirelane {
namespace {

const Registered<ScheduleScreen> registeredScheduleScreen;
const Registered<ScheduleScreenItems> registeredScheduleScreenItems;

constexpr float cardSlideSeconds = 0.5f, pinFadeSeconds = 1.0f / 6;

/// For the cards, which come and go one after the other.
float DelayOfTurn(int turn) { return static_cast<float>(turn) * 0.06f + 0.2f; }

/// These share the village's square.
bool IsCentreSlot(int slot) { return slot <= 2 || slot == 13; }
/// The pins there stand behind each other, to the left and to the right by turns.
Vector2 OffsetInCentre(int turn) {
    // Turn 0 stays in the middle, turn 1 goes to (-115, 115), turn 2 to (115, 230) and turn 3 to
    // (-115, 345).
    constexpr float step = 115;
    if (turn == 0) return {};
    return {turn % 2 == 1 ? -step : step, static_cast<float>(turn) * step};
}

Ref<UiButtonItem> KeepSecond(const std::array<Ref<UiButtonItem>, 2>& parts) {
    parts[0]->gameObject->SetActive(false);
    return parts[1];
}

}  // namespace

void ScheduleScreen::Describe(Description& d) {
    d.Field("clock", &ScheduleScreen::clock);
    d.Field("cursorMarker", &ScheduleScreen::cursorMarker);
    d.Field("shortcut", &ScheduleScreen::shortcut);
    d.Field("shortcutKey", &ScheduleScreen::shortcutKey);
    d.Field("slidePanel", &ScheduleScreen::slidePanel);
    d.Field("slotViews", &ScheduleScreen::slotViews);
    d.Field("popupPositions", &ScheduleScreen::popupPositions);
    d.Field("popups", &ScheduleScreen::popups);
    d.Field("viewPositions", &ScheduleScreen::viewPositions);
    d.Field("character", &ScheduleScreen::character);
    d.Field("switchParts", &ScheduleScreen::switchParts);
    d.Field("characterParts", &ScheduleScreen::characterParts);
}

void ScheduleScreen::Awake() {
    MenuScreen::Awake();
    evaluator = RequireComponent<ScheduleEvaluator>(*this);
    Require(clock, *this, "clock");
    Require(cursorMarker, *this, "cursorMarker");
    Require(shortcut, *this, "shortcut");
    Require(slidePanel, *this, "slidePanel");
    Require(character, *this, "character");
}

void ScheduleScreen::Start() {
    cursorMarker->SetAlpha(0);
    switchPart = KeepSecond(switchParts);
    characterPart = KeepSecond(characterParts);
    character->Bind(characterPart);
}

void ScheduleScreen::Tick(float deltaTime) {
    switch (Current<Stage>()) {
        case Stage::Setup: StepSetup(); break;
        case Stage::Show: StepShow(); break;
        case Stage::Interactive: StepInteractive(); break;
        case Stage::Leave:
            if (!IsSliding()) GoTo(Stage::BackdropShow);
            break;
        case Stage::BackdropHide: StepBackdropHide(); break;
        case Stage::WaitWindow: StepWaitWindow(); break;
        case Stage::BackdropShow: StepBackdropShow(); break;
        case Stage::Launch: StepLaunch(); break;
        case Stage::Finished: break;
    }
    // The cards move in every stage, after the step has run. A step that asks IsSliding therefore
    // sees the state the last tick left.
    for (const auto& card : slotViews) card->Tick(deltaTime);
    clock->Refresh(true);
    character->Tick();
}

// Coming.

void ScheduleScreen::StepSetup() {
    // All cards and pins go off first, because DealCards turns on just those it deals. The order
    // below matters too: linking needs the finished row, and OrderPopups needs the positions that
    // Show has set.
    for (const auto& card : slotViews) card->gameObject->SetActive(false);
    for (const auto& popup : popups) popup->gameObject->SetActive(false);
    DealCards();
    LinkCards();
    if (shownViews.empty()) character->PlayReaction();
    RebuildItemMaps();
    OrderPopups();
    slidePanel->HideAtOnce();
    UiPageManager::FadeIn(0);
    MenuBackdrop::Hide(LaneWindows::mistSeconds);
    GoTo(Stage::Show);
}

void ScheduleScreen::DealCards() {
    int inCentre = 0;
    for (const ScheduleSlot& record : evaluator->GetSlots()) {
        const int index = static_cast<int>(shownViews.size());
        // The index is the row's size so far, so once the row is full each further record is
        // logged and skipped before its card, its pin or a turn in the square is used up.
        if (index == std::ssize(viewPositions)) {
            Log::Error("the row has no room for the card of " + record.name, this);
            continue;
        }
        // The card goes by the place and the pin by the group, so a villager has the same pin
        // wherever he stands.
        const Ref<ScheduleSlotView> card = At(slotViews, record.slot);
        SchedulePopup& popup = *At(popups, record.groupId);
        // Only places in the square take a turn. Slots 0, 5 and 13 in this order get no offset, no
        // offset and (-115, 115).
        const Vector2 offset = IsCentreSlot(record.slot) ? OffsetInCentre(inCentre++) : Vector2();
        popup.Show(index, record.mode, At(popupPositions, record.slot) + offset);
        card->Offer(index, record, popup);
        card->Init(At(viewPositions, index));
        shownViews.push_back(card);
    }
}

void ScheduleScreen::LinkCards() {
    if (shownViews.size() < 2) return;
    // The remainder closes the row to a ring: of three cards, 0 leads right to 1, 1 to 2 and 2
    // back to 0, and each link is also set leftwards. A single card would lead to itself, hence
    // the return above.
    for (std::size_t i = 0; i < shownViews.size(); ++i) {
        const auto& left = shownViews[i]->item->menuItem;
        const auto& right = shownViews[(i + 1) % shownViews.size()]->item->menuItem;
        Lead(*left, InputButton::Right, right);
        Lead(*right, InputButton::Left, left);
    }
    // A key that is held stops at the row's end; a new press goes round.
    shownViews.front()->item->menuItem->Binding(InputButton::Left).repeat = {};
    shownViews.back()->item->menuItem->Binding(InputButton::Right).repeat = {};
}

/// What stands further up is further away.
void ScheduleScreen::OrderPopups() {
    std::vector<Transform*> pins;
    for (const auto& card : shownViews) pins.push_back(&*card->popup->transform);
    // Sorted from low to high, each pin is then put at index 0 and pushes the earlier ones back,
    // so the highest ends up first. Heights 10, 50 and 30 give the sibling order 50, 30, 10.
    std::ranges::stable_sort(pins, {}, [](const Transform* pin) { return pin->LocalPosition().y; });
    for (Transform* pin : pins) pin->SetSiblingIndex(0);
}

void ScheduleScreen::StepShow() {
    UiPageManager::SetMenuInputEnabled(false);  // the mist turns it on as it goes
    // The mist must be still before Entering is asked, as the slides are started in that branch
    // alone. Later ticks fall through to the wait for the cards, the panel and the character.
    if (MenuBackdrop::IsTransitioning()) return;
    if (Entering()) {
        int turn = static_cast<int>(shownViews.size());
        for (const auto& card : shownViews) {
            // Counting down lets the right end of the row start first: three cards wait 0.32, 0.26
            // and 0.2 seconds. The pin opens with the same delay as its card.
            const float delay = DelayOfTurn(--turn);
            card->SlideIn(cardSlideSeconds, delay);
            card->popup->Open(pinFadeSeconds, delay);
        }
        slidePanel->Play(true);
    } else if (!IsSliding() && character->reactionFinished) {
        UiPageManager::SetMenuInputEnabled(true);
        GoTo(Stage::Interactive);
    }
}

bool ScheduleScreen::IsSliding() const {
    // A panel without a tween to ask about counts as standing still, so it can't hold up a stage.
    return std::ranges::any_of(shownViews, [](const auto& card) { return card->IsSliding(); }) ||
           slidePanel->IsTweenPlaying().value_or(false);
}

// The player's turn.

void ScheduleScreen::StepInteractive() {
    if (InputActionRegistry::IsPressed(shortcutKey) && IsOwnerPageHidden()) return shortcut->SimulateSubmit();
    // At selectedIndex -1 no card has the keys yet. The first arrow or Confirm then only wakes the
    // first card of the row; it does not choose it.
    if (shownViews.empty() || !CanAcceptInput() || selectedIndex >= 0) return;
    if (IsDirectionPressed() || InputManager::IsPressed(0, "Confirm")) shownViews.front()->Highlight();
}

void ScheduleScreen::OnPress(const UiItemEventRecord& event) {
    if (!IsIn(Stage::Interactive)) return;
    if (const auto card = FindByObject(shownViews, event.sender)) return OnCardPress(*card, event.kind);
    // All else has keys of its own, and must not keep the arrows from the cards.
    UiPageManager::SetPageFocus(itemGroup, nullptr);
    if (const auto popup = FindByObject(popups, event.sender)) return OnPopupPress(*popup, event.kind);
    if (IsFrom(event, slidePanel) && ExitPrompt().IsWayBack(event.kind)) {
        slidePanel->list->Press(PressCode::Cancel);
        Leave(nullptr);
    } else if (IsConfirm(event.kind)) {
        OnConfirm(event);
    }
}

void ScheduleScreen::OnCardPress(ScheduleSlotView& card, UiEventKind code) {
    if (IsApproach(code)) OnSlotViewPoint(card, code);
    if (code == UiEventKind::Deselect) card.TakePopup();
    if (IsConfirm(code)) Leave(&card);
}

void ScheduleScreen::OnSlotViewPoint(ScheduleSlotView& card, UiEventKind code) {
    // The pointer only selects the card here, and the cursor is left to the other kinds of
    // approach, such as Select. Highlight has its own pulse, and pulseLock keeps a Select that
    // comes with it from bouncing the pin twice.
    if (code == UiEventKind::PointerEnter || code == UiEventKind::PointerDown) return card.Highlight();
    if (code == UiEventKind::Select) card.popup->Pulse();
    MoveCursorTo(card);
}

void ScheduleScreen::OnPopupPress(const SchedulePopup& popup, UiEventKind code) {
    // A pin that was never dealt still has -1 and belongs to no card. For the others value is the
    // index into the row, so pointing at a pin or clicking it works on its card.
    if (popup.value < 0) return;
    ScheduleSlotView& card = *At(shownViews, popup.value);
    if (IsApproach(code)) card.Highlight();
    if (code == UiEventKind::Click) Leave(&card);
}

void ScheduleScreen::OnConfirm(const UiItemEventRecord& event) {
    if (IsFrom(event, shortcut)) {
        shortcut->Press(PressCode::Confirm);
        // This way skips Leave, so the cards stay where they are, and the hub can go on with them
        // if the album does not open.
        OnHookClosed();
    } else if (IsFrom(event, switchPart)) {
        // The mist first closes here; StepBackdropHide waits until it has, clears it again and
        // goes back to Interactive.
        MenuBackdrop::ShowFixed(LaneWindows::mistSeconds);
        AudioSystem::PlayCueAny("bell");
        GoTo(Stage::BackdropHide);
    } else if (shownViews.empty() &&
               (IsFrom(event, character->pressablePart) || IsFrom(event, characterPart))) {
        characterPart->Press(PressCode::Confirm);
        character->PickIdle();
    }
}

void ScheduleScreen::MoveCursorTo(const ScheduleSlotView& card) {
    const Vector3 target = card.transform->LocalPosition() + Vector3{0, 64, 0};
    // For the first card the cursor jumps to the x and fades in, with its y untouched; later it
    // glides to the target. This has to be tested before selectedIndex is overwritten below.
    if (selectedIndex < 0) {
        TransformExt::SetLocalPositionX(*cursorMarker->transform, target.x);
        DisplayAnim::PlayFade(*cursorMarker, 1, pinFadeSeconds);
    } else {
        Tweens::LocalPosition(*cursorMarker->transform, target, 0.2f).LinkTo(gameObject);
    }
    selectedIndex = card.recordIndex;
}

void ScheduleScreen::StepBackdropHide() {
    if (MenuBackdrop::IsTransitioning()) return;
    if (Entering())
        MenuBackdrop::Hide(LaneWindows::mistSeconds);
    else
        GoTo(Stage::Interactive);
}

// Going.

void ScheduleScreen::OnHookResult(int result) {
    if (result == 0) OnHookClosed();
}

void ScheduleScreen::OnHookClosed() {
    alternativeExit = true;
    GoTo(Stage::BackdropShow);
}

void ScheduleScreen::Leave(const ScheduleSlotView* chosen) {
    int turn = 0;
    for (const auto& card : shownViews) {
        // The chosen card and its pin stay in place and take no turn. If the second of three is
        // chosen, the first leaves after 0.2 seconds and the third after 0.26.
        if (card.Get() == chosen) continue;
        const float delay = DelayOfTurn(turn++);
        card->SlideOut(cardSlideSeconds, delay);
        card->popup->Close(pinFadeSeconds, delay);
    }
    // From here on this is the choice and no longer the cursor's place: StepLaunch plays the scene
    // of this card, or opens the start menu at -1.
    selectedIndex = chosen ? chosen->recordIndex : -1;
    // The choice is written down only if there is a table and a card was chosen. Without a table
    // the scene is played all the same.
    if (VariableTable* variables = SystemManager::GetVariableTable(); variables && chosen) {
        variables->SetInt(choiceIndexVariable, chosen->record.variableIndex);
        variables->SetLong(choiceValueVariable, chosen->record.value);
    }
    DisplayAnim::PlayMaterialFade(*cursorMarker, 0, pinFadeSeconds);
    slidePanel->Close();
    UiPageManager::SetMenuInputEnabled(false);
    GoTo(Stage::Leave);
}

void ScheduleScreen::StepBackdropShow() {
    if (MenuBackdrop::IsTransitioning()) return;
    if (Entering())
        MenuBackdrop::ShowFixed(LaneWindows::mistSeconds);
    else
        GoTo(Stage::Launch);
}

void ScheduleScreen::StepLaunch() {
    UiPageManager::SetMenuInputEnabled(true);
    // alternativeExit is asked first because on the way to the album selectedIndex may still hold
    // the card the cursor stood on, which nobody has chosen.
    if (!alternativeExit && selectedIndex >= 0) {
        LaneWindows::PlayScene(At(shownViews, selectedIndex)->record.name, LaneWindows::hub);
        return Finish();
    }
    pendingPage = LaneWindows::Open(alternativeExit ? LaneWindows::album : startMenuWindow);
    // The page is held while it is being built; StepWaitWindow lets it go once it is ready.
    if (pendingPage) pendingPage->hold = true;
    GoTo(Stage::WaitWindow);
}

void ScheduleScreen::StepWaitWindow() {
    if (pendingPage) {
        if (!pendingPage->IsBuilt()) return;
        if (const auto menu = pendingPage->content.As<UiScreenE>()) menu->Screen()->SetResumeAtEntryOne(true);
        pendingPage->hold = false;
    }
    const bool hasFailed = !pendingPage || pendingPage->IsEmpty();  // the log says why
    // The exchange clears the flag, so that a later launch is not taken for the album again. Only
    // a failed album leads back to the hub; a failed start menu ends the screen like a page that
    // opened.
    if (hasFailed && std::exchange(alternativeExit, false)) return GoTo(Stage::BackdropHide);
    Finish();
}

void ScheduleScreen::Finish() {
    busy = false;
    GoTo(Stage::Finished);
}

}  // namespace mirelane
