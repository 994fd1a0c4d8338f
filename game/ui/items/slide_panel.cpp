#include "game/ui/items/slide_panel.h"

#include "engine/motion/transform_tweens.h"
#include "game/foundation/singleton.h"
#include "game/ui/menus/ui_menu_item.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

static const Registered<SlidePanel> registeredSlidePanel;

void SlidePanel::Awake() {
    list = RequireComponent<UiThemedButton>(*this);
    rect = RequireComponent<RectTransform>(*this);
    menuItem = &gameObject->GetOrAddComponent<UiMenuItem>();
    menuItem->SetEnabled(false);
    shownPosition = rect->AnchoredPosition();
    if (const GameObject* above = gameObject->Parent()) screen = above->FindAbove<IMenuItemHandler>();
    list->codeEvent.AddListener(Bind(this, [this](UiEventKind code) { OnItemCode({code, gameObject, {}}); }));
}

/// A button that has lost its light doesn't tell of its release: a click elsewhere takes it while a key holds
/// the button, and some screens do as a pointer presses it. That one has slid off, or there was a click.
void SlidePanel::Update() {
    if (pressed && !list->pressed && list->pageOwner->IsReachable() && UiPageManager::IsMenuInputEnabled())
        OnItemEvent({heldByPointer ? UiEventKind::PointerExit : UiEventKind::PointerUp, gameObject, {}});
}

void SlidePanel::Play(bool slides) {
    slide.Kill();
    rect->SetAnchoredPosition(shownPosition);
    if (slides) Slide(hiddenPosition, shownPosition, Ease::OutQuart);
    menuItem->SetEnabled(true);
}

void SlidePanel::Close() {
    Slide(shownPosition, hiddenPosition, Ease::InQuart);
    menuItem->SetEnabled(false);
}

void SlidePanel::HideAtOnce() {
    slide.Kill();
    rect->SetAnchoredPosition(hiddenPosition);
}

void SlidePanel::Slide(Vector2 from, Vector2 to, Ease ease) {
    constexpr float seconds = 0.3f;
    slide.Kill();
    slide = Tweens::AnchoredPosition(*rect, to, seconds).From(from).SetEase(ease);
}

bool SlidePanel::OnItemEvent(const UiItemEventRecord& event) {
    using enum UiEventKind;
    const bool isOwn = event.sender.Get() == gameObject;
    if (isOwn && event.kind == PointerDown) heldByPointer = event.pointer.type != PointerType::None;
    pressed = isOwn && event.kind != PointerUp && event.kind != PointerExit &&
              (pressed || event.kind == PointerDown);
    UiItemEventRecord told = event;
    if (isOwn && event.IsTakenBack()) {
        told.kind = PointerExit;
        list->menuItem->SetCurrentState(true);  // the button comes to rest
    }
    if (isOwn && screen) screen->OnItemEvent(told);
    return isOwn;
}

void SlidePanel::OnItemCode(const UiItemEventRecord& event) {
    if (event.sender.Get() == gameObject && event.kind == UiEventKind::PointerExit)
        list->Press(PressCode::Cancel);
}

}  // namespace mirelane
