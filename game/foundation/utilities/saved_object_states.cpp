/*
 * Notes each component's state before switching it off and writes the states back on restore.
 */
#include "game/foundation/utilities/saved_object_states.h"

#include <utility>

namespace mirelane {

void SavedObjectStates::CaptureOrRestore(GameObject& root, bool restore) {
    if (restore) {
        // The table is emptied first, so a later capture can fill it anew.
        for (const auto& [component, state] : std::exchange(states, {})) SetState(component, state);
    } else if (IsEmpty()) {
        for (const Ref<Component>& component : Collect(root)) {
            states.TryAdd(component, GetState(component));
            SetState(component, false);
        }
    }
}

}  // namespace mirelane
