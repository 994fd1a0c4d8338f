#pragma once

#include <vector>

#include "game/screens/common/fade_page.h"
#include "game/screens/panorama/picture_viewer_screen.h"
#include "game/ui/items/list_scroller.h"

namespace mirelane {

/// A page that belongs to a picture viewer, which has no tabs. Whoever shows it steps it.
class ViewerSceneView : public FadePage {
public:
    Ref<PictureViewerScreen> ownerViewer;
    Ref<SlidePanel> slidePanel;

    /// Null: none of them.
    void SetHighlightedItem(const Ref<UiMenuItem>& item) { SetCurrentItem(item); }
    void StartFadeIn(float seconds) override { Begin(UiFadeHelper::StartFadeIn(seconds)); }

    static void Describe(Description& d);

protected:
    void BindOwner() override;
};

/// One with buttons and a list. The list stands still while it fades.
class ViewerListView final : public ViewerSceneView {
public:
    std::vector<Ref<UiButtonItem>> buttons;
    Ref<ListScroller> subPanel;

    void RefreshList() { subPanel->Refresh(); }
    static void OnItemPress(const UiButtonItem& button, UiEventKind code);

    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Awake() override;
    static void Describe(Description& d);
};

}  // namespace mirelane
