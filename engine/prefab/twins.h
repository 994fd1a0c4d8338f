#pragma once

#include <unordered_map>

namespace engine {

class Object;

/// The objects of a tree, each with the one that stands for it in the tree's clone.
class Twins {
public:
    void Add(const Object& original, Object& twin) { twins.emplace(&original, &twin); }
    /// Null for what lies outside of the tree.
    Object* Of(const Object* original) const {
        const auto found = twins.find(original);
        return found == twins.end() ? nullptr : found->second;
    }

private:
    std::unordered_map<const Object*, Object*> twins;
};

}  // namespace engine
