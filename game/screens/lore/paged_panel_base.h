#pragma once

#include "game/screens/common/fade_page.h"
#include "game/ui/items/slide_panel.h"

namespace mirelane {

class PointerScreenController;

/// A panel that the dial screen shows within itself, in place of a window.
class PagedPanelBase : public FadePage {
public:
    /// Its chosen page says what is shown.
    Ref<PointerScreenController> pointerScreen;
    /// That screen's back button, which the panel stands in for.
    Ref<SlidePanel> slidePanel;
    /// Later openings find the rows as they are.
    bool listBuilt = false;

    /// The panel is still opening, and its screen waits for it.
    virtual bool IsOpening() const = 0;

    void Awake() override;
    static void Describe(Description& d);

protected:
    /// The dials are no row of tabs.
    void BindOwner() override {}
};

}  // namespace mirelane
