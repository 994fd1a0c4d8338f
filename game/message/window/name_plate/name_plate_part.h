#pragma once

#include "game/animation/looks/view_component.h"
#include "game/ui/items/ui_gesture_button.h"

namespace mirelane {

/// One of the two looks of a NamePlateMessageItem: a frame, and a plate on it that hears the player. It is
/// hidden until it is shown.
class NamePlatePart final : public Component {
public:
    /// Set by the prefab; each has an image.
    Ref<UiGestureButton> plateItem, frameItem;
    /// What the whole look fades by, on the same object.
    Ref<ViewComponent> view;

    void Show() { Switch(true); }
    void Hide() { Switch(false); }
    /// How solid the frame is, from 0 to 1.
    void SetAlpha(float alpha);
    Ref<GameObject> GetPlateObject() const { return plateItem->gameObject; }

    void Awake() override;
    void Start() override { Switch(shown); }  // a restored line may have been here first
    static void Describe(auto& v) {
        v.Field("plateItem", &NamePlatePart::plateItem);
        v.Field("frameItem", &NamePlatePart::frameItem);
    }

private:
    void Switch(bool on);

    bool shown = false;
};

}  // namespace mirelane
