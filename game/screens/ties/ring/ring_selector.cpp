// The ring's life: opening, closing, and what the player does in between.
#include "game/screens/ties/ring/ring_selector.h"

#include <algorithm>
#include <utility>

#include "engine/base/clock.h"
#include "game/audio/audio_system.h"
#include "game/input/input_manager.h"
#include "game/screens/ties/drag_panel.h"

namespace mirelane {
namespace {

const Registered<RingSelector> registeredRingSelector;

constexpr float ringFadeSeconds = 0.4f, ringVeilAlpha = 0.7f;

}  // namespace

void RingSelector::Describe(Description& d) {
    d.Field("panel", &RingSelector::panel);
    d.Field("ownerScreen", &RingSelector::ownerScreen);
    d.Field("fadeOutLayer", &RingSelector::fadeOutLayer);
    d.Field("fadeInLayer", &RingSelector::fadeInLayer);
    d.Field("jumpFadeLayer", &RingSelector::jumpFadeLayer);
    d.Field("toggles", &RingSelector::toggles);
    d.Field("boardRoot", &RingSelector::boardRoot);
    d.Field("ringNodeRoot", &RingSelector::ringNodeRoot);
    d.Field("jumpNodeRoot", &RingSelector::jumpNodeRoot);
    d.Field("ringItemRoot", &RingSelector::ringItemRoot);
    d.Field("jumpItemRoot", &RingSelector::jumpItemRoot);
    d.Field("ringMarkerRoot", &RingSelector::ringMarkerRoot);
    d.Field("jumpMarkerRoot", &RingSelector::jumpMarkerRoot);
    d.Field("ringItemPrefab", &RingSelector::ringItemPrefab);
    d.Field("linkMarkerPrefab", &RingSelector::linkMarkerPrefab);
    d.Field("moveDuration", &RingSelector::moveDuration);
    d.Field("jumpFadeDuration", &RingSelector::jumpFadeDuration);
    d.Field("panelTweenDuration", &RingSelector::panelTweenDuration);
    d.Field("repeatInterval", &RingSelector::repeatInterval);
    d.Field("boardDimAlpha", &RingSelector::boardDimAlpha);
    d.Field("radius", &RingSelector::radius);
    d.Field("singleLinkAngle", &RingSelector::singleLinkAngle);
    d.Field("firstSlotAngle", &RingSelector::firstSlotAngle);
    d.Field("singleLinkCentre", &RingSelector::singleLinkCentre);
    d.Field("centre", &RingSelector::centre);
    d.Field("openPanelScale", &RingSelector::openPanelScale);
    d.Field("jumpPanelScale", &RingSelector::jumpPanelScale);
}

void RingSelector::Awake() {
    Require(panel, *this, "panel");
    RequireComponent<UiThemedButton>(*this);
    menuItem = RequireComponent<UiMenuItem>(*this);
    view = RequireComponent<ViewComponent>(*this);
    boardView = RequireComponent<ViewComponent>(*boardRoot);
    ringNodesView = RequireComponent<ViewComponent>(*ringNodeRoot);
    ringItemsView = RequireComponent<ViewComponent>(*ringItemRoot);
    ringMarkersView = RequireComponent<ViewComponent>(*ringMarkerRoot);
    // Gathered once from the board. Later lookups go through this list, so they still find a node
    // while it stands under the ring's or the jump view's root.
    nodes = boardRoot->FindAllBelow<MapNode>();
    for (const auto& node : nodes) {
        node->ring = this;
        node->ringParent = ringNodeRoot;
    }
}

void RingSelector::ResetViews() {
    view->SetAlphaFactor(1);
    fadeInLayer->SetAlpha(0);
    ringItemViews.clear();
}

void RingSelector::GoTo(Phase next) {
    phase = next;
    // Makes the next StepUpdate a first frame, which fills ringOrder again before any input is
    // read.
    entered = false;
}

void RingSelector::Open(int nodeIndex) {
    // isOpen stays true until the fade-out has ended, so a call during that time is ignored.
    if (std::exchange(isOpen, true)) return;
    // Must be set before Build, which reads the links and the middle from it.
    currentNode = nodeIndex;
    panel->TweenTo(panelCentre, panelTweenDuration);
    panel->TweenScale(openPanelScale, panelTweenDuration);
    fadeInLayer->FadeTo(ringVeilAlpha, ringFadeSeconds);
    fadeOutLayer->FadeTo(0, ringFadeSeconds);
    AudioSystem::PlayCue(1, "page");
    Build();
    GoTo(Phase::Ring);
}

void RingSelector::FadeOut() {
    fadeInLayer->FadeTo(0, ringFadeSeconds);
    fadeOutLayer->FadeTo(1, ringFadeSeconds).OnComplete(Bind(this, [this] { isOpen = false; }));
    Collapse();
    GoTo(Phase::Closed);
}

bool RingSelector::Back() {
    // Noted beforehand, because FadeOut changes the phase.
    const bool closes = phase == Phase::Ring;
    if (closes)
        FadeOut();
    else if (phase == Phase::Jump)
        LeaveJumpView();
    return closes;
}

void RingSelector::Tick() {
    // Done in each closed frame, so that the next ring starts with its first node selected.
    if (phase == Phase::Closed) ResetSelection();
    if (phase == Phase::Ring) StepUpdate();
    // Runs in all phases: cords and markers have to follow the nodes while these fly home after
    // closing, too.
    UpdateViews();
    TickAppearTimer();
}

void RingSelector::StartAppearTimer(float seconds) {
    appearTimer = seconds;
    appearDone = false;
}

void RingSelector::TickAppearTimer() {
    appearTimer -= Clock::Delta();
    // Only a time below zero counts as done. The timer is then set back to 0, and the next frame's
    // delta takes it below zero again, so it stays done without running ever further down.
    appearDone = appearTimer < 0;
    if (appearDone) appearTimer = 0;
}

void RingSelector::StepUpdate() {
    if (std::exchange(entered, true)) return HandleInput();
    ringOrder.clear();
    // ringIndex equals the entry's place in the list, which is what lets SelectNode use it as a
    // selection. The middle node needs at least one link, or SelectedNode has nothing to answer.
    for (const MapLink& link : BoardTables::Links(currentNode))
        ringOrder.push_back({&Node(link.target), static_cast<int>(ringOrder.size())});
    // The selection outlives the jump view, so the cursor comes back to the node it was on.
    SelectedNode().VisibleItem().menuItem->Select();
    panel->SelectNode(SelectedNode(), false);
    HighlightItem(jumpTarget);
}

void RingSelector::HandleInput() {
    if (!appearDone || !panel->HearsDevices()) return;
    if (const int turn = ReadTurn()) {
        // The selection changes first, since SelectedNode and Rotate both read it. It wraps at the
        // ends: with five nodes, a turn of -1 from place 0 leads to place 4. A turn also wins over
        // a confirm in the same frame.
        selection = WrapIndex(selection + turn, static_cast<int>(ringOrder.size()));
        panel->SelectNode(SelectedNode(), true);
        SelectedNode().VisibleItem().menuItem->Select();
        HighlightItem(SelectedNode().nodeIndex);
        Rotate();
    } else if (InputManager::IsPressed(0, "Confirm")) {
        JumpTo(SelectedNode().nodeIndex);
    }
}

int RingSelector::ReadTurn() {
    repeatTimer -= Clock::Delta();
    // The wheel is only read once the timer has run out, and each step it makes sets the timer
    // anew. With an interval of 0.1 seconds, a wheel spun for half a second gives about five
    // steps, however fast it goes. The keys bring their own repeat.
    const float wheel = repeatTimer < 0 ? InputManager::GetScroll().y : 0;
    if (wheel != 0) repeatTimer = repeatInterval;
    if (InputManager::IsRepeat(0, "Left") || InputManager::IsRepeat(0, "Up") || wheel < 0) return -1;
    if (InputManager::IsRepeat(0, "Right") || InputManager::IsRepeat(0, "Down") || wheel > 0) return 1;
    return 0;
}

void RingSelector::SelectNode(const MapNode& node) {
    const auto entry = std::ranges::find(ringOrder, node.nodeIndex,
                                         [](const RingOrderEntry& one) { return one.node->nodeIndex; });
    // A node that isn't in ringOrder, such as the middle one, puts the selection on the first
    // place.
    selection = entry == ringOrder.end() ? 0 : entry->ringIndex;
}

bool RingSelector::SubmitFromPanel(const UiItemEventRecord& event) {
    if (const auto node = FindNodeByItem(nodes, event.sender)) HandleNode(*node, event.kind);
    return true;
}

void RingSelector::HandleNode(MapNode& node, UiEventKind code) {
    // Events that arrive during the jump view or after closing are dropped here.
    if (phase != Phase::Ring) return;
    UiButtonItem& item = node.VisibleItem();
    if (code == UiEventKind::PointerExit) {
        item.menuItem->SetCurrentState(true);
    } else if (code == UiEventKind::PointerEnter || code == UiEventKind::Select) {
        // Unlike HandleInput this doesn't call Rotate, so the node stays under the pointer. The
        // next key turn starts from it.
        item.menuItem->Select();
        panel->SelectNode(node, true);
        SelectNode(node);
        HighlightItem(node.nodeIndex);
    } else if (IsConfirm(code)) {
        item.SendCode(code);
        panel->SelectNode(node, true);
        SelectNode(node);
        // The item's index is taken as a node index, so the two have to agree. While the nodes are
        // still setting out JumpTo declines, and the press only selects.
        JumpTo(item.index);
    }
}

}  // namespace mirelane
