#include "game/ui/items/ui_blinking_item.h"

#include <algorithm>
#include <utility>

#include "game/animation/looks/view_component.h"
#include "game/foundation/singleton.h"
#include "game/ui/gestures/ui_pointer_event_builder.h"
#include "game/ui/menus/ui_menu_item_group.h"

namespace mirelane {

void UiBlinkingItem::Describe(Description& d) {
    UiButtonItem::Describe(d);
    d.Field("reselectOnEnter", &UiBlinkingItem::reselectOnEnter);
}

void UiBlinkingItem::Initialise() {
    UiButtonItem::Initialise();
    image = RequireComponent<Image>(*this);
    Require(image->sprite, *image, "sprite");
}

void UiBlinkingItem::ApplyPendingState() {
    Show(std::exchange(pendingEvent, UiEventKind::None));
    ResetState();
}

void UiBlinkingItem::SetHighlighted(bool on) {
    highlighted = on;
    SetStyle(true, false, false);
    if (on && menuItem->ownerGroup) menuItem->ownerGroup->SetCurrent(menuItem);
}

void UiBlinkingItem::UnhighlightWithEvent(const UiItemEventRecord& event) {
    StopBlink();
    const bool wasHighlighted = std::exchange(highlighted, false);
    if (pressed) return;
    if (wasHighlighted) PressIfEnabled(PressCode::Deselected);
    Raise(UiEventKind::Deselect);
    Notify(event);
}

void UiBlinkingItem::OnDeselected(const UiItemEventRecord& event) {
    if (!menuItem->ownerGroup)
        UnhighlightWithEvent(event);
    else if (!menuItem->keepHighlight)
        menuItem->ownerGroup->RefreshAll();
}

UiItemEventRecord UiBlinkingItem::OwnEvent(UiEventKind kind) const {
    return {kind, gameObject, UiPointerEventBuilder::CreateEvent()};
}

void UiBlinkingItem::Raise(UiEventKind event) { pendingEvent = std::max(pendingEvent, event); }

void UiBlinkingItem::Notify(const UiItemEventRecord& event) const {
    if (menuHandler) menuHandler->OnItemEvent(event);
}

void UiBlinkingItem::Blink(const Ref<Sprite>& first, const Ref<Sprite>& then) {
    constexpr int blinkFrames = 10;
    StopBlink();
    blinkAnimator = FrameAnimator::Attach(*image, {{first, then}, blinkFrames});
    blinkAnimator->transform->SetParent(transform);
}

void UiBlinkingItem::EndBlinkOn(const Ref<Sprite>& sprite) {
    if (blinkAnimator) blinkAnimator->sequence.frames.back() = sprite;
}

void UiBlinkingItem::StopBlink() {
    if (const auto blink = std::exchange(blinkAnimator, {})) blink->Stop();
}

void UiBlinkingItem::FadeTo(Color colour, float seconds, bool atOnce) {
    DisplayAnim::Stop(*view);
    if (atOnce)
        view->colour = colour;
    else
        DisplayAnim::PlayColour(*view, colour, seconds);
}

}  // namespace mirelane
