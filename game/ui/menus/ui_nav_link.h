#pragma once

#include "engine/prefab/event.h"
#include "engine/scene/component.h"
#include "game/input/input_button.h"
#include "game/ui/ui_item_event.h"

namespace mirelane {

class PlayerInputState;
class UiMenuItem;

/// What one button does while a menu item has the keys: it leads to another item, or presses one.
struct UiNavLink {
    /// The item it is about, and who wants to hear of it too; either may be missing.
    struct Way {
        Ref<UiMenuItem> target;
        Event<Ref<GameObject>, UiBindingPressType, InputButton> event;

        static void Describe(auto& v) {
            v.Field("target", &Way::target);
            v.Field("event", &Way::event);
        }
    };

    InputButton button = InputButton::None;
    /// `hold` and `release` need a press that this link took. The latter is for links that press.
    Way press, repeat, hold, release;
    /// Selects its target; otherwise it presses it.
    bool routed = true;
    /// Works only while its item is the chosen one, and then chooses its target too.
    bool choose = false;
    bool enabled = true;
    /// For how many seconds its button has been held, of those in which the link was asked.
    float holdTime = 0;

    /// True when it did something for the player. `directly` leaves out those that select.
    bool Check(const PlayerInputState& player, const Ref<GameObject>& owner, bool asChosen, bool directly);
    void ClearTargets() { press = repeat = hold = release = {}; }

    static void Describe(auto& v) {
        v.Field("button", &UiNavLink::button);
        v.Field("press", &UiNavLink::press);
        v.Field("repeat", &UiNavLink::repeat);
        v.Field("hold", &UiNavLink::hold);
        v.Field("release", &UiNavLink::release);
        v.Field("routed", &UiNavLink::routed);
        v.Field("choose", &UiNavLink::choose);
        v.Field("enabled", &UiNavLink::enabled);
    }

private:
    bool Go(const Way& way, UiBindingPressType type, const Ref<GameObject>& owner) const;

    bool taken = false;  // a press that is still held
};

}  // namespace mirelane
