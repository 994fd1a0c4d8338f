#pragma once

#include <memory>

struct SDL_Window;

namespace engine {

/// An OpenGL 3.3 core context, current as long as it lives.
class Context {
public:
    virtual ~Context() = default;
    /// Shows what was drawn into the window; without one, waits until it is drawn.
    virtual void Swap() = 0;

    static std::unique_ptr<Context> ForWindow(SDL_Window& window);
    /// Needs no display and no graphics card: where there is none, the processor draws.
    static std::unique_ptr<Context> WithoutWindow();
};

}  // namespace engine
