/*
 * Swaps between two plates, depending on whether the line has a name, and lets the one in use hear
 * the player. The base class decides when, through ShowName and ShowWaitMark. Opacity goes to both
 * plates, so a swap doesn't change it.
 */
#include "game/message/window/name_plate/name_plate_message_item.h"

#include "game/message/window/message_panel.h"

namespace mirelane {

static const Registered<NamePlateMessageItem> registeredNamePlateMessageItem;

void NamePlateMessageItem::Describe(Description& d) {
    MessageWindowItem::Describe(d);
    d.Field("namePlateA", &NamePlateMessageItem::namePlateA);
    d.Field("namePlateB", &NamePlateMessageItem::namePlateB);
    d.Field("indicator", &NamePlateMessageItem::indicator);
}

void NamePlateMessageItem::Awake() {
    Require(namePlateA, *this, "namePlateA");
    Require(namePlateB, *this, "namePlateB");
    Require(indicator, *this, "indicator");
    // Neither listens yet. Whichever is shown does so when the window does.
    for (const auto& plate : {namePlateB, namePlateA}) SetContent(RequireComponent<Image>(*plate->plateItem));
    // Comes last, because the base requires a content image and calls ShowName, which uses both
    // plates.
    MessageWindowItem::Awake();
}

void NamePlateMessageItem::SetOpacity(float value) {
    namePlateA->SetAlpha(value);
    namePlateB->SetAlpha(value);
}

void NamePlateMessageItem::ShowName(const std::string& name, float) {
    currentPlate = name.empty() ? namePlateA : namePlateB;
    (name.empty() ? namePlateB : namePlateA)->Hide();
    currentPlate->Show();
    // The new plate hears just what the old one did, so a swap in a hidden window wakes nothing.
    SetContent(currentPlate->GetPlateObject()->GetComponent<Image>());
}

void NamePlateMessageItem::ShowWaitMark(bool visible) {
    if (!indicator->view) return;  // it wakes up after the window, and unseen
    visible ? indicator->Show() : indicator->Hide();
}

}  // namespace mirelane
