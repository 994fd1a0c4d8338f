#pragma once

#include "game/actors/indexed_object_registry.h"

// How built-ins reach what scripts know by its slot.
namespace mirelane {

/// Null without one.
inline Ref<SceneObject> ActorAt(int slot) {
    const RegistrySlot* entry = IndexedObjectRegistry::GetAt(slot);
    return entry ? entry->object : nullptr;
}

/// Below 0: all actors.
void ForActors(int slot, const std::function<void(SceneObject&)>& action);

/// From where a value is now. None for an easing that doesn't exist: then nothing moves.
std::optional<ValueAnimation> AnimationTo(float target, float from, int easing, int mode, float parameter,
                                          float duration, float delay, int loops = 0);

}  // namespace mirelane
