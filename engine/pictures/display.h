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

/// For tests that step many frames and look at one: while it is set, the cameras draw nothing.
void SkipFrames(bool skip);
/// For measuring the dearest frames: while it is set, what hasn't changed is painted too.
void PaintAll(bool all);
/// Called by the frame: all cameras tell what the finished picture shows. It is painted when somebody looks
/// at it, and only where it has changed.
void DrawFrame();
/// Called by the player after the frame: paints the finished picture and puts it into the window, if there is
/// one, with its shape kept and black around it. A minimised window gets nothing.
void Show();
/// The window has lost what it showed.
void Expose();
/// From now on the picture is painted with as many pixels as it has in a window of that size; in full screen
/// with those of `application.window` at most. The game counts as before. A real window tells its size by
/// itself.
void SetWindowSize(Vector2 size);
/// A measure of the graphics card's work since the display was opened.
std::int64_t PixelsPainted();
/// Where the finished picture lies in a window or display of that size. Counts from the lower left corner.
Rect PlaceIn(Vector2 windowSize);

/// The finished picture, with the size of the screen; black while no display is open.
Picture Read();

}  // namespace engine::Display
