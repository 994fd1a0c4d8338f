/*
 * Copies a tree of objects in two passes. Fill makes the objects and components from the top down
 * and notes the twin of each; only then are the fields copied, because a reference to another part
 * of the tree needs a twin that may be made late. CloneAsleep stops there, while CloneObject also
 * places the copy and wakes it.
 */
#include "engine/base/errors.h"
#include "engine/prefab/prefab.h"
#include "engine/prefab/twins.h"
#include "engine/scene/transform.h"

namespace engine {
namespace {

/// The clone of one tree in the making.
class Cloning {
public:
    Owned<GameObject> Clone(GameObject& original) {
        Owned<GameObject> clone(&New(original));  // goes again if an error comes up
        Fill(*clone, original);
        // Only fields that the class lists are copied; other members keep what a new component
        // starts with.
        for (const auto& [component, twin] : components)
            for (const FieldRecord& field : component->Type().description().Fields())
                field.Copy(*twin, *component, twins);
        return clone;
    }

    // CloneObject looks up its result here after the cloning.
    Twins twins;

private:
    static GameObject& New(const GameObject& original) {
        const bool isRect = dynamic_cast<const RectTransform*>(&original.GetTransform());
        return GameObject::NewAsleep(original.name,
                                     isRect ? GameObject::Kind::Rect : GameObject::Kind::Plain);
    }

    void Fill(GameObject& clone, const GameObject& original) {
        clone.layer = original.layer;
        clone.SetActive(original.IsActiveSelf());
        twins.Add(original, clone);
        for (const auto& component : original.Components()) {
            if (component->IsDoomed()) continue;
            // New has already given the object its transform, so that one is matched and not added
            // a second time.
            Component& twin = component.get() == &original.GetTransform()
                                  ? clone.GetTransform()
                                  : clone.AddComponent(component->Type());
            twin.SetEnabled(component->IsEnabled());
            twins.Add(*component, twin);
            components.emplace_back(component.get(), &twin);
        }
        for (const Transform* child : original.GetTransform().Children()) {
            if (child->gameObject->IsDoomed()) continue;
            GameObject& twin = New(*child->gameObject);
            twin.GetTransform().SetParent(&clone.GetTransform());
            Fill(twin, *child->gameObject);
        }
    }

    std::vector<std::pair<Component*, Component*>> components;  // each original with its twin
};

// A component stands for the whole object it sits on.
GameObject& TreeOf(Object* object) {
    if (auto* top = dynamic_cast<GameObject*>(object)) return *top;
    if (const auto* component = dynamic_cast<Component*>(object)) return *component->gameObject;
    throw ArgumentError(object ? object->ToText() + " can't be cloned" : "there is nothing to clone");
}

}  // namespace

Owned<GameObject> CloneAsleep(GameObject& original) { return Cloning().Clone(original); }

Object& CloneObject(Object* original, const ClonePlace& place) {
    GameObject& tree = TreeOf(original);
    Cloning cloning;
    Owned<GameObject> clone = cloning.Clone(tree);

    // It wakes in its place.
    clone->SetActive(false);
    Transform& transform = clone->GetTransform();
    if (place.parent)
        transform.SetParent(place.parent);
    else
        clone->EnterScene();
    // The rotation counts only together with a position.
    if (place.position) {
        transform.SetPosition(*place.position);
        transform.SetRotation(place.rotation);
    }
    // Gives back the original's own switch, so an inactive original has an inactive copy. Release
    // lets the tree outlive this function.
    clone.Release()->SetActive(tree.IsActiveSelf());
    // The twin of what was passed in: for a component, the component and not its object.
    return *cloning.twins.Of(original);
}

}  // namespace engine
