#include "game/screens/common/menu_screen.h"

#include "game/input/input_manager.h"

namespace mirelane {

void MenuScreen::Awake() {
    ScreenBase::Awake();
    for (const auto& item : FindAllBelow<UiButtonItem>(true))
        if (!item->menuHandler && item->gameObject != gameObject)
            item->menuHandler = item->FindAbove<IMenuItemHandler>();
}

bool MenuScreen::OnItemEvent(const UiItemEventRecord& event) {
    if (!IsRunning()) return false;
    OnPress(event);
    return true;
}

int MenuScreen::PreviousOrNext() const {
    // Not `CanAcceptInput`: these keys go on working after a click has given the focus to an item.
    if (!IsOwnerPageHidden() || IsAtWork() || UiPageManager::IsPointerHeld()) return 0;
    if (!UiPageManager::IsMenuInputEnabled()) return 0;
    return InputManager::IsPressed(0, "PreviousTab") ? -1 : InputManager::IsPressed(0, "NextTab") ? 1 : 0;
}

}  // namespace mirelane
