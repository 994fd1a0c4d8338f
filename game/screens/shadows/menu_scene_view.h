#pragma once

#include "game/screens/common/fade_page.h"
#include "game/ui/items/slide_panel.h"

namespace mirelane {

/// What a `MenuSceneScreen`, its `owner`, shows for one of its items. Subclasses answer `Show`, `Activate`
/// and `Cancel` as any page does: in `OnShow`, `OnActivate` and `OnCloseRequest`.
class MenuSceneView : public FadePage {
public:
    Ref<SlidePanel> slidePanel;

    void SetHighlightedItem(const Ref<UiMenuItem>& item) { SetCurrentItem(item); }
    void BeginEnter(float seconds) { StartFadeIn(seconds); }
    void FadeOut(float seconds) { StartFadeOut(seconds); }

    void Show() { OnShow(); }
    void Activate() { OnActivate(); }
    void Cancel() { OnCloseRequest(); }
    /// It lays itself out anew.
    virtual void Refresh() {}

    void Awake() override {
        FadePage::Awake();
        Require(slidePanel, *this, "slidePanel");
    }
    static void Describe(Description& d) {
        FadePage::Describe(d);
        d.Field("slidePanel", &MenuSceneView::slidePanel);
    }
};

}  // namespace mirelane
