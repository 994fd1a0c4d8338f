/*
 * Joins menu items into a ring through their Up and Down links.
 */
#include "game/ui/menus/menu_column.h"

namespace mirelane {

void Lead(UiMenuItem& from, InputButton button, const Ref<UiMenuItem>& to) {
    UiNavLink& link = from.Binding(button);
    link.press.target = link.repeat.target = to;
}

void LinkColumn(std::span<const Ref<UiMenuItem>> items) {
    for (std::size_t i = 0; i < items.size(); ++i) {
        // With three items, i = 2 gives below = items[0]; a lone item leads to itself.
        const auto &above = items[i], &below = items[(i + 1) % items.size()];
        Lead(*above, InputButton::Down, below);
        Lead(*below, InputButton::Up, above);
    }
}

}  // namespace mirelane
