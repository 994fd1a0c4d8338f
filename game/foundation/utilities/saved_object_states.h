#pragma once

#include "engine/scene/game_object.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Switches all components of one kind below an object off, and later back to what each of them was.
class SavedObjectStates {
public:
    template <class Kind>
    static SavedObjectStates For() {
        return SavedObjectStates(+[](const GameObject& root) {
            const auto found = root.FindAllBelow<Kind>();
            return std::vector<Ref<Component>>(found.begin(), found.end());
        });
    }

    /// True when nothing is saved.
    bool IsEmpty() const { return states.empty(); }
    /// Does nothing while states are saved: the first ones count. Inactive objects are left alone.
    void Capture(const GameObject& root) {
        if (!IsEmpty()) return;
        for (const auto& component : collect(root)) states.emplace_back(component, component->IsEnabled());
        for (const auto& [component, enabled] : states) component->SetEnabled(false);
    }
    void Restore() {
        for (const auto& [component, enabled] : std::exchange(states, {}))
            if (component) component->SetEnabled(enabled);
    }

private:
    using Collect = std::vector<Ref<Component>> (*)(const GameObject& root);
    explicit SavedObjectStates(Collect collect) : collect(collect) {}

    Collect collect;
    std::vector<std::pair<Ref<Component>, bool>> states;
};

}  // namespace mirelane
