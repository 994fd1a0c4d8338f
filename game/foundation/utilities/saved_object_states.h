#pragma once

#include <utility>
#include <vector>

#include "engine/scene/game_object.h"
#include "game/foundation/prelude.h"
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
    bool IsEmpty() const { return states.empty(); }

private:
    /// Leaves out what lies on inactive objects.
    virtual std::vector<Ref<Component>> Collect(GameObject& root) const = 0;

    std::vector<std::pair<Ref<Component>, bool>> states;
};

template <class T>
class EnabledStates final : public SavedObjectStates {
    std::vector<Ref<Component>> Collect(GameObject& root) const override {
        const auto found = ComponentUtil<T>::GetAllInChildren(root);
        return {found.begin(), found.end()};
    }
};
using RendererEnabledStates = EnabledStates<Renderer>;

}  // namespace mirelane
