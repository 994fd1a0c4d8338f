/*
 * Keeps the tree of transforms and works out world matrices only when they are asked for. A setter
 * stores the local value and calls Moved, which marks this and all below as unknown; World then
 * builds the matrix again, the parent's first. SetParent and SetSiblingIndex change the lists of
 * siblings and count up orderNumber, by which others notice a new order.
 */
#include "engine/scene/transform.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/scene/scene_roots.h"

namespace engine {

std::uint32_t Transform::orderNumber = 0;

void Transform::Describe(Description& v) {
    v.Field("position", &Transform::LocalPosition, &Transform::SetLocalPosition);
    v.Field("rotation", &Transform::LocalRotation, &Transform::SetLocalRotation);
    v.Field("scale", &Transform::LocalScale, &Transform::SetLocalScale);
}

Vector3 Transform::LocalPosition() const { return {LocalXY(), localPosition.z}; }

void Transform::SetLocalPosition(Vector3 position) {
    localPosition.z = position.z;
    // Goes through the virtual call because a rectangle keeps x and y as an offset from its
    // anchors and leaves those of localPosition unused. Only z is stored the same way for both.
    SetLocalXY(position.XY());
    Moved();
}

void Transform::SetLocalRotation(Quaternion rotation) {
    localRotation = rotation;
    Moved();
}

void Transform::SetLocalScale(Vector3 scale) {
    localScale = scale;
    Moved();
}

void Transform::SetPosition(Vector3 position) {
    SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

Quaternion Transform::Rotation() const { return parent ? parent->Rotation() * localRotation : localRotation; }

// Takes the parent's turn off first: under a parent turned by 90 degrees, 120 about the same axis
// is stored as 30.
void Transform::SetRotation(Quaternion rotation) {
    SetLocalRotation(parent ? parent->Rotation().Inverse() * rotation : rotation);
}

Vector3 Transform::WorldScale() const { return parent ? parent->WorldScale() * localScale : localScale; }

const Matrix4& Transform::World() const {
    if (!worldKnown) {
        const Matrix4 local = Matrix4::Of(LocalPosition(), localRotation, localScale);
        world = parent ? parent->World() * local : local;
        worldKnown = true;
        // Counts rebuilds, not changes: several moves between two reads raise it once. PlaceNumber
        // calls World first so that a waiting change is counted.
        ++placeNumber;
    }
    return world;
}

std::uint32_t Transform::PlaceNumber() const {
    World();
    return placeNumber;
}

Vector3 Transform::ToLocal(Vector3 point) const {
    // Undoes the transforms from the root down, the reverse of how World applies them.
    if (parent) point = parent->ToLocal(point);
    return Matrix4::InverseOf(LocalPosition(), localRotation, localScale).Point(point);
}

void Transform::Moved() const {
    // A child's World makes its parent's known first, so a known matrix never stands below an
    // unknown one. That is why the walk may end here.
    if (!worldKnown) return;  // then nothing below is known either
    worldKnown = false;
    for (const Transform* child : children) child->Moved();
}

void Transform::SetParent(Transform* newParent, Keep keep) {
    // IsBelow counts the object itself, so it can't become its own parent either. A null parent
    // makes it a root.
    if (newParent && newParent->IsBelow(*this)) throw ArgumentError(ToText() + " can't go below itself");
    // Read before the parent changes, since all three are worked out through the old one.
    const Vector3 position = Position(), scale = WorldScale();
    const Quaternion rotation = Rotation();

    LeaveSiblings();
    parent = newParent;
    gameObject->inScene = !parent;
    Siblings().push_back(this);
    ++orderNumber;
    worldKnown = true;  // so that the mark reaches everything below
    Moved();

    if (keep == Keep::World) {
        SetPosition(position);
        SetRotation(rotation);
        // A world scale of 2 under a parent scaled by 4 is stored as 0.5. When an axis above is 0
        // there is nothing to divide by, and the local scale stays as it was.
        if (const Vector3 above = parent ? parent->WorldScale() : Vector3{1, 1, 1};
            above.x * above.y * above.z != 0)
            SetLocalScale({scale.x / above.x, scale.y / above.y, scale.z / above.z});
    }
    gameObject->RefreshActive();
}

bool Transform::IsBelow(const Transform& other) const {
    const Transform* at = this;
    while (at && at != &other) at = at->parent;
    return at;
}

Transform& Transform::Child(std::size_t index) const {
    return *At(children, static_cast<std::ptrdiff_t>(index));
}

// Only the first child that fits is followed: for "a/b" with two children "a", a "b" below the
// second is not found. Doomed objects are passed over.
Transform* Transform::Find(std::string_view path) const {
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (Transform* child : children)
        if (child->gameObject->name == first && !child->gameObject->IsDoomed())
            return slash == path.npos ? child : child->Find(path.substr(slash + 1));
    return nullptr;
}

std::vector<Transform*>& Transform::Siblings() const { return parent ? parent->children : SceneRoots(); }

void Transform::LeaveSiblings() {
    // Without a parent and not in the scene, it stands in no list.
    if (parent || gameObject->inScene) std::erase(Siblings(), this);
}

// An object that is in no list gets the number of roots.
int Transform::SiblingIndex() const {
    const auto& siblings = Siblings();
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Transform::SetSiblingIndex(int index) {
    auto& siblings = Siblings();
    const auto from = std::find(siblings.begin(), siblings.end(), this);
    if (from == siblings.end()) return;  // stands outside of the scene
    siblings.erase(from);
    // Clamped after the object was taken out, so the size counts only the others: among 3
    // siblings, index 9 becomes 2, the last place.
    siblings.insert(siblings.begin() + Clamp(index, 0, static_cast<int>(siblings.size())), this);
    ++orderNumber;
}

}  // namespace engine
