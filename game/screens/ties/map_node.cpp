/*
 * Runs one node of the board: the index of its map button picks its sprites and its place, two
 * image layers pulse on demand, and one of its two buttons shows at a time. For the ring, it is
 * handed a tween whose end moves it under ringParent, into its slot. Start has to run before that,
 * since it sets the index and rect.
 */
#include "game/screens/ties/map_node.h"

#include <algorithm>
#include <utility>

#include "game/screens/ties/board_tables.h"
#include "game/screens/ties/fade_layer.h"
#include "game/screens/ties/ring/ring_selector.h"

namespace mirelane {
namespace {

const Registered<MapNode> registeredMapNode;
const Registered<ImageLayer> registeredImageLayer;

// A pulse that is already active goes on undisturbed, so repeated calls don't restart the swing.
// One swing takes 1 second down from 0.95 and 1 second back.
void StartPulse(ImageLayer& layer, Tween& pulse, float faintest) {
    constexpr float brightest = 0.95f;
    layer.gameObject->SetActive(true);
    if (pulse.IsActive()) return;
    pulse = FadeView(*layer.view, faintest, MapNode::pulseDuration)
                .From(brightest)
                .SetLoops(-1, Loop::ThereAndBack);
}

void StopPulse(ImageLayer& layer, Tween& pulse) {
    pulse.Kill(true);
    layer.gameObject->SetActive(false);
}

}  // namespace

void MapNode::Describe(Description& d) {
    d.Field("pulseLayerA", &MapNode::pulseLayerA);
    d.Field("pulseLayerB", &MapNode::pulseLayerB);
    d.Field("normalItem", &MapNode::normalItem);
    d.Field("selectedItem", &MapNode::selectedItem);
    d.Field("menuItem", &MapNode::menuItem);
    d.Field("spritesA", &MapNode::spritesA);
    d.Field("spritesB", &MapNode::spritesB);
}

void MapNode::Initialise() {
    nodeIndex = normalItem->index;
    const int sprite = At(BoardTables::NodeSpriteIndex, nodeIndex);
    pulseLayerA->Show(At(spritesA, sprite));
    pulseLayerB->Show(At(spritesB, sprite));
    // Both layers stay switched off until PlayShow.
    PlayHide();
    rect = &RectangleOf(*this);
    rect->SetAnchoredPosition(At(BoardTables::NodePositions, nodeIndex));
    SetSelected(false);
}

void MapNode::SetSelected(bool on) {
    selected = on;
    normalItem->gameObject->SetActive(!on);
    selectedItem->gameObject->SetActive(on);
}

void MapNode::PlayShow() {
    StartPulse(*pulseLayerA, pulseTweenA, 0.65f);
    StartPulse(*pulseLayerB, pulseTweenB, 0.15f);
}

void MapNode::PlayHide() {
    StopPulse(*pulseLayerA, pulseTweenA);
    StopPulse(*pulseLayerB, pulseTweenB);
}

void MapNode::SetMoveTween(Tween tween) {
    moveTween = std::move(tween);
    // A tween that isn't active gets no callback, so it doesn't bring the node into the ring.
    if (moveTween.IsActive()) moveTween.OnComplete(Bind(this, &MapNode::OnMoveFinished));
}

void MapNode::OnMoveFinished() {
    // The parent changes first, because the anchored position that follows is measured from it.
    transform->SetParent(ringParent.Get(), Transform::Keep::World);
    rect->SetAnchoredPosition(ring->GetSlotPosition(ringSlot));
}

Ref<MapNode> FindNode(const std::vector<Ref<MapNode>>& nodes, int nodeIndex) {
    const auto found = std::ranges::find(nodes, nodeIndex, [](const auto& node) { return node->nodeIndex; });
    return found == nodes.end() ? nullptr : *found;
}

Ref<MapNode> FindNodeByItem(const std::vector<Ref<MapNode>>& nodes, const Ref<GameObject>& object) {
    // The object of a node's hidden button finds nothing.
    for (const auto& node : nodes)
        if (node->VisibleItem().gameObject == object.Get()) return node;
    return {};
}

}  // namespace mirelane
