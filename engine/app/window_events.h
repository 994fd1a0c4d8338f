#pragma once

#include "engine/base/math.h"

union SDL_Event;

/// What the window hears, in the game's own terms.
namespace engine::WindowEvents {

void Report(const SDL_Event& event, Vector2 windowSize);
/// What the player's keyboard layout prints on the keys.
void TellLayout();

}  // namespace engine::WindowEvents
