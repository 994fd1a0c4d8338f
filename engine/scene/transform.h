#pragma once

#include <span>

#include "engine/base/math.h"
#include "engine/scene/component.h"

namespace engine {

/// Where an object stands: position, rotation and scale within its parent, and its children in drawing order,
/// the first one behind.
class Transform : public Component {
public:
    Vector3 LocalPosition() const;
    void SetLocalPosition(Vector3 position);
    Quaternion LocalRotation() const { return localRotation; }
    void SetLocalRotation(Quaternion rotation);
    /// Degrees from 0 to 360, applied z, then x, then y.
    Vector3 LocalAngles() const { return localRotation.Angles(); }
    void SetLocalAngles(Vector3 degrees) { SetLocalRotation(Quaternion::FromAngles(degrees)); }
    Vector3 LocalScale() const { return localScale; }
    void SetLocalScale(Vector3 scale);

    Vector3 Position() const { return World().Point({}); }
    void SetPosition(Vector3 position);
    Quaternion Rotation() const;
    void SetRotation(Quaternion rotation);
    Vector3 Angles() const { return Rotation().Angles(); }
    void SetAngles(Vector3 degrees) { SetRotation(Quaternion::FromAngles(degrees)); }
    /// The product of all scales above; what it tells of a turned child of a stretched parent is an
    /// approximation.
    Vector3 WorldScale() const;

    const Matrix4& World() const;
    /// Another number after each change of its place in the world or of its rectangle.
    std::uint32_t PlaceNumber() const;
    Vector3 ToWorld(Vector3 local) const { return World().Point(local); }
    /// An axis scaled to 0 gives 0.
    Vector3 ToLocal(Vector3 world) const;

    Transform* Parent() const { return parent; }
    enum class Keep { Local, World };
    /// Goes to the end of the new parent's children, or of the scene. `Keep::World` stays in place on the
    /// screen.
    void SetParent(Transform* newParent, Keep keep = Keep::Local);
    bool IsBelow(const Transform& other) const;  // itself counts
    std::size_t ChildCount() const { return children.size(); }
    Transform& Child(std::size_t index) const;
    std::span<Transform* const> Children() const { return children; }
    /// The first child with that name, or the one at a path of names with slashes; null when there is none.
    Transform* Find(std::string_view path) const;

    int SiblingIndex() const;
    /// Clamped to what is there.
    void SetSiblingIndex(int index);
    /// Another number after each object that came, went or changed its parent or index: for lists in drawing
    /// order.
    static std::uint32_t OrderNumber() { return orderNumber; }

    static void Describe(Description& v);

protected:
    friend class GameObject;
    friend class Departures;
    friend class RectTransform;

    /// What a rectangle works out from its anchors.
    virtual Vector2 LocalXY() const { return {localPosition.x, localPosition.y}; }
    virtual void SetLocalXY(Vector2 xy) { localPosition = {xy, localPosition.z}; }
    virtual Rect OwnRect() const { return {}; }
    /// After every change of place: this and all below must be worked out again.
    void Moved() const;

    Vector3 localPosition;

private:
    std::vector<Transform*>& Siblings() const;
    void LeaveSiblings();

    Quaternion localRotation;
    Vector3 localScale{1, 1, 1};
    Transform* parent = nullptr;
    std::vector<Transform*> children;
    mutable Matrix4 world;
    mutable bool worldKnown = false;
    mutable std::uint32_t placeNumber = 0;
    static std::uint32_t orderNumber;
};

/// A transform with a rectangle, held by anchors to that of its parent.
class RectTransform final : public Transform {
public:
    /// Parts of the parent's rectangle, from its lower left corner.
    Vector2 AnchorMin() const { return anchorMin; }
    Vector2 AnchorMax() const { return anchorMax; }
    void SetAnchors(Vector2 min, Vector2 max);
    Vector2 Pivot() const { return pivot; }
    /// Keeps the anchored position, so the picture moves.
    void SetPivot(Vector2 newPivot);
    /// From the anchor to the pivot.
    Vector2 AnchoredPosition() const { return anchoredPosition; }
    void SetAnchoredPosition(Vector2 position);
    /// What the size has on top of the span between the anchors.
    Vector2 SizeDelta() const { return sizeDelta; }
    void SetSizeDelta(Vector2 delta);

    Vector2 Size() const;
    /// Keeps the anchors. Axis 0 is the width, 1 the height.
    void SetSize(int axis, float size);
    void SetSize(Vector2 size) {
        SetSize(0, size.x);
        SetSize(1, size.y);
    }
    /// Lower left corner, relative to the pivot, and size.
    Rect GetRect() const;

    /// Covers the parent's rectangle, with these margins (left, bottom, right, top).
    void Fill(Vector4 margins = {});

    static void Describe(Description& v);

private:
    Vector2 LocalXY() const override { return AnchorPoint() + anchoredPosition; }
    void SetLocalXY(Vector2 xy) override { anchoredPosition = xy - AnchorPoint(); }
    Rect OwnRect() const override { return GetRect(); }
    Rect ParentRect() const;
    Vector2 AnchorPoint() const;

    Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vector2 anchoredPosition;
    Vector2 sizeDelta{100, 100};
};

}  // namespace engine
