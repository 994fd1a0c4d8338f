#pragma once

#include <vector>

#include "game/screens/ties/fade_layer.h"
#include "game/screens/ties/map_node.h"
#include "game/screens/ties/ring/link_marker.h"
#include "game/screens/ties/ring/ring_item_view.h"

namespace mirelane {

class DragPanel;
class ScreenBase;

struct RingOrderEntry {
    Ref<MapNode> node;
    int ringIndex;
};

/// Opens over a node of the board and sets all who are tied to it on an ellipse around it. One of these can
/// be looked at closer, in the jump view. It borrows the board's own nodes, and its panel steps it.
class RingSelector final : public Component {
public:
    enum class Phase { Closed, Ring, Jump, Finished = 4 };

    Ref<DragPanel> panel;
    /// Whose items are looked for anew when the ring has come or gone.
    Ref<ScreenBase> ownerScreen;
    /// What goes while the ring is open, what comes, and what goes for the jump view.
    Ref<FadeLayer> fadeOutLayer, fadeInLayer, jumpFadeLayer;
    /// The first is shown in the ring and the jump view, the second only in that.
    std::vector<Ref<GameObject>> toggles;
    /// All with one origin, and nothing in them but nodes, items or markers.
    Ref<Transform> boardRoot, ringNodeRoot, jumpNodeRoot;
    Ref<Transform> ringItemRoot, jumpItemRoot, ringMarkerRoot, jumpMarkerRoot;
    Ref<GameObject> ringItemPrefab, linkMarkerPrefab;

    // In seconds.
    float moveDuration = 0.8f, jumpFadeDuration = 0.5f, panelTweenDuration = 0.8f;
    float repeatInterval = 0.1f;  // of the wheel

    float boardDimAlpha = 0.15f;
    /// Half the ellipse's height; it is half as wide again.
    float radius = 800;
    /// Degrees, clockwise from the top.
    float singleLinkAngle = 110, firstSlotAngle = 52;
    Vector3 singleLinkCentre{-600, 200}, centre;
    Vector3 openPanelScale{0.5f, 0.5f, 1}, jumpPanelScale{1, 1, 1};

    Phase phase = Phase::Closed;
    /// Still true while it fades out.
    bool isOpen = false;
    /// The indexes of the node in the middle, and of the one that was last looked at.
    int currentNode = 0, jumpTarget = 0;
    /// A place in `ringOrder`.
    int selection = 0;
    std::vector<RingOrderEntry> ringOrder;
    /// No key and no jump counts before all nodes are on their way.
    bool appearDone = true;

    // Its life (ring_selector.cpp).

    void Open(int nodeIndex);
    void FadeOut();
    /// Goes from the jump view to the ring, or out of the ring. True only for the latter.
    bool Back();
    void Finish() { GoTo(Phase::Finished); }
    void Tick();
    /// What happened to an item while its panel is in ring mode. Always true.
    bool SubmitFromPanel(const UiItemEventRecord& event);
    void HandleNode(MapNode& node, UiEventKind code);
    /// Selects a node without turning the ring.
    void SelectNode(const MapNode& node);
    void ResetSelection() { selection = 0; }
    void StartAppearTimer(float seconds);
    void TickAppearTimer();

    // Where things stand (ring_selector_layout.cpp).

    void Build();
    void Collapse();
    /// Turns the ring until the selected node stands in the first slot.
    void Rotate();
    Tween TweenNodeTo(int nodeIndex, Vector3 target, float seconds, float delay, bool killRunning);
    Vector2 GetSlotPosition(int slot) const;
    Vector2 GetCentrePosition() const;
    /// Null when there is none.
    static const MapLink* FindLink(int from, int to);
    /// Dims the items of all other nodes.
    void HighlightItem(int nodeIndex);
    void UpdateViews();

    // Two nodes alone (ring_selector_jump.cpp).

    void JumpTo(int nodeIndex);
    void ShowJumpView();
    void ReturnToRing();
    void LeaveJumpView();
    /// Takes the nodes of the last jump view home, which stay under its root until then.
    void RestoreJumpedNodes();

    Ref<UiMenuItem> GetMenuItem() const { return menuItem; }

    void ResetViews();
    void Awake() override;
    void Start() override { ResetViews(); }
    static void Describe(Description& d);

private:
    /// Where the board's middle is that of the screen.
    static constexpr Vector2 panelCentre{0, -540};

    void GoTo(Phase next);
    void StepUpdate();
    void HandleInput();
    int ReadTurn();
    MapNode& SelectedNode() const { return *At(ringOrder, selection).node; }

    MapNode& Node(int nodeIndex) const { return *FindNode(nodes, nodeIndex); }
    void SpawnItem(const MapLink& link, float delay);
    void SpawnMarker(Transform& root, const MapLink& link, bool forward, float delay);
    void TakeNodesIntoRing();
    /// Shows all nodes in their form for the map.
    void SetMapListening(bool on);
    void SetToggles(bool first, bool second);
    static void MoveUnder(Transform& root, const Component& moved);
    /// Moves all nodes from one root to another.
    static void MoveNodes(Transform& from, Transform& to);

    void FadeRing(float alpha);
    Ref<RingItemView> FindJumpItem(const Transform& root) const;
    void LogJumpNodes() const;

    std::vector<Ref<MapNode>> nodes;
    std::vector<Ref<RingItemView>> ringItemViews;
    std::vector<Ref<LinkMarker>> linkMarkers;
    Ref<ViewComponent> view, boardView, ringNodesView, ringItemsView, ringMarkersView;
    Ref<UiMenuItem> menuItem;

    bool entered = false;  // the phase has had its first frame
    float appearTimer = 0, repeatTimer = 0;
};

}  // namespace mirelane
