/*
 * Switches one picture between a small view and a large one, with `viewIndex` choosing the place
 * and the scale that MoveView tweens it to. Toggle flips the index and locks itself until
 * OnToggled runs at the end of the tween. Meanwhile `owner->panelMode` follows along: it is
 * cleared as soon as growing begins and set again once the picture is small. A fade-out resets all
 * this through ResetView.
 */
#include "game/screens/people/scatter_panels.h"

#include <utility>

#include "engine/motion/transform_tweens.h"
#include "game/input/input_manager.h"

namespace mirelane {

static const Registered<ScatterTogglePanel> registeredScatterTogglePanel;
static const Registered<ScatterListPanel> registeredScatterListPanel;

void ScatterTogglePanel::Describe(Description& d) {
    ScatterPanel::Describe(d);
    d.Field("buttons", &ScatterTogglePanel::buttons);
    d.Field("toggleButton", &ScatterTogglePanel::toggleButton);
    d.Field("viewSource", &ScatterTogglePanel::viewRect);
    d.Field("marker", &ScatterTogglePanel::marker);
    d.Field("positions", &ScatterTogglePanel::positions);
    d.Field("scales", &ScatterTogglePanel::scales);
    d.Field("toggleTime", &ScatterTogglePanel::toggleTime);
    d.Field("toggleDelay", &ScatterTogglePanel::toggleDelay);
}

void ScatterTogglePanel::Awake() {
    ScatterPanel::Awake();
    Require(buttons, *this, "buttons");
    Require(viewRect, *this, "viewSource");
    Require(marker, *this, "marker")->SetActive(false);
}

void ScatterTogglePanel::Start() {
    ScatterPanel::Start();
    viewRect->SetAnchoredPosition(positions[0]);
    viewRect->SetLocalScale(Scale());
}

void ScatterTogglePanel::SetCurrentItem(const Ref<UiMenuItem>& item) {
    if (!item) marker->SetActive(false);
    ScatterPanel::SetCurrentItem(item);
}

void ScatterTogglePanel::StartFadeOut(float seconds) {
    ScatterPanel::StartFadeOut(seconds);
    ResetView();
}

void ScatterTogglePanel::OnPress(const UiItemEventRecord& event) {
    if (!IsFrom(event, toggleButton)) return;
    if (IsApproach(event.kind)) {
        TakeKeys(*toggleButton);
        marker->SetActive(true);
    }
    // A Submit counts when the south button caused it; a Click counts by whatever means it came.
    const bool bySouth = toggleButton->pageOwner->lastBindingButton == InputButton::South;
    if (event.kind == UiEventKind::Click || (event.kind == UiEventKind::Submit && bySouth)) Toggle();
}

void ScatterTogglePanel::Tick(float deltaTime) {
    ScatterPanel::Tick(deltaTime);
    if (!owner->IsOwnerPageHidden()) return;  // a question above it has the keys
    // While the picture is large `panelMode` is off, so Cancel is read here and shrinks it.
    if (IsRunning() && viewIndex == 1 && InputManager::IsPressed(0, "Cancel")) OnCloseRequest();
}

void ScatterTogglePanel::Toggle() {
    // The old value tells whether a move is on its way; a second press until then is dropped.
    if (std::exchange(toggling, true)) return;
    viewIndex = (viewIndex + 1) % 2;
    if (viewIndex == 1) owner->panelMode = false;
    MoveView().OnComplete(Bind(this, &ScatterTogglePanel::OnToggled));
}

void ScatterTogglePanel::ResetView() {
    viewIndex = 0;
    MoveView();
    // Run at once instead of at the end of the tween, so that `panelMode` is back and Toggle is
    // free before the picture has finished shrinking.
    OnToggled();
}

void ScatterTogglePanel::OnToggled() {
    if (viewIndex == 0) owner->panelMode = true;
    toggling = false;
}

Tween ScatterTogglePanel::MoveView() {
    const auto paced = [this](Tween tween) { return tween.SetEase(Ease::OutQuart).SetDelay(toggleDelay); };
    paced(Tweens::AnchoredPosition(*viewRect, At(positions, viewIndex), toggleTime));
    return paced(Tweens::Scale(*viewRect, Scale(), toggleTime));
}

}  // namespace mirelane
