#pragma once

#include <optional>

#include "engine/motion/tween.h"
#include "engine/scene/transform.h"
#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

/// Beside a screen's back button: slides it in and out. Its keys work only in between. It hears the button's
/// events first, and hands them on to the screen. A pointer that slides off before it lets go has only left.
class SlidePanel final : public Component, public IMenuItemHandler {
public:
    /// Where the button is while it is hidden, anchored. It is shown where the prefab puts it.
    Vector2 hiddenPosition;
    /// The button.
    Ref<UiThemedButton> list;

    /// Without `slides` it is there at once.
    void Play(bool slides);
    void Close();
    void HideAtOnce();
    /// Never has a value: no screen waits for the slide.
    std::optional<bool> IsTweenPlaying() const { return std::nullopt; }

    /// True for the events of its button.
    bool OnItemEvent(const UiItemEventRecord& event) override;
    /// For the codes that the button is sent: that of a leaving pointer sounds like going back.
    void OnItemCode(const UiItemEventRecord& event);
    bool IsPressed() const { return pressed; }

    void Awake() override;
    void Update() override;
    static void Describe(auto& v) { v.Field("hiddenPosition", &SlidePanel::hiddenPosition); }

private:
    void Slide(Vector2 from, Vector2 to, Ease ease);

    Ref<IMenuItemHandler> screen;
    Ref<RectTransform> rect;
    Ref<UiMenuItem> menuItem;
    Vector2 shownPosition;
    Tween slide;
    bool pressed = false, heldByPointer = false;
};

}  // namespace mirelane
