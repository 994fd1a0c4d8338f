/*
 * Moves tabs up and down, hands the keys to an item and draws numbers without repeats. Lower and
 * Raise both go through AtRest, which ends a tween still running on the tab, so that two never
 * move it at once.
 */
#include "game/screens/common/menu_helpers.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/motion/transform_tweens.h"
#include "game/input/input_manager.h"
#include "game/ui/menus/ui_menu_item_group.h"

namespace mirelane {
namespace {

RectTransform& AtRest(const UiButtonItem& tab) {
    RectTransform& rect = *RequireComponent<RectTransform>(tab);
    Tweens::KillOn(&rect, true);
    return rect;
}

}  // namespace

bool IsDirectionPressed() {
    constexpr std::string_view arrows[]{"Up", "Down", "Left", "Right"};
    return std::ranges::any_of(arrows,
                               [](std::string_view arrow) { return InputManager::IsPressed(0, arrow); });
}

void GiveKeysTo(UiMenuItemGroup& group, const Ref<UiMenuItem>& item) {
    if (!item) DropHighlight(group.currentItem);
    group.currentItem = item;
    if (item) item->Select(true);
}

void Lower(const UiButtonItem& tab) {
    RectTransform& rect = AtRest(tab);
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, tabRestY});
}

void Raise(const UiButtonItem& tab) {
    constexpr float seconds = 0.1f;
    // The target is an offset: a tab resting at -16 rises by 16 to 0. So RaiseOnly lowers it
    // first.
    Tweens::AnchoredPosition(AtRest(tab), {0, -tabRestY}, seconds).FromOffset({}).SetEase(Ease::OutQuad);
}

// With a count of 1 only 0 can come, and drawing again would never end. The first draw always
// stands, as `last` begins at -1.
int NoRepeatPicker::Pick(int count) {
    int drawn = RandomRange(0, count);
    while (drawn == last && count > 1) drawn = RandomRange(0, count);
    return last = drawn;
}

}  // namespace mirelane
