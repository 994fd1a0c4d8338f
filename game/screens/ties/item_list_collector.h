#pragma once

#include <vector>

#include "game/animation/looks/view_component.h"
#include "game/ui/items/ui_gesture_button.h"
#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

/// Knows the items below three roots: those that were active when it woke up.
class ItemListCollector final : public Component {
public:
    Ref<Transform> rootA;
    Ref<GameObject> rootB, rootC;

    std::vector<Ref<UiGestureButton>> itemsA;
    std::vector<Ref<UiThemedButton>> listScreens;
    std::vector<Ref<UiGestureButton>> itemsC;
    /// On its own object; may be null.
    Ref<ViewComponent> view;

    void SetAlpha(float alpha) { view->SetAlphaFactor(alpha); }
    GameObject& Root() const { return *gameObject; }
    /// The player has just confirmed.
    static bool IsActionPressed();

    void Awake() override;
    static void Describe(Description& d);
};

}  // namespace mirelane
