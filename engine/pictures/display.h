#pragma once

#include "engine/pictures/picture.h"

struct SDL_Window;

/// Where the pictures are made. Without an open display the game runs all the same and nothing is drawn.
namespace engine::Display {

/// Begins to draw. The window was made with SDL_WINDOW_OPENGL; without one the same pictures are made where
/// nobody sees them, on machines without a display or a graphics card too. Raises a StateError when there is
/// no OpenGL 3.3.
void Open(SDL_Window* window = nullptr);
/// Before the window goes. Textures stay and are sent again when another display opens.
void Close();
bool IsOpen();

/// Called by the frame: all cameras draw the finished picture, which has the screen's size.
void DrawFrame();
/// Called by the player after the frame: scales the finished picture into the window, with its shape kept and
/// black around it, and shows it.
void Show();
/// Where the finished picture lies in a window or display of that size. Counts from the lower left corner.
Rect PlaceIn(Vector2 windowSize);

/// The finished picture; black while no display is open.
Picture Read();

}  // namespace engine::Display
