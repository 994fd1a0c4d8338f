/*
 * Turns presses into a handler's work or a sound, runs animator states to a common end, and sorts
 * out which pointer events an item takes. Initialise must come first, since the submit and reset
 * paths use the components it finds or adds without checking them. Both locked and
 * pressedThisFrame hold presses back until ResetState, which also forgets the button behind a
 * submit.
 */
#include "game/ui/ui_button_item.h"

#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "game/animation/clip_info_cache.h"
#include "game/animation/looks/view_component.h"
#include "game/ui/menus/ui_menu_item.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

static const Registered<UiButtonItem> registeredUiButtonItem;

void UiButtonItem::Press(int code) {
    if (locked || !IsEnabled()) return;
    if (pressHandler && pressHandler->AcceptsPress()) {
        pressHandler->HandlePress(code);
        UiPageManager::RequestItemSound(pressHandler);
    } else {
        UiPageManager::RequestCodeSound(code);
    }
}

void UiButtonItem::PressSubmitted() {
    const bool leadsBack = pageOwner->lastBindingButton == InputButton::East;
    PressIfEnabled(leadsBack ? PressCode::Cancel : PressCode::Submitted);
}

void UiButtonItem::BindMenuHandler(const Ref<GameObject>& object) {
    menuHandler = object ? object->GetComponent<IMenuItemHandler>() : nullptr;
}

Ref<GameObject> UiButtonItem::GetMenuHandlerObject() const {
    const auto handler = menuHandler.As<Component>();
    return handler ? handler->gameObject : nullptr;
}

bool UiButtonItem::PlayAnimatorState(const std::string& state, std::function<void()> done,
                                     bool disableWhenDone) {
    // A second state now would overwrite the count and the callback that the first one still
    // needs.
    if (playingAnimators > 0) return false;
    disablesAnimators = disableWhenDone;
    playingAnimators = PlayOnAnimators(state);
    if (playingAnimators > 0) animatorsDone = std::move(done);
    return playingAnimators > 0;
}

int UiButtonItem::PlayOnAnimators(const std::string& state) {
    int count = 0;
    for (const Ref<Animator>& animator : FindAllBelow<Animator>()) {
        bool watched = false;
        for (const auto& component : animator->gameObject->Components())
            if (auto* watcher = dynamic_cast<ClipInfoCache*>(component.get())) {
                watcher->Watch(state, Bind(this, &UiButtonItem::OnAnimatorStateDone));
                watched = true;
            }
        // Without a watcher nobody would report the end, and the count of PlayAnimatorState would
        // never reach zero.
        if (!watched || !animator->HasState(state)) continue;
        animator->Play(state);
        ++count;
    }
    return count;
}

void UiButtonItem::OnAnimatorStateDone(Animator& animator) {
    if (disablesAnimators) animator.SetEnabled(false);
    // With three animators the count goes 2, 1, 0, and only the third report runs the callback.
    if (--playingAnimators > 0) return;
    if (const auto done = animatorsDone) done();  // a copy: it may play the next state
}

bool UiButtonItem::AcceptsPointerButton(const PointerEvent& event) const {
    // Shifts the button's bit down to the lowest place: with 5, left and middle, 5 >> 1 & 1 is 0
    // and turns the right button away. A touch passes whatever the mask says.
    return event.type == PointerType::Touch || acceptedButtons >> static_cast<int>(event.button) & 1;
}

bool UiButtonItem::Takes(const UiItemEventRecord& event) const {
    using enum UiEventKind;
    // Enter, exit and submit, among others, have no button to compare, so interactable alone
    // decides on them.
    const bool hasButton =
        event.kind == PointerDown || event.kind == PointerUp || event.kind == Click || event.kind == Drag;
    return interactable && (!hasButton || AcceptsPointerButton(event.pointer));
}

Vector2 UiButtonItem::ScreenToLocal(Vector2 screenPoint) const {
    // BindCanvas leaves the camera unset for an overlay canvas or without a graphic.
    if (!canvasCamera) return {};
    return engine::ScreenToLocal(*transform, screenPoint).value_or(Vector2());
}

void UiButtonItem::ResetState() {
    pageOwner->lastBindingButton = InputButton::None;
    menuItem->handledInFrame.reset();
    pressedThisFrame = false;
    locked = false;
}

void UiButtonItem::Initialise() {
    view = &gameObject->GetOrAddComponent<ViewComponent>();
    pageOwner = &gameObject->GetOrAddComponent<UiPageOwner>();
    menuItem = &gameObject->GetOrAddComponent<UiMenuItem>();
    pressHandler = GetComponent<IUiPressHandler>();
}

void UiButtonItem::BindCanvas() {
    const auto graphic = GetComponent<Graphic>();
    if (!graphic) return;
    const auto canvas = graphic->GetCanvas();
    if (canvas->mode == Canvas::Mode::Overlay) return;
    canvasCamera = Require(canvas->camera, *canvas, "camera");
}

}  // namespace mirelane
