#pragma once

#include <vector>

#include "engine/scene/game_object.h"
#include "game/foundation/keyed_table.h"
#include "game/foundation/utilities/component_util.h"

namespace engine {
class Renderer;
}

namespace mirelane {

/// Switches off all components of one kind below an object, and later brings each back to what it was.
class SavedObjectStates {
public:
    virtual ~SavedObjectStates() = default;

    /// Either does nothing the second time in a row.
    void CaptureOrRestore(GameObject& root, bool restore);
    bool IsEmpty() const { return states.Count() == 0; }

private:
    /// Leaves out what lies on inactive objects.
    virtual std::vector<Ref<Component>> Collect(GameObject& root) const = 0;
    virtual bool GetState(const Ref<Component>& component) const = 0;
    virtual void SetState(const Ref<Component>& component, bool state) const = 0;

    KeyedTable<Ref<Component>, bool> states;
};

template <class T>
class EnabledStates final : public SavedObjectStates {
    std::vector<Ref<Component>> Collect(GameObject& root) const override {
        const auto found = ComponentUtil<T>::GetAllInChildren(root);
        return {found.begin(), found.end()};
    }
    bool GetState(const Ref<Component>& component) const override {
        return ComponentUtil<T>::IsEnabled(component);
    }
    void SetState(const Ref<Component>& component, bool state) const override {
        ComponentUtil<T>::SetEnabled(component, state);
    }
};
using RendererEnabledStates = EnabledStates<Renderer>;

}  // namespace mirelane
