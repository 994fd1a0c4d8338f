/*
 * Runs a menu screen as a row of stages that Tick moves on, while presses on items count only in
 * Interactive. The first screen goes through Begin and Intro; one with a parent starts at FadeIn
 * and takes over when its view is there. Choosing an item opens its window: this screen waits in
 * HandOver, passes on its index and carried value, and fades its own view out, until the new
 * screen calls EnterCloseWait on it. `animating` and `transitionBusy`, set by the fades and the
 * frame, hold the stages back.
 */
#include "game/screens/shadows/menu_scene_screen.h"

#include <utility>

#include "game/audio/audio_system.h"
#include "game/audio/sound_api.h"
#include "game/input/input_manager.h"
#include "game/screens/common/menu_windows.h"
#include "game/screens/start_menu/start_menu_screen.h"

namespace mirelane {
namespace {

const Registered<MenuSceneScreen> registeredMenuSceneScreen;
const Registered<UiScreenI> registeredUiScreenI;
const Registered<MenuSceneView> registeredMenuSceneView;

constexpr int previewCount = 10;
constexpr int chooseCueSource = 2;
// `handOverSeconds` serves both the parent's fade out and the child's fade in, so the two cross
// within about the same second.
constexpr float overlaySeconds = 0.5f, handOverSeconds = 1, musicFadeSeconds = 1;

}  // namespace

// The strings name the members for the prefab, and some differ from the code: "closeOnBack" fills
// `panelMode`, and "exitPrompt" fills `exitPromptObject`. The frame's scales can't be set this
// way.
void MenuSceneScreen::Describe(Description& d) {
    OptionList::Describe(d);
    d.Field("overlayObjects", &MenuSceneScreen::overlayObjects);
    d.Field("previewHolder", &MenuSceneScreen::previewHolder);
    d.Field("previewSprites", &MenuSceneScreen::previewSprites);
    d.Field("sidePanel", &MenuSceneScreen::sidePanel);
    d.Field("exitPrompt", &MenuSceneScreen::exitPromptObject);
    d.Field("closeOnBack", &MenuSceneScreen::panelMode);
    d.Field("cursorTween", &MenuSceneScreen::cursorTween);
    d.Field("views", &MenuSceneScreen::views);
    d.Field("windows", &MenuSceneScreen::windows);
    d.Field("currentItem", &MenuSceneScreen::currentItem);
    d.Field("currentView", &MenuSceneScreen::currentView);
    d.Field("viewEnterTime", &MenuSceneScreen::viewEnterTime);
    d.Field("title", &MenuSceneScreen::title);
    d.Field("introOverlay", &MenuSceneScreen::introOverlay);
    d.Field("frameRoot", &MenuSceneScreen::frameRoot);
    d.Field("framePartsA", &MenuSceneScreen::framePartsA);
    d.Field("framePartsB", &MenuSceneScreen::framePartsB);
    d.Field("framePartsC", &MenuSceneScreen::framePartsC);
    d.Field("framePartsD", &MenuSceneScreen::framePartsD);
    d.Field("frameGraphic", &MenuSceneScreen::frameGraphic);
    d.Field("transitionTimeScale", &MenuSceneScreen::transitionTimeScale);
    d.Method("MoveCursor", &MenuSceneScreen::MoveCursor);
    d.Method("MovePrevious", &MenuSceneScreen::MovePrevious);
    d.Method("MoveNext", &MenuSceneScreen::MoveNext);
}

// The beginning.

void MenuSceneScreen::Awake() {
    OptionList::Awake();
    Require(entries, *this, "entries");
    Require(sidePanel, *this, "sidePanel");
    Require(currentItem, *this, "currentItem");
    Require(exitPromptObject, *this, "exitPrompt");
    currentItemView = RequireComponent<ViewComponent>(*currentItem);
    // Invisible until Start.
    currentItemView->SetAlphaFactor(0);
    selfView = RequireComponent<ViewComponent>(*this);
    selfView->SetAlphaFactor(1);
    overlayView = RequireComponent<ViewComponent>(At(overlayObjects, 0)->GetTransform());
    overlayView->SetAlphaFactor(0);
}

// The parent's HandOverStep calls this once the child is awake, and Start then tells a child by
// its `parentGroup`. The parent's index has already moved to the chosen item.
void MenuSceneScreen::SetParent(const Ref<Object>& value, const Ref<UiScreenI>& parent) {
    if (!parent) return;
    parentGroup = parent;
    currentIndex = parent->controller->currentIndex;
    carriedValue = value;
}

void MenuSceneScreen::SetCarriedValue(const Ref<Object>& value) {
    if (value) carriedValue = value;
}

void MenuSceneScreen::Start() {
    BindEntries();
    exitPrompt.Bind(exitPromptObject);
    currentItemView->SetAlphaFactor(1);
    currentView->SetAlpha(1);
    // The intro's first fade changes nothing until its delay is over, so without this the title
    // could be seen before it fades in.
    title->node->SetAlphaFactor(0);
    if (parentGroup) {
        StartAsChild();
    } else {
        sidePanel->HideAtOnce();
        currentIndex = currentItem->index;
        SoundApi::StopBgm(musicFadeSeconds);
    }
    // The index now comes from the parent's choice or from the prefab's item, and must be a place
    // in `entries`.
    currentItem = At(entries, currentIndex);
    currentItem->MarkChosen(true);
    SetItemsEnabled(false);
}

void MenuSceneScreen::StartAsChild() {
    ShowPreview(currentIndex);
    frameRoot->SetActive(false);
    framePartsA[Open]->image->SetEnabled(false);
    // Gives the frame its open end state without the movement. It also plays the side panel, so
    // the hiding has to come after it.
    FinishFrameOpen();
    sidePanel->HideAtOnce();  // the parent's is there until this one takes over
    currentView->SetAlpha(0);
    overlayView->SetAlphaFactor(1);
    cursorTween->fadeInFirstView = true;
    GoTo(Stage::FadeIn);
}

// The steps.

void MenuSceneScreen::Tick(float deltaTime) {
    switch (Current<Stage>()) {
        case Stage::Begin: BeginStep(); break;
        case Stage::Intro: IntroStep(); break;
        case Stage::FadeIn:
            // Animate raises `animating` at once, so TakeOver already waits in the next tick.
            FadeViewIn(handOverSeconds);
            GoTo(Stage::TakeOver);
            break;
        case Stage::TakeOver:
            if (!animating) TakeOver();
            break;
        case Stage::Interactive: NavigateTabs(); break;
        case Stage::ViewLeaving:
            if (!currentView->running) SwapViews();
            break;
        case Stage::ViewComing:
            if (currentView->running) break;
            // ChooseItem turned this off, and DoWithoutWindow left it off while the views change
            // places.
            UiPageManager::SetMenuInputEnabled(true);
            currentView->Activate();
            currentView->Refresh();
            GoTo(Stage::Interactive);
            break;
        case Stage::HandOver: HandOverStep(); break;
        case Stage::Closing:
            if (!UiPageManager::IsBusy() && !transitionBusy) GoTo(Stage::Finish);
            break;
        case Stage::Finish: Finish(); break;
        case Stage::Finished: break;
    }
    // Comes after the switch, so a view that SwapViews has just brought in is stepped in the same
    // tick.
    if (currentView) currentView->Step(deltaTime);
}

void MenuSceneScreen::BeginStep() {
    for (const auto& view : views)
        if (view && view != currentView) view->gameObject->SetActive(false);
    currentView->gameObject->SetActive(true);
    PlayIntro();
    UiPageManager::SetMenuInputEnabled(true);
    introOverlay->SetActive(true);
    GoTo(Stage::Intro);
}

/// The menu doesn't wait for the frame to be open.
void MenuSceneScreen::IntroStep() {
    enum { Title, Frame, Menu };
    // Not if it answers a question above.
    skipRequested |= IsOwnerPageHidden() && InputManager::IsPressed(0, "Confirm");
    if (animating || (steps[1] == Title && UiPageManager::IsBusy())) return;
    // Each tick takes one part at most. Once the title is gone the frame starts to open, a tick
    // passes, and the menu opens while the frame still moves.
    switch (steps[1]++) {
        case Title: PlayFrameOpen(); break;
        case Frame: break;
        case Menu:
            FadeOverlayIn(overlaySeconds);
            OpenMenu();
            break;
    }
}

void MenuSceneScreen::TakeOver() {
    // The exchange empties `parentGroup`, so the parent is sent away once and not kept.
    if (const auto parent = std::exchange(parentGroup, {})) parent->controller->EnterCloseWait();
    frameRoot->SetActive(true);
    framePartsA[Open]->image->SetEnabled(true);
    OpenMenu();
    sidePanel->Play(false);
}

// The intro and the child's way in both end here. Start disabled the items, and nothing before
// this enables them.
void MenuSceneScreen::OpenMenu() {
    introOverlay->SetActive(false);
    currentView->Activate();
    currentView->Refresh();
    currentView->Show();
    SetItemsEnabled(true);
    GoTo(Stage::Interactive);
}

void MenuSceneScreen::SwapViews() {
    // The calls below need `currentView` to be the new view already; the exchange hands back the
    // old one to be switched off.
    std::exchange(currentView, At(views, currentIndex))->gameObject->SetActive(false);
    currentView->gameObject->SetActive(true);
    RebuildItemMaps();
    // ViewComing takes a view that isn't running as having arrived, so the fade must begin before
    // that stage.
    currentView->BeginEnter(viewEnterTime);
    currentView->Show();
    GoTo(Stage::ViewComing);
}

void MenuSceneScreen::BeginClose(bool fadeInAfterClose) {
    FadeOverlayOut(overlaySeconds);
    // Must come before EnterCloseWait: it raises `transitionBusy`, without which Closing could go
    // on to Finish too early. The overlay's fade isn't waited for.
    PlayFrameClose();
    itemGroup->fadeInAfterClose = fadeInAfterClose;
    sidePanel->Close();
    EnterCloseWait();
}

void MenuSceneScreen::EnterCloseWait() {
    UiPageManager::SetMenuInputEnabled(false);
    GoTo(Stage::Closing);
}

void MenuSceneScreen::Finish() {
    // Or the start menu would be drawn, and run, behind the child.
    if (openedWindow) openedWindow->content->showsPagesBelow = false;
    EndIn(Stage::Finished);
}

// Presses.

void MenuSceneScreen::OnPress(const UiItemEventRecord& event) {
    if (windowOpening) return;
    // Stands before the stage check because this overlay is switched off as soon as the menu
    // opens.
    if (event.sender == introOverlay) OnCode(event.kind);
    if (!IsIn(Stage::Interactive)) return;
    if (IsFrom(event, sidePanel))
        HandleSidePanelCode(event.kind);
    else if (const auto item = FindByObject(entries, event.sender))
        HandleItemCode(*item, event.kind);
}

void MenuSceneScreen::HandleItemCode(UiItemSubclassC& item, UiEventKind code) {
    if (IsEditMode()) return;
    // The two checks don't exclude each other: an approach selects the item, a confirm chooses it,
    // and a code that is both does both.
    if (IsApproach(code) || code == UiEventKind::Submit) {
        item.menuItem->Select();
        SetItemsHeld(true);
        currentView->SetHighlightedItem(nullptr);
        currentItem = &item;
    }
    if (IsConfirm(code)) ChooseItem(item);
}

void MenuSceneScreen::HandleSidePanelCode(UiEventKind code) {
    UiThemedButton& button = *sidePanel->list;
    if (transitionBusy) {
        button.pressedThisFrame = true;  // without a sound
    } else if (!panelMode) {
        // The view has taken the back button, so a way back goes to its Cancel and the screen
        // stays open.
        if (!exitPrompt.IsWayBack(code)) return;
        currentView->Cancel();
        button.menuItem->SetCurrentState(true);
    } else if (const auto answer = exitPrompt.Hear(code); answer == ExitPrompt::Answer::Close) {
        BeginClose(true);
        button.Press(PressCode::Cancel);
    } else if (answer != ExitPrompt::Answer::Nothing) {
        // The links of the entries and those of the view are off in edit mode and on outside it,
        // so they change together.
        SetEntryLinks(!IsEditMode());
        currentView->SetItemLinks(!IsEditMode());
    }
}

void MenuSceneScreen::MoveCursor(int direction) {
    if (direction == 0) MovePrevious();
    if (direction == 1) MoveNext();
}

void MenuSceneScreen::SetItemsEnabled(bool on) {
    for (const auto& item : entries) item->menuItem->SetEnabled(on);
}

void MenuSceneScreen::ShowPreview(int index) {
    // Wraps around: item 0 shows sprite 1, item 8 shows sprite 9, and item 9 would show sprite 0.
    previewHolder->image->sprite = At(previewSprites, (index + 1) % previewCount);
    previewHolder->image->SetNativeSize();
}

// From one screen to the next.

void MenuSceneScreen::ChooseItem(UiItemSubclassC& item) {
    if (!currentItem) HandleItemCode(item, UiEventKind::Select);
    if (item.index == currentIndex) return;
    UiPageManager::SetMenuInputEnabled(false);
    AudioSystem::PlayCue(chooseCueSource, "page");
    // Choosing 5 while 2 is shown leaves `shownIndex` at 2 and `currentIndex` at 5. A child takes
    // over the 5; if there is neither window nor view, DoWithoutWindow goes back to 2.
    shownIndex = std::exchange(currentIndex, item.index);
    ShowPreview(currentIndex);
    SetItemsEnabled(false);
    OpenItemWindow();
}

void MenuSceneScreen::OpenItemWindow() {
    // From here OnPress drops every press. DoWithoutWindow lifts this again; after a hand-over it
    // stays, as this screen is about to go.
    windowOpening = true;
    WindowRegistry::Callback closed;
    if (carriedValue) closed = &StartMenuScreen::OnMenuSceneClosed;
    openedWindow =
        WindowRegistry::OpenWindow(At(windows, currentIndex), menuSortOrder, {}, std::move(closed));
    if (!openedWindow) return DoWithoutWindow();
    openedWindow->hold = true;
    GoTo(Stage::HandOver);
}

/// After that it only waits to be sent away.
void MenuSceneScreen::HandOverStep() {
    // A cleared `hold` means that the hand-over is done, and later ticks stop here until the child
    // calls EnterCloseWait.
    if (UiPageManager::IsBusy() || (openedWindow && !openedWindow->hold)) return;
    const Arrival arrival = CheckArrival(openedWindow);
    if (arrival == Arrival::Pending) return;
    if (arrival == Arrival::Failed) return DoWithoutWindow();  // the log says why

    const auto child = openedWindow->content.As<UiScreenI>();
    // Without an awake controller of the right kind nothing could take the parent, so the window
    // is closed and the choice ends as if none had opened.
    if (!child || !child->controller || !child->controller->IsAwake()) {
        Log::Error("the window " + openedWindow->options.prefabName + " can't take over", this);
        WindowRegistry::ClosePageWindow(openedWindow);
        return DoWithoutWindow();
    }
    // Keeps this screen in sight below while the two views cross.
    child->showsPagesBelow = true;
    child->controller->SetParent(carriedValue, itemGroup.As<UiScreenI>());
    itemGroup->closedCallback = {};  // the way back is the child's now
    // Cleared only after SetParent, which has to come before the child's Start.
    openedWindow->hold = false;
    cursorTween->Hide(handOverSeconds);
    FadeViewOut(handOverSeconds);
}

/// It shows the item's view itself if it has that, and otherwise stays with the one that it has.
void MenuSceneScreen::DoWithoutWindow() {
    openedWindow = nullptr;
    windowOpening = false;
    SetItemsEnabled(true);
    // `views` may be shorter than the list of items, so the index is checked before the place is
    // read.
    const bool hasView = currentIndex < std::ssize(views) && At(views, currentIndex);
    // With a view to show, input stays off until ViewComing has finished.
    UiPageManager::SetMenuInputEnabled(!hasView);
    if (hasView) return GoTo(Stage::ViewLeaving);
    currentIndex = shownIndex;
    ShowPreview(currentIndex);
    GetItem(currentIndex)->MarkChosen(true);
    GoTo(Stage::Interactive);
}

}  // namespace mirelane
