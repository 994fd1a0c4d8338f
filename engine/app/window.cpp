#include "engine/app/window.h"

#include <algorithm>
#include <utility>

#include <SDL.h>

#include "engine/app/application.h"
#include "engine/app/window_events.h"
#include "engine/base/errors.h"
#include "engine/base/log.h"
#include "engine/pictures/display.h"

namespace engine {
namespace {

SDL_Window* window = nullptr;
WindowSettings shown;  // what the window was last told

DisplaySize SizeOf(const SDL_DisplayMode& mode) {
    return {mode.w, mode.h, static_cast<float>(mode.refresh_rate)};
}

void TellDisplaySizes() {
    SDL_DisplayMode mode{};
    if (SDL_GetDesktopDisplayMode(0, &mode) == 0) application.display = SizeOf(mode);
    application.displaySizes.clear();
    for (int i = 0; i < SDL_GetNumDisplayModes(0); ++i)
        if (SDL_GetDisplayMode(0, i, &mode) == 0) application.displaySizes.push_back(SizeOf(mode));
}

/// Smaller in the same proportions, where the display lacks the room.
void SetSizeWithinDisplay(float width, float height) {
    SDL_Rect room{};
    float scale = 1;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room) == 0)
        scale = std::min({scale, static_cast<float>(room.w) / width, static_cast<float>(room.h) / height});
    SDL_SetWindowSize(window, ToInt(width * scale), ToInt(height * scale));
}

void Resize(const WindowSettings& wanted) {
    const int width = wanted.width > 0 ? wanted.width : application.display.width;
    const int height = wanted.height > 0 ? wanted.height : application.display.height;
    int result = 0;
    switch (wanted.mode) {
        case WindowMode::FullScreen: {
            const SDL_DisplayMode mode{0, width, height, 0, nullptr};
            SDL_DisplayMode closest{};
            SDL_SetWindowFullscreen(window, 0);  // SDL takes a new mode only while it enters full screen
            const int display = SDL_GetWindowDisplayIndex(window);
            // A display that is too small for the picture keeps its own mode.
            if (SDL_GetClosestDisplayMode(display, &mode, &closest) ||
                SDL_GetDesktopDisplayMode(display, &closest) == 0)
                SDL_SetWindowDisplayMode(window, &closest);
            result = SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN);
            break;
        }
        case WindowMode::Borderless:
            result = SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN_DESKTOP);
            break;
        case WindowMode::Windowed:
            result = SDL_SetWindowFullscreen(window, 0);
            SetSizeWithinDisplay(static_cast<float>(width), static_cast<float>(height));
            SDL_SetWindowPosition(window, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
    }
    if (result != 0) Log::Warning(std::string("the window keeps its size: ") + SDL_GetError());
}

void Follow(const WindowSettings& wanted) {
    if (wanted == shown) return;
    if (wanted.width != shown.width || wanted.height != shown.height || wanted.mode != shown.mode)
        Resize(wanted);
    if (wanted.title != shown.title) SDL_SetWindowTitle(window, wanted.title.c_str());
    if (wanted.cursorVisible != shown.cursorVisible) SDL_ShowCursor(wanted.cursorVisible);
    shown = wanted;
}

}  // namespace

void Window::Open() {
    // SDL would open a window that nobody sees.
    if (!SDL_getenv("DISPLAY") && !SDL_getenv("WAYLAND_DISPLAY") && !SDL_getenv("SDL_VIDEODRIVER"))
        throw Error("there is no display (see --headless)");

    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS,
                "1");  // Ctrl+C ends the program, even if the game refuses to quit
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a touch is no mouse
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER) != 0) throw Error(SDL_GetError());
    TellDisplaySizes();

    shown = application.window;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    window = SDL_CreateWindow(shown.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              application.display.width, application.display.height,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_FULLSCREEN_DESKTOP);
    if (!window) throw Error(SDL_GetError());
    Display::Open(window);
    WindowEvents::TellLayout();
}

void Window::Close() {
    Display::Close();
    SDL_DestroyWindow(std::exchange(window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER);
}

void Window::ShowError(const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, application.productName.c_str(), text.c_str(), nullptr);
}

void Window::TakeEvents() {
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    const Vector2 size{static_cast<float>(width), static_cast<float>(height)};
    for (SDL_Event event; SDL_PollEvent(&event);) WindowEvents::Report(event, size);
}

void Window::Show() {
    Follow(application.window);
    Display::Show();
}

}  // namespace engine
