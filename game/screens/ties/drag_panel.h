#pragma once

#include <memory>
#include <vector>

#include "engine/interface/scroll_view.h"
#include "game/screens/ties/fade_layer.h"
#include "game/screens/ties/map_node.h"
#include "game/screens/ties/node_map_base.h"

namespace mirelane {

class ResourceHandle;

/// The board of ties: a map of nodes that is dragged and zoomed, and the ring that opens over one of them.
class DragPanel final : public NodeMapBase {
public:
    enum class Stage { Init, Focus, Map, Ring, Idle, Leave, Done };

    Ref<RingSelector> ring;
    std::vector<Ref<GameObject>> requiredObjects;
    /// Holds the nodes in the order of their indexes.
    Ref<GameObject> nodeRoot;
    Ref<ScrollView> scrollView;
    /// What that drags. It hangs from the middle of the screen's upper edge.
    Ref<RectTransform> content;
    /// What is seen with the map, and what with the ring.
    Ref<FadeLayer> mapLayer, ringLayer;
    float layerFadeDuration = 0.5f;  // seconds
    Vector3 resetScale{0.5f, 0.5f, 1};

    std::vector<Ref<MapNode>> nodes;
    int currentNodeId = 1;
    /// The zoom that the player last asked for.
    Vector3 targetScale{1, 1, 1};
    std::shared_ptr<ResourceHandle> heldResource;

    // The page (drag_panel.cpp).

    /// Null: no item has the keys.
    void SetCurrentMenuItem(const Ref<UiMenuItem>& item) { SetCurrentItem(item); }
    /// The cursor goes there, but the node doesn't become the current one.
    void SelectNode(MapNode& node, bool focus);
    /// Has this node pulse, and no other one.
    void ShowOnlyNode(const MapNode& node);
    void HandleNodePress(MapNode& node, UiEventKind code);
    void OpenRing();
    void CloseRing();
    /// From the jump view to the ring, or out of that.
    void RingBack();
    void SelectFirstPreviewEntry();
    void ReleaseResource();
    /// False while sticks, wheel and keys are another window's, or nobody's.
    bool HearsDevices() const;

    /// It begins anew.
    void StartFadeIn(float seconds) override;
    /// The keys leave the screen's entries for the map.
    void OnActivate() override;
    /// One step back: to the ring, to the map, or to the screen's first page.
    void OnCloseRequest() override;
    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Validate() override;
    void Start() override;
    void OnDestroy() override { ReleaseResource(); }
    static void Describe(Description& d);

    // The view (drag_panel_view.cpp).

    void UpdateZoomInput();
    /// Moves the view towards the current node, the further the closer the zoom; not all the way.
    void FocusCurrentNode();
    /// Each in place of the one that runs.
    Tween TweenTo(Vector2 target, float seconds);
    void TweenScale(Vector3 target, float seconds);
    bool IsScaling() const { return scaleTween.IsPlaying(); }
    void ResetView(float y);
    void SetDragEnabled(bool on) { scrollView->horizontal = scrollView->vertical = on; }

    /// How far the mouse has moved since the last call, while its left button is held.
    Vector3 MouseDragDelta();
    /// The pivot, a point of the target's parent, stays in place.
    static void ScaleAround(const GameObject& target, Vector3 pivot, Vector3 scale);
    static float WindowToScreenRatio();
    Vector2 ScreenCentreLocalPoint() const;
    Vector3 ScreenCentreOffset(Vector3 scale) const;

private:
    void StepInit();
    void StepFocus();
    void StepMap();
    void BeginMapInput();
    void StepRing();
    void StepLeave();

    MapNode& CurrentNode() const { return *FindNode(nodes, currentNodeId); }
    void CrossFade(FadeLayer& from, FadeLayer& to) const;
    /// The arrows lead from each node to its neighbours.
    void LinkNodes();

    Tween moveTween, scaleTween;
    Vector2 lastMousePosition;
};

}  // namespace mirelane
