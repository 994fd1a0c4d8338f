#pragma once

#include "game/screens/common/fade_page.h"
#include "game/screens/panorama/picture_viewer_screen.h"

namespace mirelane {

/// A page that belongs to a picture viewer, which has no tabs. Whoever shows it steps it.
class ViewerSceneView : public FadePage {
public:
    Ref<PictureViewerScreen> ownerViewer;
    Ref<SlidePanel> slidePanel;

    /// Gives one of its items the keys; with null, none of them.
    void SetHighlightedItem(const Ref<UiMenuItem>& item) { SetCurrentItem(item); }
    void StartFadeIn(float seconds) override { Begin(UiFadeHelper::StartFadeIn(seconds)); }

    static void Describe(Description& d);

protected:
    void BindOwner() override;
};

}  // namespace mirelane
