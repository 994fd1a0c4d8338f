/*
 * Gathers the buttons below three roots into lists, once, on waking.
 */
#include "game/screens/ties/item_list_collector.h"

#include "game/input/input_manager.h"

namespace mirelane {

static const Registered<ItemListCollector> registeredItemListCollector;

void ItemListCollector::Describe(Description& d) {
    d.Field("rootA", &ItemListCollector::rootA);
    d.Field("rootB", &ItemListCollector::rootB);
    d.Field("rootC", &ItemListCollector::rootC);
}

void ItemListCollector::Awake() {
    // The view may be absent, and then SetAlpha can't be used.
    view = GetComponent<ViewComponent>();
    // The roots have to be set by now, and buttons added later aren't in the lists.
    itemsA = rootA->FindAllBelow<UiGestureButton>();
    listScreens = rootB->FindAllBelow<UiThemedButton>();
    itemsC = rootC->FindAllBelow<UiGestureButton>();
}

bool ItemListCollector::IsActionPressed() { return InputManager::IsPressed(0, "Confirm"); }

}  // namespace mirelane
