#include "engine/pictures/display.h"

#include <SDL.h>

#include "engine/app/screen.h"
#include "engine/pictures/camera.h"
#include "engine/pictures/card/card.h"
#include "engine/pictures/graphics.h"

namespace engine {
namespace {

std::unique_ptr<Card> card;
SDL_Window* shown = nullptr;

}  // namespace

void Display::Open(SDL_Window* window) {
    Close();
    card = std::make_unique<Card>(window ? Context::ForWindow(*window) : Context::WithoutWindow());
    shown = window;
}

void Display::Close() {
    card.reset();
    shown = nullptr;
}

bool Display::IsOpen() { return card != nullptr; }

void Display::DrawFrame() {
    Graphics::Clear({}, Color::Black());
    Camera::DrawAll();
}

void Display::Show() {
    if (!shown) return;
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(shown, &width, &height);
    card->Present(0, PlaceIn({static_cast<float>(width), static_cast<float>(height)}));
    card->context->Swap();
}

Rect Display::PlaceIn(Vector2 windowSize) {
    return Graphics::FitInside({0, 0, windowSize.x, windowSize.y}, Screen::Size());
}

Picture Display::Read() { return Graphics::Read({}); }

}  // namespace engine
