#pragma once

#include "game/screens/common/list_screen.h"

namespace mirelane {

/// Teo's sea chest: his sketchbook, his route, and what he brought home. A page may take the back button for
/// itself by clearing `panelMode`; the next page that comes gives it back.
class SlideTabMenuScreen final : public ListScreen {
public:
    void ResetTabOffsets() { RaiseOnly(entries, nullptr); }

    void Awake() override;
    void Start() override;

private:
    Ref<ViewComponent> defaultTabView;
};

class SlideTabMenuItems final : public ControllerGroup<SlideTabMenuScreen> {};

}  // namespace mirelane
