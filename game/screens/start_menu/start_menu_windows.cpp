// The windows that the start menu opens, and the way back from them.
#include <string>
#include <utility>

#include "engine/motion/sequence.h"
#include "game/core/scene/ui_screen_d.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/common/menu_windows.h"
#include "game/screens/options/i_options_menu.h"
#include "game/screens/saves/thumbnail_list_screen.h"
#include "game/screens/shadows/i_menu_scene.h"
#include "game/screens/start_menu/start_menu_screen.h"

namespace mirelane {

// Takes the player through a door into another window and sets the menu up again afterwards.
// OpenWindow remembers the door, opens the window on hold and covers the menu; WaitForWindow
// releases the window once it has arrived and hands it what it needs. The closed callback leads to
// Return, which reads page and entry from the same door. So `door` must be set before any of these
// steps, and a way back that opened no window sets it first.
void StartMenuScreen::Leave() {
    door = StartMenuDoors::Find(0, StartMenuDoors::hub);
    CloseMenuWindow(door->window);
    UiPageManager::SetMenuInputEnabled(false);
    MenuBackdrop::ShowFixed(backdropTime);
    GoTo(Stage::Leaving);
}

void StartMenuScreen::OpenWindow(const StartMenuDoor& through, bool resumes) {
    using enum StartMenuDoor::Cover;
    door = &through;
    resumeIntoEntryFour = resumes;
    // Menu scenes are asked about first and get the static callback whatever their cover is.
    // Behind Mist the menu finishes, so other windows there have no callback to return by.
    WindowRegistry::Callback closed;
    if (door->kind == StartMenuDoor::Kind::MenuScene)
        closed = &OnMenuSceneClosed;
    else if (door->cover != Mist)
        closed = Bind(this, &StartMenuScreen::OnWindowClosed);
    openWindow = WindowRegistry::Open(door->window, menuSortOrder, {}, std::move(closed));
    // Leaves before the covers and before the input is switched off, so a failed opening has
    // neither to undo.
    if (!openWindow) {
        Log::Error("there is no window " + std::string(door->window), this);
        return GoTo(Stage::WindowFailed);
    }
    if (door->cover == Fade) UiPageManager::FadeOut(-1);
    if (door->cover == Shutters) MenuBackdrop::ShowByTimeOfDay(backdropTime);
    if (door->cover == Doors) MenuBackdrop::ShowDayOrNight(backdropTime);
    UiPageManager::SetMenuInputEnabled(false);
    // Keeps the window back until WaitForWindow lets it go.
    openWindow->hold = true;
    GoTo(Stage::WindowComing);
}

void StartMenuScreen::WaitForWindow() {
    const Arrival arrival = CheckArrival(openWindow);
    if (arrival == Arrival::Failed) return GoTo(Stage::WindowFailed);  // the log says why
    if (arrival == Arrival::Pending || MenuBackdrop::IsShown()) return;
    openWindow->hold = false;
    // The stage is changed before the window is handed anything, since OnWindowClosed ignores a
    // close that doesn't find WindowOpen.
    GoTo(door->cover == StartMenuDoor::Cover::Mist ? Stage::Finish : Stage::WindowOpen);
    HandOver(*openWindow->content->gameObject);
}

void StartMenuScreen::HandOver(GameObject& window) {
    if (door->kind == StartMenuDoor::Kind::MenuScene) {
        // The group travels with the scene, and OnMenuSceneClosed takes it out again to find this
        // screen.
        if (const auto scene = window.GetComponent<IMenuScene>()) scene->SetCarriedValue(itemGroup);
    } else if (const auto options = window.GetComponent<IOptionsMenu>()) {
        options->SetDefaultMode();
        // The exchange empties resumePayload, so the settings are handed over once.
        if (resumeIntoEntryFour) options->SetPendingData(std::exchange(resumePayload, {}));
    }
}

// The way back.

void StartMenuScreen::OnWindowClosed(GameObject& window) {
    // A close in another stage, for instance after the menu has gone on to Finish, must not bring
    // the page back.
    if (!IsIn(Stage::WindowOpen)) return;
    if (door->kind == StartMenuDoor::Kind::Options &&
        RequireComponent<IOptionsMenu>(window.GetTransform())->IsChangingLanguage()) {
        itemGroup->releasesAssets = false;
        return Finish();  // now: what covers it from here on leaves it no step
    }
    Return();
}

// Is bound to no screen, so it finds the menu through the value that the scene carries. Anything
// but a UiScreenE there throws, as the menu would otherwise wait in WindowOpen without end.
void StartMenuScreen::OnMenuSceneClosed(GameObject& window) {
    Log::Info("back from " + window.name + " to the start menu");
    const auto scene = RequireComponent<IMenuScene>(window.GetTransform());
    const auto menu = scene->GetCarriedValue().As<UiScreenE>();
    if (!menu) throw NullReference(window.ToText() + " doesn't know the way back to the start menu");
    menu->Screen()->OnWindowClosed(window);
}

// Leaves page, theme and backdrop as they are, unlike Return.
void StartMenuScreen::ResumeAfterMenuScene() {
    PointAtSelectedEntry(lateCursor);
    GoTo(Stage::Idle);
}

void StartMenuScreen::Return() {
    // The door decides where the menu resumes, whatever was selected last. ReturnToEntryOne relies
    // on this.
    currentPage = door->page;
    selectedEntry = door->entry;
    // A door with Fade put up no backdrop, so there is none to take down.
    if (door->cover != StartMenuDoor::Cover::Fade) MenuBackdrop::Hide(backdropTime);
    ShowPage(false);
    if (door->kind == StartMenuDoor::Kind::Options) {
        ShowToggle();
        ResolveThemeIndex();
    }
    if (currentPage == pageCount - 1) {
        sequenceHost->pressedThisFrame = true;  // without a sound
        sequenceHost->OnMenuSelect();
        SelectedItem().OnMenuDeselect();
        // Keeps the entry by value, so that a change of selectedEntry before the sequence
        // completes doesn't matter. With four pages this concerns page 3.
        const auto select = [this, entry = selectedEntry] { SelectDeferred(entry); };
        Sequence().AppendInterval(0).OnComplete(Bind(this, select)).LinkTo(gameObject);
    } else {
        PointAtSelectedEntry(lateCursor);
    }
    ResumeTheme();
    menuAnimator->Play("return");
    GoTo(Stage::Idle);
}

void StartMenuScreen::SelectDeferred(int entry) {
    selectedEntry = entry;
    SelectedItem().pressedThisFrame = true;
    sequenceHost->OnMenuDeselect();
    PointAtSelectedEntry(lateCursor);
    SelectedItem().SetStyle(true, true, true);
}

void StartMenuScreen::ReturnToEntryOne() {
    door = StartMenuDoors::Find(0, StartMenuDoors::hub);
    // Return shows the toggle for the options alone, so this way has to do it itself.
    ShowToggle();
    RestStartButton();
    Return();
}

/// What still plays, or falls, goes on undisturbed.
void StartMenuScreen::ResumeTheme() {
    EffectManager::PlaySelectedCue();
    EffectManager::ApplyTo(transform);
}

void StartMenuScreen::ReturnFromExtraWindow(GameObject& window) {
    // After a finished load the menu isn't brought back: the step counter moves on, and neither
    // the buttons nor Idle return.
    if (RequireComponent<UiScreenF>(window.GetTransform())->controller->loadDone) {
        itemGroup->fadeInAfterClose = false;
        ++steps[1];
        return;
    }
    constexpr float slowly = 5;
    for (const auto& button : extraButtons) button->SlideIn(slowly, 0);
    GoTo(Stage::Idle);
}

void StartMenuScreen::OpenHookWindow(GameObject& window) {
    const auto hook = UiScreenD::HookOf(window);
    if (!hook->GetStayClosed()) WindowRegistry::Open(startMenuWindow, menuSortOrder);
    // The wish to stay closed holds for one closing and is then cleared.
    hook->SetStayClosed(false);
}

}  // namespace mirelane
