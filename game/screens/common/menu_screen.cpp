/*
 * Does the shared work of menu screens and pages: it gives items their handler, passes events on
 * to OnPress while the screen runs, and reads the tab keys and clicks. What may happen during a
 * turn hangs on IsTurning, which subclasses override.
 */
#include "game/screens/common/menu_screen.h"

#include <algorithm>

#include "engine/motion/transform_tweens.h"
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

void MenuScreen::Settle(Transform& enlarged) {
    constexpr float scale = 1.01f, seconds = 1;
    // Shrinks from 1.01 to 1 within a second. If Entering has set steps[1] to 1 in this step, the
    // end makes it 2; GoTo sets it back to 0.
    Tweens::Scale(enlarged, {1, 1, 1}, seconds)
        .From({scale, scale, scale})
        .SetEase(Ease::OutQuart)
        .OnComplete(Bind(this, [this] { ++steps[1]; }));
}

int MenuScreen::PreviousOrNext() const {
    // Not `CanAcceptInput`: these keys go on working after a click has given the focus to an item.
    if (!IsOwnerPageHidden() || IsAtWork() || UiPageManager::IsPointerHeld()) return 0;
    // A turn switches menu input off itself, so the tab keys must get past that.
    if (!UiPageManager::IsMenuInputEnabled() && !IsTurning()) return 0;
    return InputManager::IsPressed(0, "PreviousTab") ? -1 : InputManager::IsPressed(0, "NextTab") ? 1 : 0;
}

void MenuScreen::ChooseClickedTab(const std::vector<Ref<UiItemSubclassC>>& tabs) const {
    const auto clicked = std::ranges::find_if(tabs, [](const auto& tab) { return tab->WasClicked(); });
    if (IsTurning() && clicked != tabs.end() && !(*clicked)->IsChosen()) (*clicked)->NavigateTo();
}

}  // namespace mirelane
