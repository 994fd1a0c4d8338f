/*
 * Places a rectangle by anchors, which are parts of the parent's rectangle, and an offset and
 * extra size on top. The parent's size is read afresh at each call, so a resized parent shows
 * through without any update here. Setters store their values and then call Moved, which makes the
 * world matrix of this and of all below be worked out again.
 */
#include "engine/scene/transform.h"

namespace engine {

void RectTransform::Describe(Description& v) {
    Transform::Describe(v);
    v.Field("anchorMin", &RectTransform::anchorMin);
    v.Field("anchorMax", &RectTransform::anchorMax);
    v.Field("pivot", &RectTransform::Pivot, &RectTransform::SetPivot);
    v.Field("size", &RectTransform::SizeDelta, &RectTransform::SetSizeDelta);
    v.Field("position", &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition);
}

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
    anchorMin = min;
    anchorMax = max;
    Moved();
}

void RectTransform::SetPivot(Vector2 newPivot) {
    pivot = newPivot;
    Moved();
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
    anchoredPosition = position;
    Moved();
}

void RectTransform::SetSizeDelta(Vector2 delta) {
    sizeDelta = delta;
    Moved();
}

Rect RectTransform::ParentRect() const { return Parent() ? Parent()->OwnRect() : Rect{}; }

// The pivot picks the point between the two anchors. With a parent from x -100, 200 wide, anchors
// 0 and 1 and pivot 0.5, part is 0.5 and the point is -100 + 200 * 0.5 = 0.
Vector2 RectTransform::AnchorPoint() const {
    const Rect around = ParentRect();
    const Vector2 part = anchorMin + (anchorMax - anchorMin) * pivot;
    return Vector2{around.x, around.y} + around.Size() * part;
}

Vector2 RectTransform::Size() const { return sizeDelta + ParentRect().Size() * (anchorMax - anchorMin); }

Rect RectTransform::GetRect() const {
    const Vector2 size = Size();
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

// Solves Size() for sizeDelta on one axis: under a parent 200 wide with anchors 0 and 1, a width
// of 150 is stored as -50.
void RectTransform::SetSize(int axis, float size) {
    const Vector2 span = ParentRect().Size() * (anchorMax - anchorMin);
    if (axis == 0)
        sizeDelta.x = size - span.x;
    else
        sizeDelta.y = size - span.y;
    Moved();
}

void RectTransform::Fill(Vector4 margins) {
    anchorMin = {0, 0};
    anchorMax = {1, 1};
    // Margins of 10 left and 30 right with pivot 0.5 give a sizeDelta of -40 and a position of 5 -
    // 15 = -10. In a parent 200 wide the pivot is then 90 from its left edge and the width 160, so
    // the left side starts at 10.
    sizeDelta = {-margins.x - margins.z, -margins.y - margins.w};
    anchoredPosition = {margins.x * (1 - pivot.x) - margins.z * pivot.x,
                        margins.y * (1 - pivot.y) - margins.w * pivot.y};
    Moved();
}

}  // namespace engine
