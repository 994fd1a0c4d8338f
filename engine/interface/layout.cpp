/*
 * Lines up the children of each layout group in a row or a column. For a group that needs it,
 * Arrange has Children gather the wishes, Places turn them into starts and sizes for each axis,
 * and Put write those to the rectangles. ArrangeAll first compares one number made from the order
 * and place numbers of the transforms, then what each group kept from its last time, so that
 * groups without a change are left alone.
 */
#include <algorithm>

#include "engine/interface/layout.h"
#include "engine/prefab/description.h"

namespace engine {
namespace {

const Registered<LayoutElement> registeredLayoutElement;
const Registered<RowLayout> registeredRowLayout;
const Registered<ColumnLayout> registeredColumnLayout;

std::vector<LayoutGroup*> groups;
std::uint64_t arrangedAt = 0;

float Along(Vector2 vector, int axis) { return axis == 0 ? vector.x : vector.y; }

// The highest priority wins, and among equals the first component. Null when the object has none
// that is enabled.
const ILayoutElement* ElementOf(const GameObject& object) {
    const ILayoutElement* first = nullptr;
    for (const auto& component : object.Components())
        if (const auto* element = dynamic_cast<const ILayoutElement*>(component.get());
            element && component->IsEnabled() && !component->IsDoomed())
            if (!first || element->LayoutPriority() > first->LayoutPriority()) first = element;
    return first;
}

// The corner counts right and down from the parent's upper left, the position is that of the pivot
// and counts up. Corner (10, 20), size (100, 40) and a pivot in the middle give (60, -40).
void Put(RectTransform& rectangle, Vector2 corner, Vector2 size) {
    constexpr Vector2 upperLeft{0, 1};
    const Vector2 pivot = rectangle.Pivot();
    const Vector2 position{corner.x + size.x * pivot.x, -corner.y - size.y * (1 - pivot.y)};
    if (rectangle.AnchorMin() != upperLeft || rectangle.AnchorMax() != upperLeft)
        rectangle.SetAnchors(upperLeft, upperLeft);
    if (rectangle.SizeDelta() != size) rectangle.SetSizeDelta(size);
    if (rectangle.AnchoredPosition() != position) rectangle.SetAnchoredPosition(position);
}

}  // namespace

void LayoutGroup::OnEnable() {
    RectangleOf(*this);
    groups.push_back(this);
    // Makes the next ArrangeAll look through the groups even if no transform has changed.
    arrangedAt = 0;
}

void LayoutGroup::OnDisable() { std::erase(groups, this); }

std::vector<LayoutGroup::Child> LayoutGroup::Children() const {
    std::vector<Child> children;
    for (Transform* below : transform->Children()) {
        auto* rectangle = dynamic_cast<RectTransform*>(below);
        const GameObject& object = *below->gameObject;
        if (!rectangle || !object.IsActiveSelf() || object.IsDoomed()) continue;
        Child& child = children.emplace_back(Child{rectangle, {}});
        const ILayoutElement* element = ElementOf(object);
        for (int axis : {0, 1}) {
            // Without an element the present size is both the smallest and the preferred one.
            // Places gives just that size back, so the wish stays the same after arranging.
            const float size = element ? 0 : Along(rectangle->Size(), axis);
            child.wishes[axis] = element
                                     ? Wish{element->MinSize(axis),
                                            std::max(element->MinSize(axis), element->PreferredSize(axis)),
                                            element->FlexibleSize(axis)}
                                     : Wish{size, size, 0};
        }
    }
    return children;
}

// Sums along the group's own axis, takes the largest across it. Children that prefer 30 and 50,
// with a spacing of 5 and a padding of 10 on each side, give 105 along and, for the same sizes, 70
// across.
LayoutGroup::Wish LayoutGroup::WishOf(const std::vector<Child>& children, int along) const {
    Wish all;
    for (const Child& child : children) {
        const Wish& wish = child.wishes[along];
        if (along == axis)
            all = {all.min + wish.min, all.preferred + wish.preferred, all.flexible + wish.flexible};
        else
            all = {std::max(all.min, wish.min), std::max(all.preferred, wish.preferred),
                   std::max(all.flexible, wish.flexible)};
    }
    float around = along == 0 ? padding.left + padding.right : padding.top + padding.bottom;
    if (along == axis && !children.empty()) around += spacing * static_cast<float>(children.size() - 1);
    return {all.min + around, all.preferred + around, all.flexible};
}

std::vector<LayoutGroup::Span> LayoutGroup::Places(const std::vector<Child>& children, int along) const {
    const float size = Along(RectangleOf(*this).Size(), along);
    const float before = along == 0 ? padding.left : padding.top;
    const float after = along == 0 ? padding.right : padding.bottom;
    // Places count from the top but the alignment counts from the bottom, so it is turned round
    // for the vertical axis.
    const float part = along == 0 ? alignment.x : 1 - alignment.y;
    std::vector<Span> places;
    if (along != axis) {
        const float room = size - before - after;
        for (const Child& child : children) {
            const Wish& wish = child.wishes[along];
            // A child never gets less than its smallest size, even if it then sticks out of the
            // room.
            const float taken = std::max(wish.min, wish.flexible > 0 ? room : std::min(room, wish.preferred));
            places.push_back({before + (room - taken) * part, taken});
        }
        return places;
    }
    // Between the smallest and the preferred sizes all give way alike; what is left over goes to the flexible
    // ones, or stays free.
    const Wish all = WishOf(children, along);
    // Smallest sizes of 20 and 40, preferred ones of 60 and 100 and a size of 110 without padding
    // give 0.5, hence 40 and 70. When both sums are equal there is nothing to divide by, and 1
    // stands for the preferred sizes.
    const float grown = all.preferred > all.min ? Clamp01((size - all.min) / (all.preferred - all.min)) : 1;
    const float left = std::max(size - all.preferred, 0.0f);
    float at = before + (all.flexible > 0 ? 0 : left * part);
    for (const Child& child : children) {
        const Wish& wish = child.wishes[along];
        // Flexible sizes are weights: 60 left over for 1 and 2 makes 20 and 40.
        const float share = all.flexible > 0 ? left * wish.flexible / all.flexible : 0;
        places.push_back({at, Lerp(wish.min, wish.preferred, grown) + share});
        at += places.back().size + spacing;
    }
    return places;
}

void LayoutGroup::Arrange() {
    arranged = Children();
    RectTransform& own = RectangleOf(*this);
    // Has to come before the size is kept and before Places, which both read the new one.
    if (fitsChildren) own.SetSize(axis, WishOf(arranged, axis).preferred);
    arrangedSize = own.Size();
    const std::vector<Span> across = Places(arranged, 0), down = Places(arranged, 1);
    for (std::size_t i = 0; i < arranged.size(); ++i)
        Put(*arranged[i].rectangle, {across[i].start, down[i].start}, {across[i].size, down[i].size});
}

void LayoutGroup::ArrangeAll() {
    const auto now = [] {
        std::uint64_t number = Transform::OrderNumber();
        for (const LayoutGroup* group : groups)
            for (const Transform* child : group->transform->Children())
                number = number * 31 + child->PlaceNumber();
        return number;
    };
    if (now() == arrangedAt) return;
    for (LayoutGroup* group : groups)  // parents were switched on before their children
        if (group->arrangedSize != RectangleOf(*group).Size() || group->arranged != group->Children())
            group->Arrange();
    // Counted again, because arranging may itself have changed the place numbers.
    arrangedAt = now();
}

}  // namespace engine
