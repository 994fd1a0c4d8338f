#pragma once

#include <optional>

#include "game/animation/looks/view_component.h"

/// The even fades of pages and pictures.
namespace mirelane::UiFadeHelper {

/// The slot in which a view runs one by itself.
inline constexpr int viewSlot = 4;

inline ValueAnimation Between(float from, float to, float seconds) {
    constexpr int linear = 23;
    return ValueAnimation::Create(linear, EaseMode::InOut, from, to).Play(seconds);
}
/// From opaque to clear, and back.
inline ValueAnimation StartFade(float seconds) { return Between(1, 0, seconds); }
inline ValueAnimation StartFadeIn(float seconds) { return Between(0, 1, seconds); }

/// Shows the next step of a fade, if there is one. True in the step that ends it, and drops it.
inline bool Advance(std::optional<ValueAnimation>& fade, ViewComponent& view, float deltaTime) {
    if (!fade) return false;
    view.SetAlphaFactor(fade->Update(deltaTime));
    if (!fade->IsPlaying()) fade.reset();
    return !fade;
}

}  // namespace mirelane::UiFadeHelper
