#include "engine/app/window.h"

#include <algorithm>
#include <atomic>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <utility>

#include <SDL.h>

#include "engine/app/application.h"
#include "engine/app/window_events.h"
#include "engine/base/errors.h"
#include "engine/base/log.h"
#include "engine/pictures/display.h"

// Of the X library, whose header would take names such as None and Success from everybody.
extern "C" int (*XSetIOErrorHandler(int (*)(struct _XDisplay*)))(struct _XDisplay*);

namespace engine {
namespace {

SDL_Window* window = nullptr;
std::function<int()> onLoss;
bool canAsk = true;
std::atomic<bool> hasSignal = false;  // to end
WindowSettings shown;                 // what the window was last told
SDL_Point given{};                    // its size then
int framesToWait = 0;                 // for its title, which comes after the window

/// The X library calls it from within whatever it was last asked to do, and would end the program itself, in
/// the middle of everything. Nothing may be asked of it any more, so what clears up at a program's end has to
/// rest.
int EndWithDisplay(struct _XDisplay*) {
    canAsk = false;
    const int status = onLoss();
    std::fflush(nullptr);
    std::_Exit(status);
}

/// A shutdown, Ctrl+C or a closed terminal lets the game end in order. The second signal of a kind ends it at
/// once; but for a hangup, which a terminal sends twice.
void HearSignals() {
    for (const int number : {SIGINT, SIGTERM, SIGHUP}) {
        struct sigaction action {};
        sigaction(number, nullptr, &action);
        if (action.sa_handler == SIG_IGN) continue;  // the game was started to outlive it
        action.sa_handler = [](int) { hasSignal = true; };
        action.sa_flags = SA_RESTART | (number == SIGHUP ? 0 : SA_RESETHAND);
        sigaction(number, &action, nullptr);
    }
}

int TitleHeight() {
    int height = 0;
    SDL_GetWindowBordersSize(window, &height, nullptr, nullptr, nullptr);
    return height;
}

/// In the middle of the display, and smaller in the same proportions where that lacks the room for the window
/// and its frame.
void PlaceWithinDisplay(float width, float height) {
    int top = 0, left = 0, bottom = 0, right = 0;
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    SDL_Rect room{0, 0, ToInt(width), ToInt(height)};
    SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room);
    room = {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
    const float scale =
        std::min({1.0f, static_cast<float>(room.w) / width, static_cast<float>(room.h) / height});
    given = {ToInt(width * scale), ToInt(height * scale)};
    SDL_SetWindowSize(window, given.x, given.y);
    SDL_SetWindowPosition(window, room.x + (room.w - given.x) / 2, room.y + (room.h - given.y) / 2);
}

void Resize(const WindowSettings& wanted) {
    const bool isWindowed = wanted.mode == WindowMode::Windowed;
    const bool isOnX = SDL_GetCurrentVideoDriver() == std::string_view("x11");
    SDL_Rect display{};
    if (!isWindowed && isOnX && SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(window), &display) == 0) {
        // Without a window manager, nobody else does it.
        SDL_SetWindowPosition(window, display.x, display.y);
        SDL_SetWindowSize(window, display.w, display.h);
    }
    // With a mode of its own, the display would put the window away as soon as another one gets the keys.
    if (SDL_SetWindowFullscreen(window, isWindowed ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP) != 0)
        Log::Warning(std::string("the window keeps its size: ") + SDL_GetError());
    if (!isWindowed) return;
    PlaceWithinDisplay(static_cast<float>(wanted.width), static_cast<float>(wanted.height));
    framesToWait = TitleHeight() > 0 ? 0 : 60;
}

/// The desktop may have put a title above the window since it got its size, or the player drawn it to
/// another.
void FollowSize(SDL_Point size) {
    if (framesToWait > 0) {
        --framesToWait;
        if (TitleHeight() > 0) Resize(shown);
        return;
    }
    const bool isDrawn = size.x != given.x || size.y != given.y;
    if (!isDrawn || SDL_GetWindowFlags(window) & (SDL_WINDOW_MAXIMIZED | SDL_WINDOW_MINIMIZED)) return;
    given = size;
    shown.width = application.window.width = size.x;
    shown.height = application.window.height = size.y;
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

void Window::Open(std::function<int()> whenLost) {
    // Other drivers open a window that nobody sees, and Wayland's complains where nobody has set it up.
    const bool mayBeWayland = std::getenv("XDG_RUNTIME_DIR") || std::getenv("WAYLAND_DISPLAY");
    SDL_SetHint(SDL_HINT_VIDEODRIVER, mayBeWayland ? "x11,wayland" : "x11");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");         // the game has its own
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");  // so a quit is a lost display
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");         // a touch is no mouse
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_VIDEO_WAYLAND_EMULATE_MOUSE_WARP, "0");  // it fails while the pointer is hidden
    if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER) != 0)
        throw Error(std::string("there is no display (see --headless): ") + SDL_GetError());
    onLoss = std::move(whenLost);
    XSetIOErrorHandler(EndWithDisplay);

    shown = application.window;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_DisplayMode desktop{};  // without a window manager, nobody else gives the window its size
    SDL_GetDesktopDisplayMode(0, &desktop);
    window = SDL_CreateWindow(
        shown.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, desktop.w, desktop.h,
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_FULLSCREEN_DESKTOP | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window) throw Error(SDL_GetError());
    Display::Open(window);
    WindowEvents::TellLayout();
    HearSignals();
}

bool Window::CanAsk() { return canAsk; }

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
    if (shown.mode == WindowMode::Windowed) FollowSize({width, height});
    const Vector2 size{static_cast<float>(width), static_cast<float>(height)};
    for (SDL_Event event; SDL_PollEvent(&event);) {
        if (event.type == SDL_QUIT) EndWithDisplay(nullptr);  // as Wayland goes away
        WindowEvents::Report(event, size);
    }
    if (hasSignal && std::exchange(canAsk, false)) application.Quit();
}

void Window::Show() {
    Follow(application.window);
    Display::Show();
}

}  // namespace engine
