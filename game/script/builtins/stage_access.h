#pragma once

#include "game/actors/indexed_object_registry.h"

// How built-ins reach what scripts know by its slot.
namespace mirelane {

/// Null without one.
inline Ref<SceneObject> ActorAt(int slot) { return IndexedObjectRegistry::GetActorAt(slot); }

/// From where a value is now. None for an easing that doesn't exist: then nothing moves.
std::optional<ValueAnimation> AnimationTo(float target, float from, int easing, int mode, float parameter,
                                          float duration, float delay, int loops = 0);

}  // namespace mirelane
