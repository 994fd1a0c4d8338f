#pragma once

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

namespace engine {

class Object;

/// The objects of a tree, each with the one that stands for it in the tree's clone.
class Twins {
public:
    void Add(const Object& original, Object& twin) {
        twins.emplace_back(&original, &twin);
        sorted = false;
    }
    /// Null for what lies outside of the tree.
    Object* Of(const Object* original) const {
        if (!std::exchange(sorted, true)) std::sort(twins.begin(), twins.end(), Before);
        const auto found = std::lower_bound(twins.begin(), twins.end(), Pair(original, nullptr), Before);
        return found == twins.end() || found->first != original ? nullptr : found->second;
    }

private:
    using Pair = std::pair<const Object*, Object*>;
    static bool Before(const Pair& a, const Pair& b) { return std::less<>()(a.first, b.first); }

    // Sorted when first asked: most clones are larger than the number of references in them.
    mutable std::vector<Pair> twins;
    mutable bool sorted = true;
};

}  // namespace engine
