/*
 * Holds the one card and decides when its picture reaches the window. DrawFrame has the cameras
 * draw into the finished picture; Show completes it and presents it if its content number differs
 * from the one last shown. Expose sets that number to 0, so that the next Show doesn't take the
 * picture for one that is already there.
 */
#include "engine/pictures/display.h"

#include <algorithm>
#include <utility>

#include <SDL.h>

#include "engine/app/application.h"
#include "engine/app/screen.h"
#include "engine/pictures/camera.h"
#include "engine/pictures/card/card.h"
#include "engine/pictures/graphics.h"

namespace engine {
namespace {

std::unique_ptr<Card> card;
bool skipsFrames = false;
SDL_Window* shown = nullptr;
Vector2 shownWindowSize;
std::uint64_t shownContent = 0;

}  // namespace

void Display::Open(SDL_Window* window) {
    // The old card goes before the new one is made; the assignment alone would have both alive for
    // a while.
    Close();
    card = std::make_unique<Card>(window ? Context::ForWindow(*window) : Context::WithoutWindow());
    shown = window;
}

void Display::Close() {
    card.reset();
    shown = nullptr;
}

bool Display::IsOpen() { return card != nullptr; }

void Display::SkipFrames(bool skip) { skipsFrames = skip; }

void Display::PaintAll(bool all) {
    if (card) card->paintsAll = all;
}

void Display::DrawFrame() {
    if (skipsFrames) return;
    if (shown) {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(shown, &width, &height);
        SetWindowSize({static_cast<float>(width), static_cast<float>(height)});
    }
    Graphics::Clear({}, Color::Black());
    Camera::DrawAll();
}

void Display::Show() {
    if (!card || (shown && SDL_GetWindowFlags(shown) & SDL_WINDOW_MINIMIZED)) return;
    CardPicture& picture = card->PictureOf(Ref<RenderTexture>());
    card->Finish(picture);
    if (std::exchange(shownContent, picture.Content()) == picture.Content()) return;
    if (shown) card->Present(0, PlaceIn(shownWindowSize));
    card->context->Swap();
}

void Display::Expose() { shownContent = 0; }

void Display::SetWindowSize(Vector2 size) {
    // Show places the picture in the full size, so that is kept before the limit below. On a full
    // screen of 3840 by 2160 with settings of 1920 by 1080, the picture is painted within the
    // smaller size and placed in the larger.
    if (std::exchange(shownWindowSize, size) != size) Expose();
    const WindowSettings& window = application.window;
    if (window.mode != WindowMode::Windowed)  // then the player chooses how finely it is painted
        size = {std::min(size.x, static_cast<float>(window.width)),
                std::min(size.y, static_cast<float>(window.height))};
    const Region place = Region::Nearest(PlaceIn(size));
    // A window without area leaves the last size as it was.
    if (card && place.Area() > 0) card->shownSize = place.ToRect().Size();
}

std::int64_t Display::PixelsPainted() { return card ? card->PixelsPainted() : 0; }

Rect Display::PlaceIn(Vector2 windowSize) {
    return Graphics::FitInside({0, 0, windowSize.x, windowSize.y}, Screen::Size());
}

Picture Display::Read() { return Graphics::Read({}); }

}  // namespace engine
