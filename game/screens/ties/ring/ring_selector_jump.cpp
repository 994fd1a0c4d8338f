// The jump view: the ring's middle and one of its nodes alone, with both halves of their tie.
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/screens/ties/drag_panel.h"
#include "game/screens/ties/ring/ring_selector.h"

namespace mirelane {

void RingSelector::JumpTo(int nodeIndex) {
    // Presses on items get here without the test in HandleInput, so the appear timer is checked
    // again. The middle node has no tie to itself to show.
    if (nodeIndex == currentNode || !appearDone) return;
    jumpTarget = nodeIndex;
    panel->TweenTo(panelCentre, panelTweenDuration);
    panel->TweenScale(jumpPanelScale, panelTweenDuration);
    ShowJumpView();
    panel->SetDragEnabled(false);
    GoTo(Phase::Jump);  // back in the ring, its first frame puts the cursor on the selected node again
}

void RingSelector::ShowJumpView() {
    // With the default values the cord's head starts at 0.2 + 1 + 0.8 / 2 = 1.6 seconds, together
    // with the forward marker.
    constexpr float itemDelay = 0.2f, forwardDelay = 1.6f, backwardDelay = 1;
    // ReturnToRing leaves its two nodes under the jump root. Without this the last target would
    // show up beside the new one.
    RestoreJumpedNodes();
    const MapLink* const link = FindLink(currentNode, jumpTarget);
    if (!link) throw NullReference(Format("no link leads from node {0} to {1}", currentNode, jumpTarget));
    const auto& places = At(BoardTables::TravelOffsets, link->direction);
    // The parity of side decides who takes which of the two places: with side 0 the middle node
    // gets place 0 and the target place 1, with side 1 it is the other way round.
    TweenNodeTo(currentNode, At(places, link->side % 2), moveDuration, 0, true);
    TweenNodeTo(jumpTarget, At(places, (link->side + 1) % 2), moveDuration, 0, false);

    LogJumpNodes();
    for (const auto& node : nodes)
        if (node->nodeIndex == jumpTarget || node->nodeIndex == currentNode) MoveUnder(*jumpNodeRoot, *node);
    LogJumpNodes();
    if (const auto item = FindJumpItem(*ringItemRoot)) {
        item->PlayShow(moveDuration, itemDelay);
        MoveUnder(*jumpItemRoot, *item);
    }
    SpawnMarker(*jumpMarkerRoot, *link, true, forwardDelay);
    SpawnMarker(*jumpMarkerRoot, *link, false, backwardDelay);

    // The two nodes and their cord have left the ring's roots by now, so they don't fade with the
    // others.
    FadeRing(0);
    SetToggles(true, true);
    HighlightItem(jumpTarget);
}

void RingSelector::ReturnToRing() {
    TweenNodeTo(currentNode, GetCentrePosition(), moveDuration, 0, false);
    MapNode& node = Node(jumpTarget);
    Tween way = TweenNodeTo(jumpTarget, GetSlotPosition(node.ringSlot), moveDuration, 0, false);
    node.SetMoveTween(way);
    // It takes no presses on its way, and doesn't join the ring's root at its end.
    UiButtonItem& button = node.VisibleItem();
    button.interactable = false;
    way.OnComplete(Bind(&button, [&button] { button.interactable = true; }));

    // The cord goes back at once, where the next jump will look for it; the nodes wait for
    // RestoreJumpedNodes.
    if (const auto item = FindJumpItem(*jumpItemRoot)) MoveUnder(*ringItemRoot, *item);
    for (const auto& marker : jumpMarkerRoot->FindAllBelow<LinkMarker>(true)) marker->Hide(moveDuration, 0);
    FadeRing(1);
    SetToggles(true, false);
}

void RingSelector::LeaveJumpView() {
    panel->TweenScale(openPanelScale, panelTweenDuration);
    ReturnToRing();
    panel->SetDragEnabled(true);
    // GoTo isn't needed: entered has been false since JumpTo, as StepUpdate doesn't run in the
    // jump phase.
    phase = Phase::Ring;
}

void RingSelector::RestoreJumpedNodes() {
    for (const auto& node : jumpNodeRoot->FindAllBelow<MapNode>(true))
        node->VisibleItem().interactable = true;
    MoveNodes(*jumpNodeRoot, *ringNodeRoot);
}

void RingSelector::FadeRing(float alpha) {
    for (const auto& faded : {ringNodesView, ringItemsView, ringMarkersView})
        FadeView(*faded, alpha, moveDuration);
    jumpFadeLayer->FadeTo(alpha, jumpFadeDuration);
}

Ref<RingItemView> RingSelector::FindJumpItem(const Transform& root) const {
    // Only active cords are searched, so one that PlayHide has switched off isn't picked.
    for (const auto& item : root.FindAllBelow<RingItemView>())
        if (item->Index() == jumpTarget) return item;
    return {};
}

void RingSelector::LogJumpNodes() const {
    for (const auto& node : jumpNodeRoot->FindAllBelow<MapNode>())
        Log::Info(Format("in the jump view: {0}, {1}", node->nodeIndex, node->gameObject->name), this);
}

}  // namespace mirelane
