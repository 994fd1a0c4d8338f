#pragma once

#include "engine/base/math.h"

/// The screen as the game sees it: canvas units, pointer positions and camera pixels are one space. The
/// player's window may have any size; the finished picture is scaled into it.
namespace engine::Screen {

Vector2 Size();
/// For tests; the game runs at 1920 x 1080.
void SetSize(Vector2 size);

}  // namespace engine::Screen
