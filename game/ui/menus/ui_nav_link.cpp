/*
 * Turns the state of one button into a press, repeat, hold or release. Go fires the event of that
 * way, then presses the target or, for a routed link, selects it. Between checks, taken remembers
 * a press that began here, which hold and release require.
 */
#include "game/ui/menus/ui_nav_link.h"

#include "game/foundation/game_time.h"
#include "game/input/input_manager.h"
#include "game/ui/menus/ui_menu_item.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

bool UiNavLink::Check(const PlayerInputState& player, const Ref<GameObject>& owner, bool asChosen,
                      bool directly) {
    using enum UiBindingPressType;
    if (!enabled) return false;
    const bool wasTaken = std::exchange(taken, false);
    if (choose != asChosen || (routed && directly)) return false;
    taken = wasTaken;
    const std::string_view action = UiMenuItem::ActionOf(button);
    holdTime = player.IsHeld(action) ? holdTime + GameTime::DeltaTime() : 0;
    if (UiPageManager::IsPointerHeld() || UiPageManager::HasCapturedEvent()) return false;

    if (player.IsRepeat(action)) {
        const bool isPress = player.IsPressed(action);
        // A repeat target gets the first press too, still typed Press, and returns before taken is
        // set.
        if (repeat.target) return Go(repeat, isPress ? Press : Repeat, owner);
        taken |= isPress;
        if (Go(isPress ? press : repeat, isPress ? Press : Repeat, owner)) return true;
    }
    if (player.IsHeld(action)) return taken && hold.target && Go(hold, Hold, owner);
    // Only the end of a press that it took, and that may be over for a while: a pointer was held meanwhile.
    return std::exchange(taken, false) && !routed && release.target && Go(release, Release, owner);
}

bool UiNavLink::Go(const Way& way, UiBindingPressType type, const Ref<GameObject>& owner) const {
    way.event.Invoke(owner, type, button);
    // The event has fired all the same, but false lets the search go on to other links.
    if (!way.target) return false;
    if (!routed) return way.target->PressFromBinding(button, type);
    way.target->RecordBindingPress(button, type);
    // On a choosing link, Hold just makes the target current.
    const bool chooses = choose && type != UiBindingPressType::Hold;
    return chooses ? way.target->SelectWithNotify() : way.target->Select();
}

}  // namespace mirelane
