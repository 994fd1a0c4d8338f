#pragma once

#include <functional>

#include "engine/motion/tween.h"
#include "game/animation/view_component.h"

// What the row of cards and the boards behind it both do.
namespace mirelane {

/// Tweens a view's alpha factor. The tween ends with the view.
ValueTween<float> FadeView(ViewComponent& view, float alpha, float seconds);

/// For the end of a tween: switches the component's object off.
std::function<void()> Deactivator(Component& component);

/// The first inactive child of `parent`, or else a new copy of the prefab there; active, upright, and
/// anchored where the prefab is. It goes back into the pool by being switched off.
GameObject& TakeFromPool(const Ref<GameObject>& prefab, const GameObject& parent);

}  // namespace mirelane
