/*
 * Slides a tag along the line between two nodes and turns its sign so that it can be read. Setup
 * picks the pictures and the two ends, Show and Hide tween progress, and UpdatePlacement makes
 * place, slant and alpha out of it and decides on the turn. Update merely applies that turn, so
 * UpdatePlacement has to be called separately while the nodes or the tag move.
 */
#include "game/screens/ties/ring/link_marker.h"

#include <algorithm>
#include <cmath>

#include "game/platform/system_manager.h"
#include "game/screens/ties/ring/tween_field.h"
#include "game/ui/menus/ui_menu_item.h"

namespace mirelane {
namespace {

const Registered<LinkMarker> registeredLinkMarker;

constexpr Color forwardLabelColour = Color32{241, 170, 131, 255}, backwardLabelColour = Color::White();
/// Where the label begins, on a marker at the right-hand node and on one at the left-hand node.
constexpr Vector2 rightLabelAnchor{-100, -160}, leftLabelAnchor{100, 160};

bool SpeaksEnglish() {
    constexpr int english = 1;
    return SystemManager::HasInstance() && SystemManager::GetLanguageIndex() == english;
}

}  // namespace

void LinkMarker::Describe(Description& d) {
    d.Field("textLayer", &LinkMarker::textLayer);
    d.Field("labelSprites", &LinkMarker::labelSprites);
    d.Field("textSprites", &LinkMarker::textSprites);
    d.Field("turnLocked", &LinkMarker::turnLocked);
    d.Field("signsAreCentred", &LinkMarker::signsAreCentred);
}

void LinkMarker::Awake() {
    rect = &RectangleOf(*this);
    const auto labelItem = Require(FindBelow<UiMenuItem>(), *this, "its label");
    labelRect = &RectangleOf(*labelItem);
    labelImage = RequireComponent<Image>(*labelItem);
    labelView = RequireComponent<ViewComponent>(*labelItem);
    textRect = &RectangleOf(*Require(textLayer, *this, "textLayer"));
}

// Without isForward the ends are swapped: a call from node 3 to node 5 stores 5 as firstNode and 3
// as secondNode, puts toView in endpoints[0] and takes reverseId.
void LinkMarker::Setup(const GameObject& fromView, const GameObject& toView, const MapLink& link,
                       int fromNode, int toNode, bool isForward) {
    forward = isForward;
    firstNode = forward ? fromNode : toNode;
    secondNode = forward ? toNode : fromNode;
    endpoints[forward ? 0 : 1] = &RectangleOf(fromView.GetTransform());
    endpoints[forward ? 1 : 0] = &RectangleOf(toView.GetTransform());
    const int id = forward ? link.id : link.reverseId;

    labelImage->sprite = At(labelSprites, id);
    labelImage->SetNativeSize();
    textLayer->Show(At(textSprites, id));
    labelView->SetColour(forward ? forwardLabelColour : backwardLabelColour);

    const Vector2 size = labelRect->SizeDelta();
    const Vector2 anchor = FirstNodeIsRight() ? rightLabelAnchor : leftLabelAnchor;
    // The longer side counts, because a wide label is turned upright below. A label of 60 by 200
    // at an anchor of -160 gets its middle at -160 - 100 = -260.
    const float toMiddle = std::copysign(std::max(size.x, size.y) / 2, anchor.y);
    labelRect->SetAnchoredPosition({anchor.x, anchor.y + toMiddle});
    labelRect->SetAngles({0, 0, size.y <= size.x ? 90.0f : link.inverted == 1 ? 180.0f : 0.0f});
    linkId = id;
}

bool LinkMarker::FirstNodeIsRight() const {
    return At(BoardTables::NodePositions, firstNode).x > At(BoardTables::NodePositions, secondNode).x;
}

void LinkMarker::Show(float seconds, float delay) {
    shown = true;
    progress = 0;
    progressTween.Kill();
    progressTween = TweenField(*this, &LinkMarker::progress, 1, seconds, delay);

    // The views of a new marker begin their work a frame after it is first drawn.
    labelView->SetAlphaFactor(0);
    labelView->LateUpdateStep();
    textLayer->view->LateUpdateStep();
}

void LinkMarker::Hide(float seconds, float delay) {
    // Clearing this freezes reached, so the falling progress lowers only the alpha and the tag
    // doesn't slide back.
    shown = false;
    progressTween.Kill();
    progressTween = TweenField(*this, &LinkMarker::progress, 0, seconds, delay);
    progressTween.OnComplete(Bind(this, [this] { gameObject->SetActive(false); }));
}

bool LinkMarker::UpdatePlacement() {
    const Vector2 first = endpoints[0]->AnchoredPosition(), second = endpoints[1]->AnchoredPosition();
    if (shown) reached = progress;
    rect->SetAnchoredPosition(Lerp(second, first, reached));

    constexpr float leastSlant = 0.005f;  // straight up or down, the sign wouldn't know which way to turn
    Vector2 up = Normalised(FirstNodeIsRight() ? first - second : second - first);
    // The direction runs from the left node at home to the right one. A vertical (0, -1) becomes
    // (0.005, -1), which counts as leaning right.
    up.x = up.x >= 0 ? std::max(up.x, leastSlant) : std::min(up.x, -leastSlant);
    rect->SetRotation(Quaternion::Between({0, 1, 0}, up));
    labelView->SetAlphaFactor(progress);

    const bool needsTurn = NeedsTurn();
    if (!turnLocked) turned = needsTurn;
    return needsTurn;
}

// On a level tie the marker stands at 270 degrees; a label at 90 brings the sign to 360, which is
// upright, so there is no turn.
bool LinkMarker::NeedsTurn() const {
    const float angle = rect->Angles().z;
    // Rounded, since an angle read back from a rotation may not be exactly 90.
    const long labelAngle = std::lround(labelRect->LocalAngles().z);
    // English runs along a tall label too; the other languages are written down it.
    if (labelAngle == 90 || SpeaksEnglish()) return angle > 0 && angle < 180;
    const bool pointsDown = angle > 90 && angle < 270;
    return labelAngle == 180 ? !pointsDown : pointsDown;
}

void LinkMarker::ApplyTurn() {
    // Until Setup has run, linkId is -1 and there is no offset to look up.
    if (turnLocked || linkId < 0) return;
    const auto& offsets = SpeaksEnglish() ? BoardTables::FlipOffsetsLanguage1 : BoardTables::FlipOffsets;
    textRect->SetLocalAngles({0, 0, turned ? 180.0f : 0.0f});
    textRect->SetAnchoredPosition(turned && !signsAreCentred ? At(offsets, linkId) : Vector2());
}

}  // namespace mirelane
