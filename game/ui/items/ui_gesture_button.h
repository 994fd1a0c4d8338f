#pragma once

#include "game/ui/gestures/ui_gestures.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

/// A surface that takes gestures: those of the relays on its object. It shows nothing by itself, and its menu
/// handler hears of everything that happens to it.
class UiGestureButton final : public UiButtonItem {
public:
    UiGestureButton() { repeats = true; }  // unless it is told to open something

    bool HandleEvent(const UiItemEventRecord& event) override;
    void Initialise() override;

private:
    UiGestures gestures;
};

}  // namespace mirelane
