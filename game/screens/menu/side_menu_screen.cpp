/*
 * Runs the side menu as a machine of stages and sorts pointer, key and gesture events onto it.
 * Tick takes one step a frame: Begin leads to Show or straight into the options, Show slides the
 * panel in, Input takes presses, and Hide slides the panel out before Closed ends the screen.
 * While the options or the question are open, the callbacks of those windows lead on. Menu input
 * is switched along with the stages: on when the panel comes in or the options close normally, off
 * under the options and on the way out.
 */
#include "game/screens/menu/side_menu_screen.h"

#include <algorithm>

#include "engine/app/screen.h"
#include "engine/input/input.h"
#include "game/animation/transform_ext.h"
#include "game/core/scene/ui_screen_d.h"
#include "game/core/system_api.h"
#include "game/platform/saves/save_manager.h"
#include "game/screens/menu/confirm_window.h"
#include "game/screens/menu/menu_hotkey_handler.h"
#include "game/screens/options/options_menu_screen.h"
#include "game/ui/menus/ui_menu_item_group.h"

namespace mirelane {
namespace {

const Registered<SideMenuScreen> registeredSideMenuScreen;
const Registered<SideMenuGroup> registeredSideMenuGroup;

constexpr int closingEntry = 2;
constexpr float widestSwipeAngle = 20;

/// A finger that is lifted, or a mouse that slips over the window's edge, has not gone back to the story.
bool IsNowhere(const PointerEvent& pointer) {
    // With no mouse present, the touch test alone decides.
    const auto& mouse = Input::Now().mouse;
    return pointer.type == PointerType::Touch || (mouse && !mouse->isInWindow);
}

}  // namespace

void SideMenuScreen::Describe(Description& d) {
    d.Field("panel", &SideMenuScreen::panel);
    d.Field("Entries", &SideMenuScreen::Entries);
    d.Field("HiddenOffsetX", &SideMenuScreen::HiddenOffsetX);
    d.Field("SlideDuration", &SideMenuScreen::SlideDuration);
    d.Field("SwipeMinLength", &SideMenuScreen::SwipeMinLength);
    d.Field("SwipeMinPoint", &SideMenuScreen::SwipeMinPoint);
    d.Field("returnWindow", &SideMenuScreen::returnWindow);
    d.Method("OpenOptionsWindow", &SideMenuScreen::OpenOptionsWindow);
    d.Method("OpenConfirmWindow", &SideMenuScreen::OpenConfirmWindow);
    d.Method("Close", &SideMenuScreen::Close);
    d.Method("SetScreenFlag", &SideMenuScreen::SetScreenFlag);
    d.Method("ClearScreenFlag", &SideMenuScreen::ClearScreenFlag);
}

void SideMenuScreen::Awake() {
    MenuScreen::Awake();
    GameObject& object = *Require(panel, *this, "panel")->gameObject;
    ScreenView = &gameObject->GetOrAddComponent<ViewComponent>();
    PanelTweens = &object.GetOrAddComponent<TweenPresets>();
    UiMenuItem& links = object.GetOrAddComponent<UiMenuItem>();
    links.Binding(InputButton::Left).enabled = true;
    links.Binding(InputButton::Right).enabled = false;
}

void SideMenuScreen::Start() {
    RebuildItemMaps();
    // The panel begins at its hidden place and transparent, so that the first slide in has
    // somewhere to start from.
    TransformExt::SetLocalPositionX(*panel->transform, HiddenOffsetX);
    panel->view->SetAlphaFactor(0);
    ScreenView->SetAlphaFactor(0);
}

void SideMenuScreen::SetScreenFlag() { SystemApi::SetViewFlag(true); }
void SideMenuScreen::ClearScreenFlag() { SystemApi::SetViewFlag(false); }

// The steps.

void SideMenuScreen::Tick(float deltaTime) {
    switch (Current<Stage>()) {
        case Stage::Begin: Begin(); break;
        case Stage::Show: StepShow(); break;
        case Stage::Input: StepInput(); break;
        case Stage::OptionsWindow: StepOptionsWindow(); break;
        case Stage::Return: StepReturn(); break;
        case Stage::Hide: StepHide(); break;
        case Stage::Closed: StepClosed(); break;
        default: break;  // a window's closing leads on
    }
    // Ticked after the step, so a slide that the step has just begun already moves in this frame.
    PanelTweens->Tick(deltaTime);
}

// Going in means offset 0 and alpha 1, going out means HiddenOffsetX and alpha 0. The view of the
// whole screen is raised at once on the way in and isn't lowered on the way out; only the panel
// fades.
void SideMenuScreen::Slide(bool in, float seconds) {
    if (in) ScreenView->SetAlphaFactor(1);
    PanelTweens->MoveTo({.duration = seconds}, in ? 0 : HiddenOffsetX);
    PanelTweens->FadeTo({.duration = seconds}, in ? 1 : 0);
}

void SideMenuScreen::Begin() {
    // With settings pending, the panel is put in place without a slide and Show is passed over, so
    // that the options open above a menu that already stands.
    if (!PendingSettings) return GoTo(Stage::Show);
    Slide(true, 0);
    OpenOptionsWindow();
}

void SideMenuScreen::StepShow() {
    if (Entering()) {
        Slide(true, SlideDuration);
        UiPageManager::SetMenuInputEnabled(true);
    }
    // The entering step runs into this test too, unlike the one in StepHide, so the tweens must
    // count as playing as soon as Slide has started them.
    if (!PanelTweens->IsPlaying()) GoTo(Stage::Input);
}

void SideMenuScreen::StepInput() {
    if (!CanAcceptInput() || !IsDirectionPressed()) return;
    // The entry that the same press has just left is still lit.
    const auto selected = std::ranges::find_if(Entries, [](const auto& entry) {
        return entry->highlighted && entry->menuItem->ownerGroup->currentItem == entry->menuItem;
    });
    // If no lit entry is also the current one of its group, the press does nothing here.
    if (selected != Entries.end()) (*selected)->OnMenuSelect();
}

void SideMenuScreen::StepReturn() {
    // SaveAndCover returns while the cover is still rising; the rest of the wait happens here,
    // frame by frame.
    if (UiPageManager::IsBusy()) return;
    MenuHotkeyHandler::LeaveStoryFor(returnWindow);
    GoTo(Stage::Closed);
}

void SideMenuScreen::Close() {
    // Input goes off before the slide begins, so that the menu takes nothing more while it moves
    // out.
    UiPageManager::SetMenuInputEnabled(false);
    GoTo(Stage::Hide);
}

void SideMenuScreen::StepHide() {
    if (Entering()) return Slide(false, SlideDuration);
    if (!PanelTweens->IsPlaying()) GoTo(Stage::Closed);
}

void SideMenuScreen::StepClosed() { EndIn(Stage::Finished); }

// What the player does.

bool SideMenuScreen::OnItemEvent(const UiItemEventRecord& event) {
    // Whoever knows the way is choosing already. No entry is taken before the panel stands.
    const bool isHeard = IsIn(Stage::Input) || (IsIn(Stage::Show) && IsApproach(event.kind));
    // During Show only approaching events get through; in the stages other than Show and Input the
    // answer is false.
    return isHeard && MenuScreen::OnItemEvent(event);
}

void SideMenuScreen::OnPress(const UiItemEventRecord& event) {
    // The senders are tried in turn: an entry, then the panel, then the first active item, whose
    // relays hold the positions of a gesture. An exit that IsNowhere accounts for skips the
    // panel's branch, so lifting a finger doesn't close the menu.
    if (const auto entry = FindByObject(Entries, event.sender)) return PressEntry(*entry, event.kind);
    const bool isGone = event.kind == UiEventKind::PointerExit && IsNowhere(event.pointer);
    if (IsFrom(event, panel) && !isGone) return PressPanel(event.kind);
    if (!IsFrom(event, GetFirstActiveItem())) return;
    const Transform& cursor = event.sender->GetTransform();
    if (event.kind == UiEventKind::Swipe) CheckSwipe(*RequireComponent<UiItemEventRelayA>(cursor));
    if (event.kind == UiEventKind::Tap) CheckTap(*RequireComponent<UiItemEventRelayC>(cursor));
}

void SideMenuScreen::PressEntry(UiThemedButton& entry, UiEventKind code) {
    // A pointer that enters only selects the entry. A confirming event is also sent on to the
    // button and makes the entry the remembered one, while a Select just moves the focus.
    if (code == UiEventKind::PointerEnter) entry.OnMenuSelect();
    if (IsConfirm(code)) entry.SendCode(code);
    if (IsConfirm(code) || code == UiEventKind::Select) FocusEntry(entry, true);
}

void SideMenuScreen::FocusEntry(const UiThemedButton& entry, bool remember) {
    if (remember) CurrentEntryId = entry.index;
    UiPageManager::SetPageFocus(itemGroup, entry.menuItem);
}

void SideMenuScreen::PressPanel(UiEventKind code) {
    // The pointer also leaves it when a window comes between them, and then the player means to come back.
    if (code == UiEventKind::PointerExit && IsOwnerPageHidden() && !WindowRegistry::IsWindowComing()) Close();
    if (code != UiEventKind::Submit) return;

    // The buttons that cancel close it at once; any other first takes the keys to the way out.
    if (Entries.size() <= closingEntry) ThrowIndex(closingEntry, Entries.size());
    // Reading entry 2 needs at least three entries; the check above stops a shorter list before
    // the unchecked index is used.
    UiThemedButton& wayOut = *Entries[closingEntry];
    const InputButton button = panel->pageOwner->lastBindingButton;
    const bool cancels =
        button == InputButton::East || button == InputButton::West || button == InputButton::North;
    // The exchange returns the old entry and stores the way out in one go. Say the way out has
    // index 2 and CurrentEntryId is 0: a button that doesn't cancel selects the way out and
    // returns, and the next press finds 2 and closes the menu. A cancelling button closes it the
    // first time.
    if (std::exchange(CurrentEntryId, wayOut.index) != closingEntry && !cancels) return wayOut.OnMenuSelect();
    wayOut.Press(cancels ? PressCode::Cancel : PressCode::Submitted);
    Close();
}

void SideMenuScreen::CheckSwipe(const UiItemEventRelayA& swipe) {
    const Vector2 end = swipe.currentPosition;
    // All four tests must hold. With the default minimum of 120, a swipe from (300, 200) to (440,
    // 220) is about 141 long and passes the length test, while one of 110 fails wherever it ends.
    // The absolute value lets it slant either way.
    if (end.x > SwipeMinPoint.x && end.y > SwipeMinPoint.y &&
        Length(end - swipe.startPosition) > SwipeMinLength &&
        std::abs(swipe.GetAngleDegrees()) < widestSwipeAngle)
        Close();
}

/// A pointer that never was on the menu can't leave it, but may click beside it.
void SideMenuScreen::CheckTap(const UiItemEventRelayC& tap) {
    // The screen's width less HiddenOffsetX is taken as the panel's left edge. At a width of 1920
    // and an offset of 500, a tap that starts left of 1420 closes the menu; where it ends doesn't
    // matter.
    if (tap.startPosition.x < Screen::Size().x - HiddenOffsetX) Close();
}

bool SideMenuGroup::HandleEvent(const UiItemEventRecord& event) {
    // No entry is taken before the panel stands, and none may sound as if it were.
    if (event.IsPress() && controller->IsIn(SideMenuScreen::Stage::Show)) return true;
    // This goes past the group's own handling, but the screen's test of the stage still applies.
    if (event.kind == UiEventKind::Swipe && IsCursor(event.sender)) return controller->OnItemEvent(event);
    return ControllerGroup::HandleEvent(event);
}

// The options.

void SideMenuScreen::OpenOptionsWindow() {
    // Kept in a member so that StepOptionsWindow can notice when the window has gone without its
    // callback.
    OptionsWindowPage =
        WindowManager::Open(WindowId::Options, Bind(this, &SideMenuScreen::OnOptionsWindowClosed));
    if (!OptionsWindowPage) return;
    OptionsWindowPage->builtCallback = Bind(this, &SideMenuScreen::OnOptionsWindowBuilt);
    UiPageManager::FadeOut(-1);
    UiPageManager::SetMenuInputEnabled(false);
    GoTo(Stage::OptionsWindow);
}

/// One that can't be built never says that it has closed.
void SideMenuScreen::StepOptionsWindow() {
    if (!OptionsWindowPage) GoTo(Stage::Input);
}

void SideMenuScreen::OnOptionsWindowBuilt(GameObject& window) {
    const auto options = RequireComponent<OptionsMenuScreen>(window.GetTransform());
    options->SetGameMenuMode();
    if (!PendingSettings) return;
    Entries.at(0)->OnMenuSelect();
    // The exchange empties the member, so options opened later from the same menu start without
    // these settings.
    options->SetPendingData(std::exchange(PendingSettings, {}));
}

void SideMenuScreen::OnOptionsWindowClosed(GameObject& window) {
    // An ordinary closing gives back the menu input that OpenOptionsWindow took away.
    if (!RequireComponent<UiScreenC>(window.GetTransform())->controller->openOnSecondTab) {
        UiPageManager::SetMenuInputEnabled(true);
        return GoTo(Stage::Input);
    }
    // The language changes. The story is put aside, and begun anew from there when that is done.
    SaveApi::SaveToMemoryA();
    itemGroup->releasesAssets = false;
    if (const auto hook = SystemApi::GetScreenComponent()) {
        // The flag is set before the closing is requested, so that it already stands when the
        // closing is dealt with.
        hook->SetStayClosed(true);
        hook->RequestClose();
    }
    GoTo(Stage::Closed);
}

// Back to the start menu.

void SideMenuScreen::OpenConfirmWindow() {
    // If the question doesn't open, the stage stays as it was and the menu goes on.
    if (WindowManager::Open(WindowId::Confirm, Bind(this, &SideMenuScreen::OnConfirmClosed)))
        GoTo(Stage::Confirm);
}

void SideMenuScreen::OnConfirmClosed(GameObject& window) {
    // After a yes the stage remains Confirm, for which Tick has no step, until the saving is done
    // and SaveAndReturn moves on to Return.
    if (RequireComponent<ConfirmWindow>(window.GetTransform())->IsConfirmed())
        SaveAndReturn();
    else
        GoTo(Stage::Input);
}

Task<> SideMenuScreen::SaveAndReturn() {
    co_await MenuHotkeyHandler::SaveAndCover();
    UiPageManager::SetMenuInputEnabled(false);
    GoTo(Stage::Return);
}

}  // namespace mirelane
