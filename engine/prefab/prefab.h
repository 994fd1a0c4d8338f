#pragma once

#include <string>

#include "engine/prefab/prefab_scope.h"
#include "engine/scene/game_object.h"

// A prefab is a tree of objects that stands outside of the scene, ready to be cloned. Ref<GameObject> refers
// to it, or a handle to a component on its root.
namespace engine {

class Json;

/// Builds the tree that a file tells; content/README.md shows how they are written. Errors name the line and
/// the field.
Owned<GameObject> BuildPrefab(const Json& file, std::string name, const AssetFinder& assets);

/// Where a clone goes: to the end of the parent's children, or of the scene.
struct ClonePlace {
    Transform* parent = nullptr;
    std::optional<Vector3> position = {};  // in the world; else the clone keeps the original's place
    Quaternion rotation = {};
};
/// Clones the object, or that of the component, with everything below, and answers what stands for the
/// original in the clone. References into the tree lead to the clone's own objects, assets are shared. Before
/// this returns, the clone is awake, if it is active.
Object& CloneObject(Object* original, const ClonePlace& place);
/// A clone that stands outside of the scene itself.
Owned<GameObject> CloneAsleep(GameObject& original);

/// Of a prefab, or of anything in the scene. Cloning nothing is an error.
template <class T>
T& Instantiate(const Ref<T>& original, Transform* parent = nullptr) {
    return dynamic_cast<T&>(CloneObject(dynamic_cast<Object*>(original.Get()), {parent}));
}
template <class T>
T& Instantiate(const Ref<T>& original, Transform* parent, Vector3 position, Quaternion rotation) {
    return dynamic_cast<T&>(CloneObject(dynamic_cast<Object*>(original.Get()), {parent, position, rotation}));
}

}  // namespace engine
