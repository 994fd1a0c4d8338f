#pragma once

#include <vector>

#include "engine/scene/game_object.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// The components of class T, for those who hold them as any component.
template <class T>
struct ComponentUtil {
    /// On the object and below it; leaves out what lies on inactive objects.
    static auto GetAllInChildren(GameObject& root) { return root.FindAllBelow<T>(); }

    // Whatever is no T, null too, is never enabled.
    static void SetEnabled(const Ref<Component>& component, bool on) {
        if (component.As<T>()) component->SetEnabled(on);
    }
    static bool IsEnabled(const Ref<Component>& component) {
        return component.As<T>() && component->IsEnabled();
    }
};

}  // namespace mirelane
