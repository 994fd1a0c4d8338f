#include "game/screens/wired_screen.h"

#include "game/ui/menus/ui_menu_item.h"

namespace mirelane {

void WiredScreen::Awake() {
    ScreenBase::Awake();
    for (const auto& entry : FindAllBelow<UiButtonItem>(true)) entry->menuHandler = this;
}

bool WiredScreen::OnItemEvent(const UiItemEventRecord& event) {
    const auto entry = event.sender ? event.sender->GetComponent<UiButtonItem>() : nullptr;
    if (!entry) return true;
    // Within a column the keys follow the pointer, so that no two entries are lit.
    if (event.kind == UiEventKind::PointerEnter && entry->menuItem->ownerGroup) entry->OnMenuSelect();
    if (event.kind == UiEventKind::Submit || event.kind == UiEventKind::Click) {
        entry->Press(PressCode::Confirm);
        entry->SendCode(event.kind);
    }
    return true;
}

}  // namespace mirelane
