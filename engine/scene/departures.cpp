/*
 * Takes destroyed objects through three stages: queued in `doomed`, ended by Remove, then kept in
 * `buried` until Free releases the memory. Add only queues, while EndNow goes straight to Remove.
 * Send works through the queue and must come before Free can count an object's frames. A component
 * normally leaves inside its object's grave, since the object owns it; one destroyed alone gets a
 * grave of its own.
 */
#include "engine/scene/departures.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/scene/scene.h"

namespace engine {

std::vector<Object*> Departures::doomed;
std::vector<Departures::Grave> Departures::buried;
std::unordered_set<Asset*> Departures::assets;

void Departures::Add(Object& object) {
    if (dynamic_cast<Transform*>(&object)) {
        Log::Error("a transform goes with its object, not alone", &object);
        return;
    }
    object.doomed = true;
    doomed.push_back(&object);
}

void Departures::EndNow(Object& object) {
    object.doomed = true;
    Remove(object);
}

// Goes by index because an OnDestroy may append to the queue. If a parent and then its child were
// queued, the parent's removal ends both lives, and the child's entry is skipped.
void Departures::Send() {
    // What is destroyed by an OnDestroy leaves in the same pass.
    for (std::size_t i = 0; i < doomed.size(); ++i)
        if (!doomed[i]->life.IsOver()) Remove(*doomed[i]);  // else it left with its parent
    doomed.clear();
}

void Departures::Remove(Object& object) {
    if (auto* tree = dynamic_cast<GameObject*>(&object)) {
        RemoveTree(*tree);
    } else if (auto* component = dynamic_cast<Component*>(&object)) {
        RemoveComponent(*component);
    } else {
        object.EndLife();
        buried.push_back({std::unique_ptr<Object>(&object), 0});
    }
}

void Departures::RemoveTree(GameObject& top) {
    // Sends OnDisable down the tree while everything in it is still alive. The tree is collected
    // afterwards, so children added by those calls are included.
    top.SetActive(false);
    std::vector<GameObject*> all;
    const auto collect = [&](auto& self, GameObject& object) -> void {
        object.doomed = true;
        all.push_back(&object);
        for (Transform* child : object.transform->children) self(self, *child->gameObject);
    };
    collect(collect, top);

    // Every OnDestroy comes before the first EndLife, so components can still reach each other
    // through their handles. Components that never woke, or whose Awake failed, are not told.
    for (GameObject* object : all)
        for (std::size_t i = 0; i < object->components.size(); ++i)
            if (Component& component = *object->components[i]; component.awake && !component.life.IsOver())
                Guard(&component, [&] { component.OnDestroy(); });

    top.transform->LeaveSiblings();
    for (GameObject* object : all) {
        for (const auto& component : object->components) component->EndLife();
        object->EndLife();
        object->transform->parent = nullptr;
        object->transform->children.clear();
        buried.push_back({std::unique_ptr<Object>(object), 0});
    }
}

void Departures::RemoveComponent(Component& component) {
    component.SetEnabled(false);
    if (component.awake) Guard(&component, [&] { component.OnDestroy(); });
    component.EndLife();
    auto& siblings = component.gameObject->components;
    // Looked up only now, as OnDisable or OnDestroy may have added components and moved the
    // vector's contents.
    const auto at =
        std::find_if(siblings.begin(), siblings.end(), [&](auto& c) { return c.get() == &component; });
    buried.push_back({std::move(*at), 0});
    siblings.erase(at);
}

// The first Free after a burial sees `frames` 0 and keeps the grave; the second sees 1 and frees
// it, unless it is pinned. A pinned one is tried again at each later call. `freed` is destroyed
// last, after the loop and the erase, so destructors can add to `buried` without upsetting either.
void Departures::Free() {
    std::vector<Grave> freed;  // their destructors may bury more
    for (Grave& grave : buried)
        if (grave.frames++ > 0 && grave.object->pins == 0) freed.push_back(std::move(grave));
    std::erase_if(buried, [](const Grave& grave) { return !grave.object; });
}

void Departures::EndAll() {
    // An OnDestroy may still make objects, so this goes on until nothing is left.
    while (!Scene::Roots().empty() || !doomed.empty()) {
        for (Transform* root : Scene::Roots()) Destroy(root->gameObject);
        Send();
    }
    // Destroy only queues here; an asset leaves the set in its destructor, so the set doesn't
    // change under the loop.
    for (Asset* asset : assets) Destroy(asset);
    Send();
    for (int frame = 0; frame < 2; ++frame) {
        Free();
        Send();
    }
    Free();
}

}  // namespace engine
