/*
 * Keeps the size of the game's screen, apart from the window's.
 */
#include "engine/app/screen.h"

namespace engine {
namespace {

Vector2 size{1920, 1080};

}  // namespace

Vector2 Screen::Size() { return size; }
void Screen::SetSize(Vector2 newSize) { size = newSize; }

}  // namespace engine
