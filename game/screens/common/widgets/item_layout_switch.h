#pragma once

#include <vector>

#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

/// Gives a button the second of several looks when it starts, and fades what lies below its own object.
class ItemLayoutSwitch final : public Component {
public:
    std::vector<MenuLinkRecord> layouts;
    Ref<UiThemedButton> item;

    float GetAlpha() const;
    void SetAlpha(float alpha);
    /// Puts on the second look, if that is enabled. Either way the button takes the size of its sprite.
    void ApplySecondLayout();

    void Awake() override;
    void Start() override { ApplySecondLayout(); }
    static void Describe(Description& d);

private:
    Ref<ViewComponent> view;
};

}  // namespace mirelane
