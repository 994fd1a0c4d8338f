/*
 * Gives its screens a shared key check, where either Start or Select will do while the owner page
 * counts as hidden, and a view for any panel, added if need be.
 */
#include "game/screens/opening/skippable_screen.h"

#include "game/animation/looks/view_component.h"
#include "game/input/input_manager.h"

namespace mirelane {

bool SkippableScreen::IsSkipPressed() const {
    return IsOwnerPageHidden() && (InputManager::IsPressedButton(0, InputButton::Start) ||
                                   InputManager::IsPressedButton(0, InputButton::Select));
}

ViewComponent& SkippableScreen::ViewOf(const Ref<UiItemAddon>& addon) {
    return addon->gameObject->GetOrAddComponent<ViewComponent>();  // the addon may not be awake yet
}

}  // namespace mirelane
