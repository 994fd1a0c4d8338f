#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class GameObject;
class Json;
class Object;

/// Finds the pictures, sounds and prefabs that a prefab names; answers null when there is none.
using AssetFinder = std::function<Object*(std::string_view name, const std::type_info& type)>;

/// What the references in a prefab's values lead to, seen from one object of its tree.
///
/// A reference is a name, or a path of names, that is looked for below the object itself, then below the one
/// above it, and so on: the nearest one is meant. Steps of a path may be left out as long as one object fits.
class PrefabScope {
public:
    /// Values outside of a tree refer to assets alone.
    explicit PrefabScope(const AssetFinder& assets, GameObject* from = nullptr)
        : assets(assets), from(from) {}

    /// Answers the part of an object that is wanted: itself, a component, or null.
    using Pick = std::function<Object*(GameObject&)>;
    /// An empty path means the nearest object that has what is wanted, from this one upwards. `reference`
    /// fails where nothing fits; `wanted` says then what was looked for.
    Object& Find(const Json& reference, std::string_view path, const Pick& pick, std::string_view wanted);
    /// All that a path with `*` for any letters leads to.
    std::vector<Object*> FindAll(const Json& reference, std::string_view path, const Pick& pick,
                                 std::string_view wanted);

    Object* FindAsset(std::string_view name, const std::type_info& type) const { return assets(name, type); }

private:
    const AssetFinder& assets;
    GameObject* from;
};

}  // namespace engine
