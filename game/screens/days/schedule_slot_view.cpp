/*
 * Fills a card from its record and its pin, parks it at its hidden x and links the two: Highlight
 * selects the card and pulses the pin, and TakePopup allows the next pulse.
 */
#include "game/screens/days/schedule_slot_view.h"

#include "game/animation/transform_ext.h"
#include "game/ui/menus/ui_menu_item.h"

namespace mirelane {

static const Registered<ScheduleSlotView> registeredScheduleSlotView;

void ScheduleSlotView::Offer(int index, const ScheduleSlot& offered, SchedulePopup& pin) {
    recordIndex = index;
    record = offered;
    // Highlight and TakePopup work through this pin, so Offer has to come before them.
    popup = &pin;
    figure->sprite = pin.figure->sprite;
    title->SetKey("days." + record.name);
}

void ScheduleSlotView::Init(Vector2 shownAndHidden) {
    gameObject->SetActive(true);
    shownX = shownAndHidden.x;
    hiddenX = shownAndHidden.y;
    TransformExt::SetLocalPositionX(*transform, hiddenX);
}

void ScheduleSlotView::Highlight() {
    item->menuItem->Select();
    popup->Pulse();
}

Ref<SchedulePopup> ScheduleSlotView::TakePopup() {
    popup->pulseLock = false;
    return popup;
}

}  // namespace mirelane
