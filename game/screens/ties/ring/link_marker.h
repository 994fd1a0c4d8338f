#pragma once

#include <array>
#include <vector>

#include "engine/motion/tween.h"
#include "game/screens/ties/board_tables.h"
#include "game/screens/ties/image_layer.h"

namespace mirelane {

/// The tag on a tie: it slides along to the node that its link leaves, and keeps its sign the right way up.
/// Its label is the first menu item below it, with an image and a view.
class LinkMarker final : public Component {
public:
    /// The sign, which lies on the label.
    Ref<ImageLayer> textLayer;
    /// The pictures of the labels and the signs, by the links' ids.
    std::vector<Ref<Sprite>> labelSprites, textSprites;
    /// The sign stays as it is.
    bool turnLocked = false;
    /// Signs that are drawn off the middle of their pictures have to move when they turn; ours aren't.
    bool signsAreCentred = false;

    /// The link that it shows leads from the first node to the second.
    int firstNode = -1, secondNode = -1, linkId = -1;
    bool forward = false;
    /// How far the tag has slid: from 0, unseen at the second node, to 1 at the first.
    float progress = 0;

    /// Without `isForward` it shows the link's twin.
    void Setup(const GameObject& fromView, const GameObject& toView, const MapLink& link, int fromNode,
               int toNode, bool isForward);
    void Show(float seconds, float delay);
    /// It fades where it stands, and switches itself off.
    void Hide(float seconds, float delay);

    /// Follows its nodes. True when the sign would be upside down unless it were turned.
    bool UpdatePlacement();
    void ApplyTurn();
    /// Compares the two nodes' places at home.
    bool FirstNodeIsRight() const;

    void Awake() override;
    void Update() override { ApplyTurn(); }
    static void Describe(Description& d);

private:
    bool NeedsTurn() const;

    Ref<RectTransform> rect, labelRect, textRect;
    Ref<Image> labelImage;
    Ref<ViewComponent> labelView;
    std::array<Ref<RectTransform>, 2> endpoints;
    Tween progressTween;
    bool shown = true, turned = true;
    float reached = 0;  // `progress`, until the tag begins to fade
};

}  // namespace mirelane
