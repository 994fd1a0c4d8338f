#pragma once

#include <functional>

#include "engine/scene/game_object.h"
#include "game/foundation/prelude.h"

// What the row of cards and the boards behind it both do.
namespace mirelane {

/// For the end of a tween: switches the component's object off.
std::function<void()> Deactivator(Component& component);

/// The first inactive child of `parent`, or else a new copy of the prefab there; active, upright, and
/// anchored where the prefab is. It goes back into the pool by being switched off.
GameObject& TakeFromPool(const Ref<GameObject>& prefab, const GameObject& parent);

}  // namespace mirelane
