#include "game/foundation/utilities/saved_object_states.h"

namespace mirelane {

void SavedObjectStates::CaptureOrRestore(GameObject& root, bool restore) {
    if (restore) {
        for (const auto& [component, enabled] : std::exchange(states, {}))
            if (component) component->SetEnabled(enabled);
    } else if (states.empty()) {
        for (const Ref<Component>& component : Collect(root)) {
            states.emplace_back(component, component->IsEnabled());
            component->SetEnabled(false);
        }
    }
}

}  // namespace mirelane
