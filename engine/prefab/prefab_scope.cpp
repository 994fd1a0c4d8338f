/*
 * Turns a path of names into objects of a tree. FindAll splits the path and climbs from the
 * starting object through its parents, giving each level a fresh Search, and the first level with
 * a hit ends the climb. Search walks everything below that level and keeps the hits of least
 * depth. Find builds on FindAll and fails when several objects are equally near.
 */
#include "engine/prefab/prefab_scope.h"

#include <algorithm>
#include <span>

#include "engine/base/json.h"
#include "engine/scene/game_object.h"
#include "engine/scene/transform.h"

namespace engine {
namespace {

using Steps = std::vector<std::string_view>;

// The result has at least one step, which Search relies on when it takes the front: "a/b" gives
// "a" and "b", an empty path one empty step. The views point into the caller's text.
Steps Split(std::string_view path) {
    Steps steps;
    for (std::size_t slash; (slash = path.find('/')) != path.npos; path.remove_prefix(slash + 1))
        steps.push_back(path.substr(0, slash));
    steps.push_back(path);
    return steps;
}

/// `*` stands for any letters.
bool Matches(std::string_view name, std::string_view pattern) {
    const std::size_t star = pattern.find('*');
    if (star == pattern.npos) return name == pattern;
    const std::string_view rest = pattern.substr(star + 1);
    if (!name.starts_with(pattern.substr(0, star))) return false;
    // Lets the star swallow none, one, two or more letters until the rest fits. For "row12" and
    // "row*2" the rest "2" fails against "12", then fits "2".
    for (std::size_t end = star; end <= name.size(); ++end)
        if (Matches(name.substr(end), rest)) return true;
    return false;
}

/// Collects what fits a path below an object, as near to it as possible.
class Search {
public:
    explicit Search(const PrefabScope::Pick& pick) : pick(pick) {}

    void Below(const GameObject& object, std::span<const std::string_view> steps, int depth = 1) {
        for (Transform* transform : object.GetTransform().Children()) {
            GameObject& child = *transform->gameObject;
            if (Matches(child.name, steps.front())) {
                if (steps.size() == 1)
                    Add(child, depth);
                else
                    Below(child, steps.subspan(1), depth + 1);
            }
            Below(child, steps, depth + 1);  // the path may leave out steps
        }
    }

    void Add(GameObject& object, int depth) {
        // An object without the wanted part leaves the nearest depth alone, so it can't hide a
        // deeper one that has it.
        Object* found = depth <= nearest ? pick(object) : nullptr;
        if (!found) return;
        if (depth < nearest) all.clear();
        nearest = depth;
        // One object can be reached twice: in a/a/b, the path "a/b" fits through either a. Without
        // this test Find would call it ambiguous.
        if (std::find(all.begin(), all.end(), found) == all.end()) all.push_back(found);
    }

    std::vector<Object*> all;

private:
    const PrefabScope::Pick& pick;
    int nearest = std::numeric_limits<int>::max();
};

}  // namespace

std::vector<Object*> PrefabScope::FindAll(const Json& reference, std::string_view path, const Pick& pick,
                                          std::string_view wanted) {
    const Steps steps = Split(path);
    for (GameObject* scope = from; scope; scope = scope->Parent()) {
        Search search(pick);
        if (path.empty() || (steps.size() == 1 && Matches(scope->name, path))) search.Add(*scope, 0);
        if (search.all.empty() && !path.empty()) search.Below(*scope, steps);
        if (!search.all.empty()) return std::move(search.all);
    }
    reference.Fail(path.empty() ? "neither this object nor one above is " + std::string(wanted)
                                : "no \"" + std::string(path) + "\" here is " + std::string(wanted));
}

Object& PrefabScope::Find(const Json& reference, std::string_view path, const Pick& pick,
                          std::string_view wanted) {
    const auto found = FindAll(reference, path, pick, wanted);
    if (found.size() > 1)
        reference.Fail("\"" + std::string(path) + "\" fits " + std::to_string(found.size()) +
                       " objects; name one above them too");
    return *found.front();
}

}  // namespace engine
