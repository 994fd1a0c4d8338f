/*
 * Runs the porch menu as a chain of stages, with one step in each Tick. Presses count in Interact;
 * a choice slides the other markers away, and AwaitChoice then goes by `selected` to open a window
 * or to fade out for the story. The closed callbacks of those windows bring the markers back or
 * move the stages on, to the story or the start menu. Every way back leads through ReturnMarkers
 * to Interact, which takes no input until the markers stand still.
 */
#include "game/screens/porch/marker_menu_screen.h"

#include <algorithm>
#include <array>
#include <string>
#include <string_view>

#include "game/audio/sound_api.h"
#include "game/core/system_api.h"
#include "game/input/input_manager.h"
#include "game/message/history/entry_store.h"
#include "game/platform/system_manager.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/common/menu_windows.h"
#include "game/screens/options/i_options_menu.h"
#include "game/screens/saves/thumbnail_list_screen.h"
#include "game/screens/start_menu/start_menu_screen.h"

namespace mirelane {
namespace {

const Registered<MarkerMenuScreen> registeredMarkerMenuScreen;
const Registered<MarkerMenuGroup> registeredMarkerMenuGroup;

enum MarkerKey { reading, goOn, beginAnew };

constexpr std::string_view subWindowName = "reading";
constexpr std::array arrows{InputButton::Up, InputButton::Down, InputButton::Left, InputButton::Right};
constexpr float slideTime = 0.5f, slideStagger = 0.06f, slowSlideTime = 5, musicFadeTime = 1;

/// The player's theme plays on; without one, the first.
std::string MusicName() {
    const std::string theme = EffectManager::GetSelectedName();
    return theme.empty() ? std::string(EffectManager::names.front()) : theme;
}

}  // namespace

void MarkerMenuScreen::Describe(Description& d) {
    d.Field("items", &MarkerMenuScreen::items);
    d.Field("markers", &MarkerMenuScreen::markers);
    d.Field("story", &MarkerMenuScreen::story);
    d.Method("ChooseEntry0", &MarkerMenuScreen::ChooseEntry0);
    d.Method("ChooseEntry1", &MarkerMenuScreen::ChooseEntry1);
    d.Method("ChooseEntry2", &MarkerMenuScreen::ChooseEntry2);
    d.Method("Close", &MarkerMenuScreen::Close);
}

void MarkerMenuScreen::Tick(float) {
    switch (Current<Stage>()) {
        case Stage::Start:
            SoundApi::PlayBgm(MusicName(), true, 0, 0, 0, 1);
            UiPageManager::FadeIn(-1);
            GoTo(Stage::Enter);
            break;
        case Stage::Enter:
            // The slide waits for the fade to end, so that the markers don't come up unseen behind
            // it.
            if (UiPageManager::IsBusy()) break;
            UiPageManager::SetMenuInputEnabled(true);
            SlideInAll();
            GoTo(Stage::Interact);
            break;
        case Stage::Interact: Interact(); break;
        case Stage::AwaitChoice: AwaitChoice(); break;
        case Stage::PrepareSubWindow: PrepareSubWindow(); break;
        case Stage::SavesOpen: WatchSaves(); break;
        case Stage::AwaitStory:
            if (!UiPageManager::IsBusy()) LeaveForStory();
            break;
        case Stage::AwaitExit:
            if (!UiPageManager::IsBusy()) GoTo(Stage::OpenNext);
            break;
        case Stage::OpenNext: OpenNext(); break;
        case Stage::SubWindowOpen:
        case Stage::Done: break;
    }
    // Runs in every stage, after the stage's own step, so a slide begun in this frame also
    // advances in it. Without it the markers would count as moving for good, and Interact would
    // never take a key.
    UpdateMarkers();
}

// The player's turn.

void MarkerMenuScreen::Interact() {
    // ReturnMarkers enters this stage while the markers are still on their way, so input stays
    // shut until they have arrived.
    if (IsAnyMarkerMoving()) return;
    itemGroup->SetPageInputAllowed(true);
    if (!IsOwnerPageHidden()) return;  // a question above it has the keys
    UiPageManager::SetMenuInputEnabled(true);
    // Cancel is tested before the arrows. While the pointer is held it does nothing, and it keeps
    // the arrows of that frame from acting too.
    if (InputManager::IsPressed(0, "Cancel")) {
        if (!UiPageManager::IsPointerHeld()) Close();
    } else if (CanAcceptInput() && InputManager::IsAnyPressed(arrows)) {
        At(items, 0)->OnMenuSelect();
    }
}

void MarkerMenuScreen::OnPress(const UiItemEventRecord& event) {
    if (const auto item = FindByObject(items, event.sender)) HandleItemCode(*item, event.kind);
}

void MarkerMenuScreen::HandleItemCode(UiButtonItem& item, UiEventKind code) {
    // Events that come while the markers leave or a window opens are dropped, so one choice can't
    // be followed by a second.
    if (!IsIn(Stage::Interact)) return;
    // Other events than Submit get None, which matches neither South nor East below, so a stale
    // binding can't confirm or cancel.
    const InputButton button =
        code == UiEventKind::Submit ? item.pageOwner->lastBindingButton : InputButton::None;
    if (code == UiEventKind::PointerEnter) {
        item.OnMenuSelect();
    } else if (code == UiEventKind::Select) {
        SelectItem(item, true);
    } else if (code == UiEventKind::Click || button == InputButton::South) {
        item.Press(PressCode::Confirm);
        item.SendCode(code);
        SelectItem(item, true);
    } else if (button == InputButton::East) {
        item.Press(PressCode::Cancel);
        Close();
    }
}

void MarkerMenuScreen::SelectItem(const UiButtonItem& item, bool recordIndex) {
    if (recordIndex) selected = item.index;
    UiPageManager::SetPageFocus(itemGroup, item.menuItem);
}

// The key decides which marker stays in view. It isn't stored: AwaitChoice reads `selected`, which
// SelectItem has to set.
void MarkerMenuScreen::Choose(int key) {
    SlideOutExcept(key);
    GoTo(Stage::AwaitChoice);
}

void MarkerMenuScreen::AwaitChoice() {
    if (selected == reading) {
        // The sub-window waits until the other markers are gone, whereas the two other choices go
        // on at once.
        if (!IsAnyMarkerMoving()) OpenSubWindow(false);
    } else if (selected == goOn) {
        // Set before the window opens, because the saves screen reads the mode when it starts.
        SaveApi::SetScreenMode(SaveManager::ScreenMode::Load);
        // Not by its number, which would have it lie under the menus.
        subWindow =
            WindowRegistry::OpenWindow(At(WindowManager::Instance()->windows, WindowId::Load), menuSortOrder,
                                       {}, Bind(this, &MarkerMenuScreen::OnSubWindowClosedF));
        UiPageManager::FadeOut(-1);
        GoTo(Stage::SavesOpen);
    } else if (selected == beginAnew) {
        UiPageManager::FadeOut(-1);
        GoTo(Stage::AwaitStory);
    }
}

// Drops the selection and then leaves for the start menu. The group is reached through the
// selected marker, so it must be cleared before `selected` becomes -1.
void MarkerMenuScreen::Close() {
    if (selected >= 0) {
        UiMenuItemGroup& group = *At(markers, selected)->item->menuItem->ownerGroup;
        group.SetCurrent(nullptr);
        group.RefreshAll();
        selected = -1;
        UiPageManager::SetPageFocus(itemGroup, nullptr);
    }
    itemGroup->SetPageInputAllowed(true);
    UiPageManager::FadeOut(-1);
    // No item has the index -1, so no marker is spared.
    SlideOutExcept(-1);
    GoTo(Stage::AwaitExit);
}

void MarkerMenuScreen::OpenNext() {
    // A start menu that is already open is kept, and no second one is laid over it.
    if (!StartMenuScreen::FindOpen()) WindowRegistry::Open(startMenuWindow, menuSortOrder);
    EndIn(Stage::Done);
}

// Markers.

void MarkerMenuScreen::SlideInAll() {
    float place = 0;
    // Each marker starts a little after the one before: the first three wait 0, 0.06 and 0.12
    // seconds.
    for (const auto& marker : markers) marker->SlideIn(slideTime, place++ * slideStagger);
}

void MarkerMenuScreen::SlideOutExcept(int key) {
    float place = 0;
    for (const auto& marker : markers) {
        if (marker->item->index != key) marker->SlideOut(slideTime, place * slideStagger);
        // The marker that stays still takes its place in the order. With key 1 the others leave
        // after 0 and 0.12 seconds.
        ++place;
    }
    // Interact turns the input on again once the markers are back.
    UiPageManager::SetMenuInputEnabled(false);
}

void MarkerMenuScreen::ReturnMarkers(float seconds) {
    for (const auto& marker : markers) marker->SlideIn(seconds, 0);
    GoTo(Stage::Interact);
}

bool MarkerMenuScreen::IsAnyMarkerMoving() const {
    return std::ranges::any_of(markers, [](const auto& marker) { return marker->IsMoving(); });
}

void MarkerMenuScreen::UpdateMarkers() {
    for (const auto& marker : markers) marker->Advance(frameTime);
}

// Windows.

void MarkerMenuScreen::OpenSubWindow(bool option) {
    subWindow = WindowRegistry::Open(subWindowName, menuSortOrder, {},
                                     Bind(this, &MarkerMenuScreen::OnSubWindowClosedC));
    if (!subWindow) {
        Log::Error("there is no window " + std::string(subWindowName), this);
        WindowRegistry::TellOfFailure(menuSortOrder);
        return ReturnFromFailure();
    }
    UiPageManager::FadeOut(-1);
    UiPageManager::SetMenuInputEnabled(false);
    subWindow->hold = true;
    // Kept for PrepareSubWindow, since the window's page may not have arrived yet.
    handsPayloadOver = option;
    GoTo(Stage::PrepareSubWindow);
}

// Is asked again each frame while the window is pending. The mode and the payload are handed over
// before the hold ends, so the window doesn't start without them.
void MarkerMenuScreen::PrepareSubWindow() {
    const Arrival arrival = CheckArrival(subWindow);
    if (arrival == Arrival::Failed) return ReturnFromFailure();
    if (arrival == Arrival::Pending) return;
    if (const auto options = subWindow->GetPageComponent<IOptionsMenu>()) {
        options->SetDefaultMode();
        if (handsPayloadOver) options->SetPendingData(payload);
    }
    subWindow->hold = false;
    GoTo(Stage::SubWindowOpen);
}

/// Their closed callback advances the sub-step when a save was read.
void MarkerMenuScreen::WatchSaves() {
    // The sub-step is looked at first, so a finished load counts before anything the arrival check
    // says of a window that has closed.
    if (steps[1] > 0)
        LeaveForStory();
    else if (CheckArrival(subWindow) == Arrival::Failed)
        ReturnFromFailure();
}

void MarkerMenuScreen::ReturnFromFailure() {
    // The screen may have been faded out for the window, so it has to be brought back before the
    // markers can be seen.
    UiPageManager::FadeIn(-1);
    ReturnMarkers(slideTime);
}

void MarkerMenuScreen::OnSubWindowClosedC(GameObject& window) {
    // Normally the markers are back at once, in 0 seconds. A change of language leaves by way of
    // the start menu instead.
    if (!RequireComponent<IOptionsMenu>(window.GetTransform())->IsChangingLanguage()) return ReturnMarkers();
    itemGroup->releasesAssets = false;
    GoTo(Stage::OpenNext);
}

void MarkerMenuScreen::OnSubWindowClosedF(GameObject& window) {
    // Closed without a load, the saves give way to markers that take 5 seconds to return. After a
    // load the sub-step is raised, and WatchSaves leaves in a later Tick.
    if (!RequireComponent<UiScreenF>(window.GetTransform())->controller->loadDone)
        return ReturnMarkers(slowSlideTime);
    itemGroup->fadeInAfterClose = false;
    ++steps[1];
}

// The story.

void MarkerMenuScreen::LeaveForStory() {
    itemGroup->fadeInAfterClose = false;  // the story appears by itself
    busy = false;
    // The stage is final before the story opens, so another Tick can't open it twice.
    GoTo(Stage::Done);
    OpenStory(story);
}

// Static, so it needs no porch. The history is emptied before the scene is asked for, so that none
// of the scene's own entries are lost.
void MarkerMenuScreen::OpenStory(const std::string& scene) {
    StartMenuScreen::Dismiss();
    SoundApi::StopBgm(musicFadeTime);
    ResetHistory();
    SystemApi::OpenWindowAsync(scene, "", &OnHookDone);
}

void MarkerMenuScreen::OnHookDone(GameObject& window) {
    StartMenuScreen::OpenHookWindow(window);
    With<SystemManager>(&SystemManager::SaveOrTell);  // what the story has booked
}

void MarkerMenuScreen::ResetHistory() { EntryStore::Initialise(); }

}  // namespace mirelane
