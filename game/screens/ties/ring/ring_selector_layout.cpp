// Where the ring's nodes stand, and how it is built from the board and taken apart again.
#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/motion/transform_tweens.h"
#include "game/resources/asset_lookup.h"
#include "game/screens/ties/drag_panel.h"
#include "game/screens/ties/ring/ring_selector.h"

namespace mirelane {

Vector2 RingSelector::GetSlotPosition(int slot) const {
    constexpr float stretch = 1.5f;
    const int count = static_cast<int>(BoardTables::Links(currentNode).size());
    // Needs at least one link, as it divides by their number. Seven links give steps of 51
    // degrees, which add up to 357, so the last gap is 54.
    const int step = 360 / count;  // whole degrees; what is left over widens the last gap
    const float first = count == 1 ? singleLinkAngle : firstSlotAngle;
    const float angle = (first + static_cast<float>(step * (slot % count))) * radiansPerDegree;
    // The angle runs clockwise from the top, hence sine for x and cosine for y. Slot 0 at 52
    // degrees with a radius of 800 lies at about (946, 493).
    return {std::sin(angle) * radius * stretch, std::cos(angle) * radius};
}

Vector2 RingSelector::GetCentrePosition() const {
    return (BoardTables::Links(currentNode).size() == 1 ? singleLinkCentre : centre).XY();
}

const MapLink* RingSelector::FindLink(int from, int to) {
    const auto links = BoardTables::Links(from);
    // The first match counts if several links lead to the same node.
    const auto link = std::ranges::find(links, to, &MapLink::target);
    return link == links.end() ? nullptr : &*link;
}

Tween RingSelector::TweenNodeTo(int nodeIndex, Vector3 target, float seconds, float delay, bool killRunning) {
    Transform& place = *Node(nodeIndex).transform;
    // A node may still be on its way from an earlier move, and two tweens would pull at the same
    // position.
    if (killRunning) Tweens::KillOn(&place);
    return Tweens::LocalPosition(place, target, seconds).SetEase(Ease::OutQuart).SetDelay(delay).LinkTo(this);
}

void RingSelector::Build() {
    // Seconds from one to the next, and before the first marker.
    constexpr float nodeInterval = 0.06f, itemInterval = 0.1f, markerDelay = 0.8f;
    const auto links = BoardTables::Links(currentNode);
    const int count = static_cast<int>(links.size());
    // The last of five nodes sets out after 4.5 intervals, or 0.27 seconds, and the timer ends
    // after 6.5, or 0.39. Input therefore opens while the nodes are still moving, but after all
    // have started.
    StartAppearTimer((static_cast<float>(count) + 1.5f) * nodeInterval);
    TweenNodeTo(currentNode, GetCentrePosition(), 2 * moveDuration, 0, true);
    for (int slot = 0; const MapLink& link : links) {
        // Taken before slot is counted up below, so that node, cord and marker of one link are
        // timed by the same number.
        const auto turn = static_cast<float>(slot);
        TweenNodeTo(link.target, GetSlotPosition(slot), moveDuration, (turn + 0.5f) * nodeInterval, true);
        Node(link.target).ringSlot = slot++ - selection % count;
        SpawnItem(link, (turn + 0.5f) * itemInterval);
        SpawnMarker(*ringMarkerRoot, link, false, turn * itemInterval + markerDelay);
    }
    // The nodes change parents with their tweens already running. Their local targets stay right
    // because all roots have one origin.
    TakeNodesIntoRing();
    FadeView(*boardView, boardDimAlpha, moveDuration);
    SetToggles(true, false);
    // Comes last, when the nodes have their new parents and handlers and the cords exist.
    ownerScreen->RebuildItemMaps();
}

void RingSelector::SpawnItem(const MapLink& link, float delay) {
    const auto item = AssetLookup::InstantiateUnder(ringItemPrefab, {}, {}, *ringItemRoot, &ringItemViews)
                          .GetComponent<RingItemView>();
    // The ends have to be known before the ring's next UpdateViews places this cord.
    item->Setup(link.target, *Node(currentNode).gameObject, *Node(link.target).gameObject);
    item->PlayShow(moveDuration, delay);
    item->Button().BindMenuHandler(panel->gameObject);
}

void RingSelector::SpawnMarker(Transform& root, const MapLink& link, bool forward, float delay) {
    const auto marker = AssetLookup::InstantiateUnder(linkMarkerPrefab, {}, {}, root, &linkMarkers)
                            .GetComponent<LinkMarker>();
    marker->Setup(*Node(currentNode).gameObject, *Node(link.target).gameObject, link, currentNode,
                  link.target, forward);
    marker->Show(moveDuration, delay);
}

void RingSelector::TakeNodesIntoRing() {
    // Brings home what an earlier ring still holds. With the default times isOpen falls after 0.4
    // seconds, but Collapse returns the nodes after 0.8, so a new ring can open in between.
    MoveNodes(*ringNodeRoot, *boardRoot);
    for (const auto& node : nodes) {
        // First all nodes lose their handler, then those that are taken into the ring get the
        // panel's. The other way round the ring's own nodes would end up deaf.
        node->VisibleItem().BindMenuHandler(nullptr);
        node->menuItem->interactable = false;  // the ring reads the keys itself
    }
    const auto take = [this](MapNode& node) {
        MoveUnder(*ringNodeRoot, node);
        node.SetSelected(true);
        // The middle node is the only one taken in without it.
        node.SetSelectedItemEnabled(node.nodeIndex != currentNode);
        node.VisibleItem().BindMenuHandler(panel->gameObject);
    };
    for (const MapLink& link : BoardTables::Links(currentNode)) take(Node(link.target));
    take(Node(currentNode));
}

void RingSelector::Rotate() {
    for (const auto& [node, ringIndex] : ringOrder) {
        // With five nodes and selection 2, node 2 goes to slot 0, node 3 to slot 1 and node 1, at
        // -1, to slot 4. The slot is stored as well, because ReturnToRing sends a node back to it.
        node->ringSlot = WrapIndex(ringIndex - selection, static_cast<int>(ringOrder.size()));
        TweenNodeTo(node->nodeIndex, GetSlotPosition(node->ringSlot), moveDuration, 0, false);
    }
}

void RingSelector::Collapse() {
    // Has to come first: the callback below only empties the ring's root, and nodes of the last
    // jump view may still be under the other one.
    RestoreJumpedNodes();
    const auto sendHome = [this](int nodeIndex) {
        TweenNodeTo(nodeIndex, At(BoardTables::NodePositions, nodeIndex), moveDuration, 0, true);
    };
    sendHome(currentNode);
    for (const MapLink& link : BoardTables::Links(currentNode)) sendHome(link.target);
    // The nodes join the board only when it is fully visible again; under its root any sooner,
    // they would be dimmed along with it. The map listens from then on, so nothing can be pressed
    // during the flight.
    FadeView(*boardView, 1, moveDuration).OnComplete(Bind(this, [this] {
        MoveNodes(*ringNodeRoot, *boardRoot);
        SetMapListening(true);
    }));
    SetMapListening(false);
    for (const auto& item : ringItemRoot->FindAllBelow<RingItemView>(true)) item->PlayHide(moveDuration, 0);
    for (const auto& marker : ringMarkerRoot->FindAllBelow<LinkMarker>(true)) marker->Hide(moveDuration, 0);
    SetToggles(false, false);
    HighlightItem(jumpTarget);
    ownerScreen->RebuildItemMaps();
}

void RingSelector::SetMapListening(bool on) {
    for (const auto& node : nodes) {
        node->SetSelected(false);
        // Asked for after SetSelected, so that the handler goes to the item that shows in the
        // map's form.
        UiButtonItem& item = node->VisibleItem();
        item.BindMenuHandler(on ? panel->gameObject : nullptr);
        item.SetEnabled(on);
        item.menuItem->SetEnabled(on);
        node->menuItem->interactable = on;
        node->SetSelectedItemEnabled(false);
    }
}

void RingSelector::SetToggles(bool first, bool second) {
    At(toggles, 0)->SetActive(first);
    At(toggles, 1)->SetActive(second);
}

void RingSelector::MoveUnder(Transform& root, const Component& moved) {
    // Keeping the world placement means that a node or cord doesn't jump on screen when it changes
    // roots.
    moved.transform->SetParent(&root, Transform::Keep::World);
}

void RingSelector::MoveNodes(Transform& from, Transform& to) {
    for (const auto& node : from.FindAllBelow<MapNode>(true)) MoveUnder(to, *node);
}

void RingSelector::HighlightItem(int nodeIndex) {
    // If no cord leads to that node, all are dimmed.
    for (const auto& item : ringItemViews) item->Index() == nodeIndex ? item->Highlight() : item->Dim();
}

void RingSelector::UpdateViews() {
    // The jump view's cord has left the ring's root, so both roots are gone through. Cords that
    // are switched off are passed over.
    for (const auto& root : {ringItemRoot, jumpItemRoot})
        for (const auto& item : root->FindAllBelow<RingItemView>()) item->Tick();
    for (const auto& root : {ringMarkerRoot, jumpMarkerRoot})
        for (const auto& marker : root->FindAllBelow<LinkMarker>()) marker->UpdatePlacement();
}

}  // namespace mirelane
