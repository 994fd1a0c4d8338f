#include "engine/pictures/display.h"

#include "engine/app/screen.h"
#include "engine/pictures/camera.h"

namespace engine {

void Display::DrawFrame() { Camera::DrawAll(); }

Rect Display::PlaceIn(Vector2 windowSize) {
    const Vector2 screen = Screen::Size();
    const float scale = std::min(windowSize.x / screen.x, windowSize.y / screen.y);
    const Vector2 size = screen * scale;
    const Vector2 corner = (windowSize - size) / 2;
    return {corner.x, corner.y, size.x, size.y};
}

}  // namespace engine
