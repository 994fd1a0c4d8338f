/*
 * Wakes a sprite with a copy of its material's texture and starts its animations at a chosen
 * moment.
 */
#include "game/actors/views/sprite_view.h"

#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<SpriteView> registeredSpriteView;

void SpriteView::Awake() {
    sprite = RequireComponent<SpriteRenderer>(*this);
    animator = RequireComponent<Animator>(*this);
    // Read before the base wakes, because that may replace the material with a new one.
    const auto given = sprite->GetMaterial()->GetTexture(MaterialValue::MainTexture);
    ShadedView::Awake();
    BindRenderTexture(given, false);
}

void SpriteView::PlayAnimation(std::string_view state, float seconds) {
    animator->SetEnabled(true);
    animator->Play(state);
    animator->Advance(seconds);
}

}  // namespace mirelane
