#pragma once

#include <vector>

#include "game/ui/menus/ui_menu_item.h"
#include "game/ui/ui_button_item.h"

// Buttons that lie side by side under one parent.
namespace mirelane {

struct GridArrow {
    InputButton button;
    Vector2 direction;
};
inline constexpr GridArrow gridArrows[]{{InputButton::Up, {0, 1}},
                                        {InputButton::Down, {0, -1}},
                                        {InputButton::Left, {-1, 0}},
                                        {InputButton::Right, {1, 0}}};

Vector2 PlaceOnPage(const UiButtonItem& button);

/// Each arrow leads to the nearest button that way. From the top row Up leads to `above`, which may be null.
void LinkByPlace(const std::vector<Ref<UiButtonItem>>& buttons, const Ref<UiMenuItem>& above);

}  // namespace mirelane
