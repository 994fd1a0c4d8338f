#pragma once

#include "engine/animators/animator.h"
#include "game/actors/views/shaded_view.h"

namespace mirelane {

/// A sprite in the scene that its animator moves. A texture that is bound takes the place of the sprite's
/// own. If its material has one when it wakes, it shows a copy of that.
class SpriteView final : public ShadedView {
public:
    Ref<SpriteRenderer> sprite;
    Ref<Animator> animator;

    /// The size of the sprite that is shown now, in pixels.
    Vector2 SpriteSize() const { return sprite->sprite ? sprite->sprite->rect.Size() : Vector2(); }
    /// Its pose after `seconds` is there at once.
    void PlayAnimation(std::string_view state, float seconds = 0);

    void Awake() override;
};

}  // namespace mirelane
