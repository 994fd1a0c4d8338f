/*
 * Shows or hides a frame and its plate by switching their images and the plate's key bindings
 * together.
 */
#include "game/message/window/name_plate/name_plate_part.h"

#include "game/foundation/singleton.h"
#include "game/ui/menus/ui_menu_item.h"

namespace mirelane {

static const Registered<NamePlatePart> registeredNamePlatePart;

void NamePlatePart::Awake() {
    view = &gameObject->GetOrAddComponent<ViewComponent>();
    Require(frameItem, *this, "frameItem");
    Require(plateItem, *this, "plateItem");
}

void NamePlatePart::SetAlpha(float alpha) { RequireComponent<ViewComponent>(*frameItem)->SetAlpha(alpha); }

void NamePlatePart::Switch(bool on) {
    // Remembered for Start, which applies it again and so keeps a Show that came before it.
    shown = on;
    for (const auto& item : {plateItem, frameItem}) RequireComponent<Image>(*item)->SetEnabled(on);
    // A hidden plate must not answer the buttons either.
    const auto keys = RequireComponent<UiMenuItem>(*plateItem);
    for (const InputButton button : {InputButton::South, InputButton::East})
        keys->Binding(button).enabled = on;
}

}  // namespace mirelane
