#pragma once

#include <vector>

#include "game/screens/panorama/viewer_scene_view.h"
#include "game/ui/items/list_scroller.h"

namespace mirelane {

/// A page of the viewer with buttons and a list. The list stands still while it fades.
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
