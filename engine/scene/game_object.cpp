/*
 * Builds game objects and carries the active state down the tree. A new object starts outside the
 * scene and inactive, so its transform is not woken until it is placed under an active parent or
 * among the roots. RefreshActive works out `active` from the object's own flag and what is above
 * it, then lets the components of changed objects react through Component::Refresh.
 */
#include "engine/scene/game_object.h"

#include "engine/base/errors.h"
#include "engine/scene/scene_roots.h"
#include "engine/scene/transform.h"

namespace engine {

GameObject& GameObject::NewAsleep(std::string name, Kind kind) {
    auto* object = new GameObject(std::move(name));
    object->transform = &static_cast<Transform&>(
        object->AddComponent(kind == Kind::Rect ? TypeOf<RectTransform>() : TypeOf<Transform>()));
    return *object;
}

GameObject& GameObject::New(std::string name, Transform* parent, Kind kind) {
    GameObject& object = NewAsleep(std::move(name), kind);
    if (parent)
        object.transform->SetParent(parent);
    else
        object.EnterScene();
    return object;
}

GameObject::~GameObject() = default;

GameObject* GameObject::Parent() const {
    return transform->Parent() ? transform->Parent()->gameObject : nullptr;
}

// An inactive or doomed object hides its whole subtree. The child count is read anew at each step,
// since `visit` may change the children.
bool GameObject::Walk(bool inactiveToo, const std::function<bool(GameObject&)>& visit) {
    if (IsDoomed() || !(inactiveToo || active)) return false;
    if (visit(*this)) return true;
    for (std::size_t i = 0; i < transform->ChildCount(); ++i)
        if (transform->Child(i).gameObject->Walk(inactiveToo, visit)) return true;
    return false;
}

void GameObject::EnterScene() {
    if (!inScene && !transform->Parent()) transform->SetParent(nullptr);
}

void GameObject::SetActive(bool on) {
    activeSelf = on;
    RefreshActive();
}

void GameObject::RefreshActive() {
    // First every flag, so that a lookup in an Awake finds the whole tree; then the messages, parent first.
    std::vector<GameObject*> changed;
    const auto mark = [&](auto& self, GameObject& object, bool above) -> void {
        const bool now = above && object.activeSelf;
        // If this object's state stays the same, so does everything below it. A child switched off
        // by its own flag therefore stops the descent when its parent becomes active.
        if (now == object.active) return;
        object.active = now;
        if (now) ++object.activation;
        changed.push_back(&object);
        for (Transform* child : object.transform->children) self(self, *child->gameObject, now);
    };
    const Transform* parent = transform->Parent();
    mark(mark, *this, parent ? parent->gameObject->active : inScene);
    if (!changed.empty()) ++Transform::orderNumber;

    // Refresh reads the present flags, so an Awake that switches part of the tree off again is
    // respected by the calls that follow. Indexing allows for components added meanwhile.
    for (GameObject* object : changed)
        for (std::size_t i = 0; i < object->components.size(); ++i) object->components[i]->Refresh();
}

Component& GameObject::AddComponent(const ComponentType& type) {
    if (!type.create) throw ArgumentError(type.name + " can't be added to an object");
    Component& component = *components.emplace_back(type.create());
    component.type = &type;
    component.gameObject = this;
    // Null only while NewAsleep adds the very first component, which is the transform itself and
    // so points to itself.
    component.transform = transform ? transform : static_cast<Transform*>(&component);
    // On an active object Awake and OnEnable run in here, before the caller gets the component,
    // which is why the three fields above are set first.
    component.Refresh();
    return component;
}

}  // namespace engine
