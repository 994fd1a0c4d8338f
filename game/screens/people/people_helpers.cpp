/*
 * Keeps a pool without any list of its own: an object's active switch tells whether it is free,
 * and `Deactivator` frees it.
 */
#include "game/screens/people/people_helpers.h"

#include <algorithm>

#include "engine/interface/rectangle.h"
#include "engine/prefab/prefab.h"

namespace mirelane {

std::function<void()> Deactivator(Component& component) {
    return Bind(&component, [&component] { component.gameObject->SetActive(false); });
}

GameObject& TakeFromPool(const Ref<GameObject>& prefab, const GameObject& parent) {
    const auto pool = parent.GetTransform().Children();
    // Asks for the child's own switch, so a hidden parent doesn't make busy children look idle.
    const auto idle =
        std::ranges::find_if(pool, [](const Transform* child) { return !child->gameObject->IsActiveSelf(); });
    GameObject& taken =
        idle != pool.end() ? *(*idle)->gameObject : Instantiate(prefab, &parent.GetTransform());
    RectTransform& rect = RectangleOf(taken.GetTransform());
    // A reused object still has the place and rotation it ended with.
    rect.SetRotation({});
    rect.SetAnchoredPosition(RectangleOf(prefab->GetTransform()).AnchoredPosition());
    taken.SetActive(true);
    return taken;
}

}  // namespace mirelane
