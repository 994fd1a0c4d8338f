#pragma once

#include <vector>

#include "engine/motion/tween.h"
#include "game/screens/ties/image_layer.h"
#include "game/ui/menus/ui_menu_item.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

class RingSelector;

/// Somebody, or something, on the board of ties. It has one button for the map and one for the ring, and
/// pulses while the cursor is on it.
class MapNode final : public Component {
public:
    static constexpr float pulseDuration = 1;  // of half a swing, in seconds

    Ref<ImageLayer> pulseLayerA, pulseLayerB;
    /// The index of the first is the node's.
    Ref<UiButtonItem> normalItem, selectedItem;
    /// Has the keys for both.
    Ref<UiMenuItem> menuItem;
    /// The sprites for the two layers, by `BoardTables::NodeSpriteIndex`.
    std::vector<Ref<Sprite>> spritesA, spritesB;

    int nodeIndex = -1;
    Ref<RectTransform> rect;

    // Set by the ring.
    int ringSlot = -1;
    Ref<RingSelector> ring;
    Ref<Transform> ringParent;

    /// Shows the node's form in the ring, or that on the map.
    void SetSelected(bool on);
    bool IsSelected() const { return selected; }
    UiButtonItem& VisibleItem() const { return selected ? *selectedItem : *normalItem; }
    void SetSelectedItemEnabled(bool on) { selectedItem->SetEnabled(on); }

    /// The pulse begins, or goes on; and it ends.
    void PlayShow();
    void PlayHide();
    bool IsPulsing() const { return pulseTweenA.IsActive(); }

    /// The node joins the ring when that tween ends.
    void SetMoveTween(Tween tween);
    void OnMoveFinished();

    void CheckReferences() const { Require(normalItem, *this, "normalItem"); }
    void Initialise();
    void Awake() override { CheckReferences(); }
    void Start() override { Initialise(); }
    static void Describe(Description& d);

private:
    bool selected = false;
    Tween moveTween, pulseTweenA, pulseTweenB;
};

/// The first one with that index; null when there is none.
Ref<MapNode> FindNode(const std::vector<Ref<MapNode>>& nodes, int nodeIndex);
/// The first one whose visible item lies on that object.
Ref<MapNode> FindNodeByItem(const std::vector<Ref<MapNode>>& nodes, const Ref<GameObject>& object);

}  // namespace mirelane
