/*
 * Opens an OpenGL 3.3 core context, either for an SDL window or, through EGL, with no surface at
 * all. Both constructors leave the context current on the calling thread or throw a StateError, so
 * whoever holds a Context can call OpenGL at once. Without a surface there is no window
 * framebuffer, and drawing has to go into framebuffer objects.
 */
#include "engine/pictures/card/context.h"

#include <SDL.h>
#include <epoxy/egl.h>

#include "engine/base/errors.h"

namespace engine {
namespace {

class WindowContext final : public Context {
public:
    explicit WindowContext(SDL_Window& window) : window(window) {
        // SDL reads these attributes when it creates the context, so they have to be set first.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
        context = SDL_GL_CreateContext(&window);
        if (!context) throw StateError(std::string("no OpenGL 3.3 for the window: ") + SDL_GetError());
        SDL_GL_SetSwapInterval(1);
    }
    ~WindowContext() override { SDL_GL_DeleteContext(context); }
    void Swap() override { SDL_GL_SwapWindow(&window); }

private:
    // Only referred to, so the window must outlive the context.
    SDL_Window& window;
    SDL_GLContext context;
};

class HiddenContext final : public Context {
public:
    HiddenContext() {
        // Mesa draws without any surface; other makers' drivers do so on their first display.
        for (EGLDisplay found : {PlainDisplay(), eglGetDisplay(EGL_DEFAULT_DISPLAY)}) {
            // A display that is missing or won't start is passed over, and the next one gets its
            // turn.
            if (found == EGL_NO_DISPLAY || !eglInitialize(found, nullptr, nullptr)) continue;
            display = found;
            if (Create()) return;
            // Closes the display that gave no context, before the next one is tried.
            eglTerminate(display);
        }
        throw StateError("no OpenGL 3.3 without a window");
    }
    // The display itself stays open: the driver must not be unloaded, and the next one begins sooner.
    ~HiddenContext() override {
        // Released first, because EGL puts off destroying a context as long as it is current.
        eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(display, context);
    }
    void Swap() override { glFinish(); }

private:
    static EGLDisplay PlainDisplay() {
        // Asked without a display, EGL lists the extensions of the client, and this platform has
        // to be among them before its display can be requested.
        return epoxy_has_egl_extension(EGL_NO_DISPLAY, "EGL_MESA_platform_surfaceless")
                   ? eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr)
                   : EGL_NO_DISPLAY;
    }
    bool Create() {
        // Surface type 0 asks for none. Left out, it would default to configurations that can draw
        // into windows.
        constexpr EGLint wanted[] = {EGL_SURFACE_TYPE, 0, EGL_RENDERABLE_TYPE, EGL_OPENGL_BIT, EGL_NONE};
        constexpr EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION,
                                      3,
                                      EGL_CONTEXT_MINOR_VERSION,
                                      3,
                                      EGL_CONTEXT_OPENGL_PROFILE_MASK,
                                      EGL_CONTEXT_OPENGL_CORE_PROFILE_BIT,
                                      EGL_NONE};
        EGLConfig config;
        EGLint count = 0;
        // EGL starts out with OpenGL ES, so desktop OpenGL is bound before the context is created.
        // Choosing can succeed with no match at all, hence the look at the count.
        if (!eglBindAPI(EGL_OPENGL_API) || !eglChooseConfig(display, wanted, &config, 1, &count) ||
            count == 0)
            return false;
        context = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
        return context != EGL_NO_CONTEXT && eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context);
    }

    EGLDisplay display = EGL_NO_DISPLAY;
    EGLContext context = EGL_NO_CONTEXT;
};

}  // namespace

std::unique_ptr<Context> Context::ForWindow(SDL_Window& window) {
    return std::make_unique<WindowContext>(window);
}
std::unique_ptr<Context> Context::WithoutWindow() { return std::make_unique<HiddenContext>(); }

}  // namespace engine
