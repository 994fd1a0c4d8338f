// What presses mean to the viewer, and its panels.
#include <utility>

#include "engine/motion/transform_tweens.h"
#include "game/audio/audio_system.h"
#include "game/input/input_manager.h"
#include "game/screens/common/fade_view.h"
#include "game/screens/panorama/picture_viewer_screen.h"

namespace mirelane {
namespace {

constexpr float viewerPanelTime = 0.5f;

}  // namespace

// Sorts an event by the object it came from, and the first match takes it. The panel buttons are
// tested before items, which may list them too, so that they open panels and don't change
// currentIndex.
void PictureViewerScreen::HandlePress(const Ref<GameObject>& pressed, UiEventKind code) {
    const auto isOf = [&](const auto& component) { return component->gameObject == pressed.Get(); };
    // Going down anywhere puts an open panel away. The back button does so by itself.
    if (code == UiEventKind::PointerDown && IsIn(Stage::PanelOpen) && !isOf(exitPanel)) CloseOpenPanel();
    // A pointer going down on the panel itself has closed it by now, and the stage check in
    // DismissesPanel keeps its handler from closing it again.
    if (isOf(firstPanelButton)) {
        OnFirstButtonPress(*firstPanelButton, code);
    } else if (isOf(secondPanelButton)) {
        OnSecondButtonPress(*secondPanelButton, code);
    } else if (isOf(firstPanel)) {
        OnFirstPanelPress(code);
    } else if (isOf(secondPanel)) {
        OnSecondPanelPress(code);
    } else if (isOf(panZoom->content)) {
        OnContentPress(code);
    } else if (isOf(exitPanel)) {
        OnExitPanelPress(code);
    } else if (const auto item = FindByObject(items, pressed)) {
        OnItemPress(*item, code);
    }
}

void PictureViewerScreen::OnFirstButtonPress(UiThemedButton& button, UiEventKind code) {
    OnPanelButtonPress(button, code, &PictureViewerScreen::OpenFirstPanel);
}

void PictureViewerScreen::OnSecondButtonPress(UiThemedButton& button, UiEventKind code) {
    OnPanelButtonPress(button, code, &PictureViewerScreen::OpenSecondPanel);
}

// Opens a panel on a confirming event, if the stage allows it. With a key, a panel still open is
// put away first, which returns the stage to Browse, so one press can go from one panel straight
// to the other.
void PictureViewerScreen::OnPanelButtonPress(UiThemedButton& button, UiEventKind code,
                                             void (PictureViewerScreen::*open)()) {
    if (!IsConfirm(code)) return;
    if (code == UiEventKind::Submit && IsIn(Stage::PanelOpen)) CloseOpenPanel();  // as a pointer has by then
    if (!IsIn(Stage::Browse)) return button.Deselect(true, true);  // or its key would leave it lit
    button.SendCode(code);
    (this->*open)();
    button.Deselect(true, true);  // the bar has no cursor
    // Stays off until FreePanelButtons finds the panel gone, so the button can't restart its own
    // opening.
    button.SetInteractable(false);
}

void PictureViewerScreen::OnFirstPanelPress(UiEventKind code) {
    if (DismissesPanel(code)) CloseFirstPanel();
}

void PictureViewerScreen::OnSecondPanelPress(UiEventKind code) {
    if (DismissesPanel(code)) CloseSecondPanel();
}

bool PictureViewerScreen::DismissesPanel(UiEventKind code) const {
    return IsIn(Stage::PanelOpen) && (code == UiEventKind::PointerDown || code == UiEventKind::Submit);
}

void PictureViewerScreen::OnContentPress(UiEventKind code) {
    if (code == UiEventKind::PointerDown || code == UiEventKind::Drag)
        DragWithMouse(code == UiEventKind::PointerDown);
}

void PictureViewerScreen::OnExitPanelPress(UiEventKind code) {
    // inputReady is tested first, so while a panel is open or fading out the exit prompt doesn't
    // hear the event at all.
    if (!inputReady || !WantsToLeave(code)) return;
    Exit();
    exitPanel->list->Press(PressCode::Cancel);
}

// Items that stand for details.

void PictureViewerScreen::OnItemPress(UiThemedButton& item, UiEventKind code) {
    // Hovering and selecting only move the cursor; a confirming event also takes the item's index,
    // from which PlayOutro chooses the focus point to shrink into.
    const bool turnsTo = code == UiEventKind::PointerEnter || code == UiEventKind::Select || IsConfirm(code);
    if (IsConfirm(code)) item.SendCode(code);
    if (turnsTo || code == UiEventKind::PointerExit) item.menuItem->SetCurrentState(true);
    if (turnsTo) item.menuItem->Select();
    if (IsConfirm(code)) currentIndex = WrapIndex(item.index);
}

// Here the item's index is a step and not a place: at detail 4 an item with index -1 leads to 3,
// and WrapIndex takes care of sums past either end.
void PictureViewerScreen::StepIndex(UiThemedButton& item, UiEventKind code) {
    if (!IsConfirm(code)) return;
    item.SendCode(code);
    currentIndex = WrapIndex(currentIndex + item.index);
}

void PictureViewerScreen::SetFocus(const UiButtonItem& item, bool takeIndex) {
    UiPageManager::SetPageFocus(itemGroup, item.menuItem);
    if (takeIndex) currentIndex = item.index;
}

// Panels. Each move begins by ending the one before, whose end would otherwise come in the middle of it.

/// Each can open its panel again once that has gone. So must the press that put it away: its end is a click.
void PictureViewerScreen::FreePanelButtons() {
    if (UiPageManager::IsPointerHeld()) return;
    // HidePanel switches the image off when its sequence completes, so a button comes back after
    // the fade and not at its start.
    for (const auto& [panel, button] :
         {std::pair(firstPanel, firstPanelButton), {secondPanel, secondPanelButton}})
        if (!button->interactable && !panel->image->IsEnabled()) button->SetInteractable(true);
}

void PictureViewerScreen::PanelOpen() {
    // The button itself rests, but its key puts the panel away as well: not the press that has opened it.
    const auto& button = firstPanel->image->IsEnabled() ? firstPanelButton : secondPanelButton;
    const bool isOwnKey = !Entering() && button->pageOwner->lastBindingButton != InputButton::None;
    if (isOwnKey || InputManager::IsPressed(0, "Cancel") || exitPanel->IsPressed()) {
        CloseOpenPanel();
        AudioSystem::PlayCue(1, "cancel");
    }
    HandleBarInput();
}

void PictureViewerScreen::CloseOpenPanel() {
    // Takes the second for open whenever the first isn't, so it needs an open panel; its callers
    // run in PanelOpen. Opening one panel ends the other's closing first, so the two don't
    // overlap.
    firstPanel->image->IsEnabled() ? CloseFirstPanel() : CloseSecondPanel();
}

void PictureViewerScreen::OpenFirstPanel() {
    constexpr float small = 0.6f;
    // Must come before ShowPanel: ending a closing runs its completion, which switches the image
    // off and sets inputReady, and that would undo the opening.
    panelSequence.Kill(true);
    ShowPanel(*firstPanel, Tweens::Scale(*firstPanel->transform, EvenScale(1), viewerPanelTime)
                               .From(EvenScale(small))
                               .SetEase(Ease::OutBack));
}

void PictureViewerScreen::CloseFirstPanel() {
    constexpr float small = 0.8f;
    panelSequence.Kill(true);
    HidePanel(*firstPanel, Tweens::Scale(*firstPanel->transform, EvenScale(small), viewerPanelTime)
                               .From(EvenScale(1))
                               .SetEase(Ease::InQuart));
}

void PictureViewerScreen::OpenSecondPanel() {
    panelSequence.Kill(true);
    // Counted from the place stored in Start and not from where the panel lies now, so repeated
    // openings end at the same spot: -300 plus a width of 300 gives 0 each time.
    const float x = secondPanelStartX + slideReference->Rectangle().SizeDelta().x;
    ShowPanel(*secondPanel,
              Tweens::AnchoredX(RectangleOf(*secondPanel), x, viewerPanelTime).SetEase(Ease::OutBack));
}

void PictureViewerScreen::CloseSecondPanel() {
    panelSequence.Kill(true);
    const float x = secondPanelStartX - slideReference->Rectangle().SizeDelta().x;
    HidePanel(*secondPanel,
              Tweens::AnchoredX(RectangleOf(*secondPanel), x, viewerPanelTime).SetEase(Ease::InQuart));
}

void PictureViewerScreen::ShowPanel(UiItemAddon& panel, const Tween& shape) {
    // Comes back when HidePanel's sequence has ended. The image goes on before the fade, since
    // CloseOpenPanel and FreePanelButtons read it as the sign of an open panel.
    inputReady = false;
    panel.image->SetEnabled(true);
    panelSequence = Sequence().Append(FadeView(*panel.node, 1, viewerPanelTime).From(0)).Join(shape);
    GoTo(Stage::PanelOpen);
}

// The stage returns to Browse at once, so the picture can be moved during the half second of
// fading, while the back button stays unheard until the end.
void PictureViewerScreen::HidePanel(UiItemAddon& panel, const Tween& shape) {
    panelSequence = Sequence().Append(FadeView(*panel.node, 0, viewerPanelTime).From(1)).Join(shape);
    panelSequence.OnComplete(Bind(this, [this, image = panel.image] {
        image->SetEnabled(false);
        inputReady = true;
    }));
    GoTo(Stage::Browse);
}

void PictureViewerScreen::FadeThirdPanelIn() { FadeView(*thirdPanel->node, 1, viewerPanelTime); }
void PictureViewerScreen::FadeThirdPanelOut() { FadeView(*thirdPanel->node, 0, viewerPanelTime); }

}  // namespace mirelane
