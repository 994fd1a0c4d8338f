// The board as a page: its steps, what presses come to, and the change between map and ring.
#include "game/screens/ties/drag_panel.h"

#include <limits>
#include <optional>
#include <utility>

#include "game/resources/resource_handle.h"
#include "game/screens/ties/board_tables.h"
#include "game/screens/ties/ring/ring_selector.h"
#include "game/ui/menus/menu_column.h"

namespace mirelane {
namespace {

// Runs the board through its stages: Init places it, Focus brings the current node into view, Map
// takes presses, and Ring waits for the ring to close before it goes back to Focus. A close
// request sends it to Idle and gives the keys to the preview. Map and ring share the nodes' menu
// items and currentNodeId, which says where the ring opens and where the map resumes.
const Registered<DragPanel> registeredDragPanel;

/// The nearest one that way, where a step aside counts double.
std::optional<int> NeighbourOfNode(int node, Vector2 direction) {
    // Stays empty when no node lies that way, and then the arrow gets no link.
    std::optional<int> nearest;
    float least = std::numeric_limits<float>::max();
    for (int other = 0; other < BoardTables::nodeCount; ++other) {
        const Vector2 way = At(BoardTables::NodePositions, other) - At(BoardTables::NodePositions, node);
        // The direction must have length 1 for this split. To the right, a node at (3, 1) costs 3
        // + 2 * 1 = 5, so one at (4, 0) with cost 4 wins. One at (1, 2) is left out as too far
        // aside, and so is the node itself, where both are 0. Of equals the first stays.
        const float along = Dot(way, direction), aside = Length(way - direction * along);
        if (along <= aside / 2 || along + 2 * aside >= least) continue;
        least = along + 2 * aside;
        nearest = other;
    }
    return nearest;
}

}  // namespace

void DragPanel::Describe(Description& d) {
    NodeMapBase::Describe(d);
    d.Field("ring", &DragPanel::ring);
    d.Field("requiredObjects", &DragPanel::requiredObjects);
    d.Field("nodeRoot", &DragPanel::nodeRoot);
    d.Field("scrollView", &DragPanel::scrollView);
    d.Field("content", &DragPanel::content);
    d.Field("mapLayer", &DragPanel::mapLayer);
    d.Field("ringLayer", &DragPanel::ringLayer);
    d.Field("layerFadeDuration", &DragPanel::layerFadeDuration);
    d.Field("resetScale", &DragPanel::resetScale);
}

void DragPanel::Validate() {
    constexpr float outOfSight = -5000;
    NodeMapBase::Validate();
    Require(requiredObjects, *this, "requiredObjects");
    Require(nodeRoot, *this, "nodeRoot");
    Require(content, *this, "content");
    // The board waits out there until StepInit brings it back to 0.
    ResetView(outOfSight);
}

void DragPanel::Start() {
    CollectMenuItems();
    nodes = nodeRoot->FindAllBelow<MapNode>();
    const auto ringGroup = RequireComponent<UiMenuItemGroup>(*ring);
    for (const auto& node : nodes) {
        node->VisibleItem().BindMenuHandler(gameObject);
        // The owners are set before the groups collect, since each group gathers the items that it
        // owns.
        node->menuItem->ownerGroup = ringGroup;
    }
    LinkNodes();
    ringGroup->CollectOwnedItems();
    menuGroup->CollectOwnedItems();
    mapLayer->SetAlpha(1);
    ringLayer->SetAlpha(0);
}

void DragPanel::LinkNodes() {
    using enum InputButton;
    constexpr std::pair<InputButton, Vector2> arrows[] = {
        {Up, {0, 1}}, {Down, {0, -1}}, {Left, {-1, 0}}, {Right, {1, 0}}};
    // A neighbour's number is used as a place in `nodes`, so the nodes must stand there in the
    // order of their indexes.
    for (const auto& node : nodes)
        for (const auto& [button, direction] : arrows)
            if (const auto next = NeighbourOfNode(node->normalItem->index, direction))
                Lead(*node->menuItem, button, At(nodes, *next)->normalItem->menuItem);
}

void DragPanel::ReleaseResource() {
    // The member is emptied first, so a second call releases nothing.
    if (const auto held = std::exchange(heldResource, nullptr)) held->ReleaseReference();
}

// The steps.

void DragPanel::StartFadeIn(float seconds) {
    NodeMapBase::StartFadeIn(seconds);
    GoTo(Stage::Init);
}

void DragPanel::Tick(float deltaTime) {
    switch (Current<Stage>()) {
        case Stage::Init: StepInit(); break;
        case Stage::Focus: StepFocus(); break;
        case Stage::Map: StepMap(); break;
        case Stage::Ring: StepRing(); break;
        case Stage::Leave: StepLeave(); break;
        case Stage::Idle:
        case Stage::Done: break;
    }
    NodeMapBase::Tick(deltaTime);
    // Isn't bound to the Ring stage, so the ring can go on after the board has left it.
    if (IsRunning()) ring->Tick();
    // Each face that comes under the pointer calls the board to itself, but a hand that drags it holds it.
    if (scrollView->horizontal && scrollView->IsDragged()) moveTween.Kill();
}

void DragPanel::StepInit() {
    UiPageManager::SetMenuInputEnabled(false);
    ResetView(0);
    // Needs a currentNodeId that is a place in `nodes`, as the lookup goes by it.
    SelectNode(*At(nodes, currentNodeId), true);
    GoTo(Stage::Focus);
}

void DragPanel::StepFocus() {
    // From 0, the first call just counts to FollowZoom. There it keeps the node in focus as long
    // as the scale changes, then counts to Arrive, and the call after that goes on to the map.
    // Without a zoom that is the third call.
    enum { Wait, FollowZoom, Arrive };
    if (steps[1] == FollowZoom && IsScaling()) return FocusCurrentNode();
    if (steps[1]++ < Arrive) return;
    // What the player pointed at meanwhile went unheard, and must be able to be selected again.
    CurrentNode().VisibleItem().menuItem->Select();
    SelectNode(CurrentNode(), true);
    GoTo(Stage::Map);
}

void DragPanel::StepMap() {
    if (HearsDevices()) UpdateZoomInput();
    BeginMapInput();
}

void DragPanel::BeginMapInput() {
    // Is asked again at each step of the map until the preview stays in place. The input that
    // StepInit switched off comes back here.
    if (running || !previewScreen->IsStaying() || !Entering()) return;
    previewScreen->panelMode = false;
    UiPageManager::SetMenuInputEnabled(true);
}

void DragPanel::StepRing() {
    if (!ring->isOpen) CloseRing();
}

void DragPanel::StepLeave() { RestIn(Stage::Done); }

// The cursor.

bool DragPanel::HearsDevices() const { return IsOwnerPageHidden() && UiPageManager::IsMenuInputEnabled(); }

void DragPanel::OnActivate() {
    owner->SetEntriesLocked(false);
    SetCurrentMenuItem(CurrentNode().menuItem);
}

void DragPanel::ShowOnlyNode(const MapNode& node) {
    for (const auto& other : nodes) {
        if (other.Get() == &node) {
            other->PlayShow();
        } else {
            other->PlayHide();
            // Hiding a node doesn't unlight its item, so that is done separately.
            DropHighlight(other->VisibleItem().menuItem);
        }
    }
}

void DragPanel::SelectNode(MapNode& node, bool focus) {
    ShowOnlyNode(node);
    SetCurrentMenuItem(node.menuItem);
    if (focus) FocusCurrentNode();
}

void DragPanel::OnPress(const UiItemEventRecord& event) {
    const auto node = FindNodeByItem(nodes, event.sender);
    if (!node) return;
    // The ring hears the press first. HandleNodePress then drops it, as it acts in the Map stage
    // alone.
    if (IsIn(Stage::Ring)) ring->SubmitFromPanel(event);
    HandleNodePress(*node, event.kind);
}

void DragPanel::HandleNodePress(MapNode& node, UiEventKind code) {
    if (!IsIn(Stage::Map)) return;
    UiButtonItem& item = node.VisibleItem();
    switch (code) {
        case UiEventKind::PointerExit: item.menuItem->SetCurrentState(true); break;
        case UiEventKind::PointerEnter:
        case UiEventKind::Select:
            item.menuItem->Select();
            // Comes before SelectNode, which moves the board to the current node and would
            // otherwise go to the old one.
            currentNodeId = item.index;
            SelectNode(node, true);
            break;
        case UiEventKind::Submit:
            // A submit by another button does nothing; one by South goes on as a click.
            if (item.pageOwner->lastBindingButton != InputButton::South) break;
            [[fallthrough]];
        case UiEventKind::Click:
            item.SendCode(code);
            SelectNode(node, true);
            // The ring opens on currentNodeId, which the hover or selection before the click has
            // set.
            OpenRing();
            break;
        case UiEventKind::PointerDown: moveTween.Kill(); break;  // or the face would slide from under it
        default: break;
    }
}

// Map and ring.

void DragPanel::OpenRing() {
    ring->Open(currentNodeId);
    previewScreen->panelMode = false;
    CrossFade(*mapLayer, *ringLayer);
    GoTo(Stage::Ring);
}

void DragPanel::CloseRing() {
    constexpr float zoomSeconds = 0.5f;
    // The Focus stage below follows this zoom and keeps the node in view until the scale has
    // settled.
    TweenScale(targetScale, zoomSeconds);
    SelectNode(CurrentNode(), true);
    CrossFade(*ringLayer, *mapLayer);
    GoTo(Stage::Focus);
}

void DragPanel::CrossFade(FadeLayer& from, FadeLayer& to) const {
    // Both fades have fixed starting points, so the layers always begin as one full and one empty,
    // even if an earlier fade was cut short.
    from.FadeTo(0, layerFadeDuration).From(1);
    to.FadeTo(1, layerFadeDuration).From(0);
}

void DragPanel::RingBack() { ring->Back(); }

void DragPanel::OnCloseRequest() {
    if (IsIn(Stage::Ring)) {
        // While the ring is still in one of its phases, the request takes one step back in it and
        // the board stays.
        if (ring->phase != RingSelector::Phase::Closed) return RingBack();
        CloseRing();  // it is closing already
    }
    // Replaces the Focus stage that CloseRing has just set, so the board rests and doesn't take
    // the keys again.
    GoTo(Stage::Idle);
    previewScreen->panelMode = true;
    SelectFirstPreviewEntry();
}

void DragPanel::SelectFirstPreviewEntry() {
    // A preview without entries gives null, and its selection is left alone.
    if (const auto first = previewScreen->GetEntry(0)) previewScreen->ChangeSelection(*first, true);
}

}  // namespace mirelane
