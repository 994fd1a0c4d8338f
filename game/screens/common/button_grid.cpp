/*
 * Links buttons by where they stand, so that the arrow keys can move between them. For each button
 * and arrow, LinkByPlace lets NeighbourOf score the others and hands the best, or null, to Lead.
 */
#include "game/screens/common/button_grid.h"

#include <cmath>
#include <limits>

#include "engine/scene/transform.h"
#include "game/ui/menus/menu_column.h"

namespace mirelane {
namespace {

/// The nearest button in a direction, one in line before one that is off it; null at the page's edge.
Ref<UiMenuItem> NeighbourOf(const UiButtonItem& from, Vector2 direction,
                            const std::vector<Ref<UiButtonItem>>& buttons) {
    Ref<UiMenuItem> nearest;
    float least = std::numeric_limits<float>::max();
    for (const auto& button : buttons) {
        const Vector2 way = PlaceOnPage(*button) - PlaceOnPage(from);
        const float ahead = way.x * direction.x + way.y * direction.y;
        // Distance to the side counts four times: going right, a button at (100, 0) scores 100 and
        // beats one at (60, 20), which scores 60 + 80 = 140.
        const float distance = ahead + 4 * std::abs(way.x * direction.y - way.y * direction.x);
        // This also drops `from` itself, whose way is zero. On a tie the earlier button stays.
        if (ahead < 1 || distance >= least) continue;
        least = distance;
        nearest = button->menuItem;
    }
    return nearest;
}

}  // namespace

Vector2 PlaceOnPage(const UiButtonItem& button) {
    const Vector3 place = button.transform->LocalPosition();
    return {place.x, place.y};
}

void LinkByPlace(const std::vector<Ref<UiButtonItem>>& buttons, const Ref<UiMenuItem>& above) {
    for (const auto& button : buttons)
        for (const auto& [arrow, direction] : gridArrows) {
            const auto next = NeighbourOf(*button, direction, buttons);
            Lead(*button->menuItem, arrow, !next && arrow == InputButton::Up ? above : next);
        }
}

}  // namespace mirelane
