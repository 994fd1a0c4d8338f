/*
 * Feeds made-up SDL events to WindowEvents::Report and checks what the game sees of them a frame
 * later. Report in the fixture fills an event, passes it on with a window size and steps once, so
 * that Input::Now() is up to date when it returns. Covered are keys, mouse and touch positions in
 * windows of various shapes, and the wish to close the window.
 */
#include "engine/app/window_events.h"

#include <SDL2/SDL_events.h>

#include "engine/app/application.h"
#include "engine/input/input.h"
#include "tests/support/engine_test.h"

using namespace engine;

namespace {

constexpr Vector2 fullHd{1920, 1080};

struct WindowEventsTest : EngineTest {
    // Fields that fill leaves alone are zero. Thus finger events share the id 0, and the finger
    // that goes up is the one that went down.
    void Report(SDL_EventType type, auto fill, Vector2 windowSize = fullHd) {
        SDL_Event event{};
        event.type = type;
        fill(event);
        WindowEvents::Report(event, windowSize);
        Step();
    }
};

TEST_F(WindowEventsTest, KeysGoByTheirPlace) {
    // Keys are looked up by scancode, the place on the keyboard, and not by the letter a layout
    // puts there. SDL lists the digits from 1 to 9 with 0 behind them, on the number pad too, so a
    // plain offset from 0 would be wrong; hence both ends are here.
    const std::pair<SDL_Scancode, Key> cases[] = {{SDL_SCANCODE_SPACE, Key::Space},
                                                  {SDL_SCANCODE_EQUALS, Key::Equals},
                                                  {SDL_SCANCODE_Z, Key::Z},
                                                  {SDL_SCANCODE_1, Key::Digit1},
                                                  {SDL_SCANCODE_0, Key::Digit0},
                                                  {SDL_SCANCODE_RGUI, Key::RightMeta},
                                                  {SDL_SCANCODE_ESCAPE, Key::Escape},
                                                  {SDL_SCANCODE_LEFT, Key::LeftArrow},
                                                  {SDL_SCANCODE_DELETE, Key::Delete},
                                                  {SDL_SCANCODE_PAUSE, Key::Pause},
                                                  {SDL_SCANCODE_KP_EQUALS, Key::NumpadEquals},
                                                  {SDL_SCANCODE_KP_0, Key::Numpad0},
                                                  {SDL_SCANCODE_KP_9, Key::Numpad9},
                                                  {SDL_SCANCODE_F12, Key::F12},
                                                  {SDL_SCANCODE_NONUSBACKSLASH, Key::Oem2}};
    for (const auto& [code, key] : cases) {
        Report(SDL_KEYDOWN, [&](SDL_Event& e) { e.key.keysym.scancode = code; });
        EXPECT_TRUE((*Input::Now().keyboard)[key].pressed) << static_cast<int>(key);
    }
    // A key without a counterpart must not leave Key::None held.
    Report(SDL_KEYDOWN, [&](SDL_Event& e) { e.key.keysym.scancode = SDL_SCANCODE_MUTE; });
    EXPECT_FALSE((*Input::Now().keyboard)[Key::None].held);
}

TEST_F(WindowEventsTest, PointersAreOnTheScreenWhateverTheWindow) {
    // Windows count y down from the top, the screen counts it up and is always 1920 by 1080. In
    // 1280 by 800 the scale is 1920 / 1280 = 1.5 and the picture 720 high, with 40 of black above
    // and below. The point at y 40 is thus the top edge, 1080, and the one at 800 lies 40 * 1.5 =
    // 60 below the bottom. Positions in the black are not clamped.
    struct {
        Vector2 window, point, screen;
    } const cases[] = {
        {{1920, 1080}, {0, 1080}, {0, 0}},     {{960, 540}, {480, 0}, {960, 1080}},
        {{1280, 800}, {640, 40}, {960, 1080}},  // black above and below
        {{1280, 800}, {0, 800}, {0, -60}},      // in the black
        {{2400, 1080}, {240, 540}, {0, 540}},   // black at the sides
    };
    for (const auto& [window, point, screen] : cases) {
        Report(
            SDL_MOUSEMOTION,
            [&](SDL_Event& e) {
                e.motion.x = static_cast<int>(point.x);
                e.motion.y = static_cast<int>(point.y);
            },
            window);
        EXPECT_LT(Length(Input::Now().mouse->position - screen), 0.01f) << window.x;
        Report(
            SDL_FINGERDOWN,
            [&](SDL_Event& e) {
                // SDL gives fingers as shares of the window from 0 to 1, the mouse in window
                // units; both have to arrive at the same place.
                e.tfinger.x = point.x / window.x;
                e.tfinger.y = point.y / window.y;
            },
            window);
        EXPECT_LT(Length(Input::Now().touchscreen->touches[0].position - screen), 0.01f);
        // The touch has to be over before the next case, which looks for its own at touches[0]
        // again.
        Report(SDL_FINGERUP, [](SDL_Event&) {});
        Step();
    }
    EXPECT_TRUE(Input::Now().mouse->isInWindow);
    Report(SDL_WINDOWEVENT, [](SDL_Event& e) { e.window.event = SDL_WINDOWEVENT_LEAVE; });
    EXPECT_FALSE(Input::Now().mouse->isInWindow);
}

TEST_F(WindowEventsTest, ClosingTheWindowOnlyAsks) {
    struct Stays : Component {
        bool isAsked = false;
        // Notes the question and answers false, which refuses to quit.
        bool OnApplicationQuit() override { return !(isAsked = true); }
    };
    const auto& game = GameObject::New("game").AddComponent<Stays>();
    Report(SDL_WINDOWEVENT, [](SDL_Event& e) { e.window.event = SDL_WINDOWEVENT_CLOSE; });
    EXPECT_TRUE(game.isAsked);
    // Closing the window is a request: after the refusal the application must still be running.
    EXPECT_FALSE(application.HasQuit());
}

}  // namespace
