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

/// A click elsewhere takes the light from a button that a key holds, which then doesn't tell of its release.
void SlidePanel::Update() {
    if (pressed && !list->pressed && list->pageOwner->IsReachable() && UiPageManager::IsMenuInputEnabled())
        OnItemEvent({UiEventKind::PointerUp, gameObject, {}});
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
    const bool isOwn = event.sender.Get() == gameObject;
    pressed =
        isOwn && event.kind != UiEventKind::PointerUp && (pressed || event.kind == UiEventKind::PointerDown);
    UiItemEventRecord told = event;
    if (isOwn && event.IsTakenBack()) {
        told.kind = UiEventKind::PointerExit;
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
