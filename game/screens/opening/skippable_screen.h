#pragma once

#include "game/actors/views/interface_views.h"
#include "game/screens/common/menu_screen.h"

namespace mirelane {

/// Base of the screens before the start menu: they show one thing after another, each for a time that the
/// player can cut short.
class SkippableScreen : public MenuScreen {
public:
    float holdTime = 3;
    /// What is left of the present wait.
    float timer = 0;

    /// For a tap, and for the buttons that a prefab wires to it. False while the screen is switched off.
    virtual bool Skip() = 0;
    /// False while a question above it has the keys.
    bool IsSkipPressed() const;

    void OnPress(const UiItemEventRecord&) final { Skip(); }

protected:
    /// Takes the frame off the timer; true when none of it is left.
    bool CountDown() { return (timer -= frameTime) <= 0; }
    static ViewComponent& ViewOf(const Ref<UiItemAddon>& addon);
};

}  // namespace mirelane
