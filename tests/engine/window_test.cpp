/*
 * Checks on an offscreen window that one SIGTERM becomes an orderly quit: the signal is raised,
 * the window takes its events, and the game's next step ends it.
 */
#include "engine/app/window.h"

#include <csignal>
#include <cstdlib>

#include "engine/app/application.h"
#include "tests/support/engine_test.h"

using namespace engine;

namespace {

/// A real window, on a display that nobody sees.
struct WindowTest : EngineTest {
    WindowTest() {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        Window::Open([] { return 1; });
    }
    ~WindowTest() override {
        Window::Close();
        application = {};
    }
};

TEST_F(WindowTest, ASignalLetsTheGameEndInOrder) {
    Window::TakeEvents();
    Step();
    EXPECT_FALSE(application.HasQuit());
    std::raise(SIGTERM);
    Window::TakeEvents();
    EXPECT_FALSE(Window::CanAsk());
    Step();
    EXPECT_TRUE(application.HasQuit());
    // std::signal returns the handler it replaces, so this reads what the first signal left
    // installed.
    EXPECT_EQ(std::signal(SIGTERM, SIG_DFL), SIG_DFL) << "the second one is the system's";
}

}  // namespace
