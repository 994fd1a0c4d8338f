#include "engine/pictures/display.h"

#include "engine/app/screen.h"
#include "engine/pictures/camera.h"

namespace engine {

void Display::Open(SDL_Window*) {}
void Display::Close() {}
bool Display::IsOpen() { return false; }
void Display::Show() {}

void Display::DrawFrame() { Camera::DrawAll(); }

Rect Display::PlaceIn(Vector2 windowSize) {
    const Vector2 screen = Screen::Size();
    const float scale = std::min(windowSize.x / screen.x, windowSize.y / screen.y);
    const Vector2 size = screen * scale;
    const Vector2 corner = (windowSize - size) / 2;
    return {corner.x, corner.y, size.x, size.y};
}

Picture Display::Read() {
    const Vector2 size = Screen::Size();
    const int width = ToInt(size.x), height = ToInt(size.y);
    return {width, height, std::vector<Color32>(static_cast<std::size_t>(width) * height, Color32{0, 0, 0})};
}

}  // namespace engine
