/*
 * Turns what SDL reports into posts to `Input`, in the game's own terms. `Report` sorts an event
 * by its type and hands it to a helper, which maps SDL's numbers to keys and buttons, or window
 * positions to places on the game's screen. One table of scancodes serves both directions:
 * `ReportKey` searches it for a key, and `TellLayout` walks it to name what the layout prints.
 * Nothing is remembered here between events; the state of the mouse and the pads is asked of SDL.
 * A pad has to be opened when it is added, or SDL sends none of its buttons and axes.
 */
#include "engine/app/window_events.h"

#include <algorithm>
#include <utility>

#include <SDL.h>

#include "engine/app/application.h"
#include "engine/app/screen.h"
#include "engine/input/input.h"
#include "engine/pictures/display.h"

namespace engine {
namespace {

using Scancodes = std::array<SDL_Scancode, keyCount>;

/// The same places on the keyboard, by their numbers in SDL.
constexpr Scancodes scancodes = [] {
    // Places that no row below fills stay 0, which is `SDL_SCANCODE_UNKNOWN`.
    Scancodes codes{};
    // Fills neighbouring places from `first` on, so a row has to list its codes in the order in
    // which `Key` declares its values. A value put into the middle of `Key` shifts all that follow
    // in that row, and the compiler won't notice.
    const auto set = [&](Key first, std::initializer_list<SDL_Scancode> row) {
        std::copy(row.begin(), row.end(), codes.begin() + static_cast<int>(first));
    };
    // For runs in which `Key` and SDL both go up by one: with `Key::A` and `SDL_SCANCODE_A`, step
    // 2 ties the place two after A to the code of C.
    const auto count = [&](Key first, SDL_Scancode code, int howMany) {
        for (int i = 0; i < howMany; ++i)
            codes[static_cast<std::size_t>(first) + i] = static_cast<SDL_Scancode>(code + i);
    };
    set(Key::Space, {SDL_SCANCODE_SPACE, SDL_SCANCODE_RETURN, SDL_SCANCODE_TAB, SDL_SCANCODE_GRAVE,
                     SDL_SCANCODE_APOSTROPHE, SDL_SCANCODE_SEMICOLON, SDL_SCANCODE_COMMA, SDL_SCANCODE_PERIOD,
                     SDL_SCANCODE_SLASH, SDL_SCANCODE_BACKSLASH, SDL_SCANCODE_LEFTBRACKET,
                     SDL_SCANCODE_RIGHTBRACKET, SDL_SCANCODE_MINUS, SDL_SCANCODE_EQUALS});
    count(Key::A, SDL_SCANCODE_A, 26);
    // SDL puts 0 after 9, so the tenth place from `Key::Digit1` is the digit 0.
    count(Key::Digit1, SDL_SCANCODE_1, 10);
    set(Key::LeftShift,
        {SDL_SCANCODE_LSHIFT,      SDL_SCANCODE_RSHIFT,   SDL_SCANCODE_LALT,         SDL_SCANCODE_RALT,
         SDL_SCANCODE_LCTRL,       SDL_SCANCODE_RCTRL,    SDL_SCANCODE_LGUI,         SDL_SCANCODE_RGUI,
         SDL_SCANCODE_APPLICATION, SDL_SCANCODE_ESCAPE,   SDL_SCANCODE_LEFT,         SDL_SCANCODE_RIGHT,
         SDL_SCANCODE_UP,          SDL_SCANCODE_DOWN,     SDL_SCANCODE_BACKSPACE,    SDL_SCANCODE_PAGEDOWN,
         SDL_SCANCODE_PAGEUP,      SDL_SCANCODE_HOME,     SDL_SCANCODE_END,          SDL_SCANCODE_INSERT,
         SDL_SCANCODE_DELETE,      SDL_SCANCODE_CAPSLOCK, SDL_SCANCODE_NUMLOCKCLEAR, SDL_SCANCODE_PRINTSCREEN,
         SDL_SCANCODE_SCROLLLOCK,  SDL_SCANCODE_PAUSE,    SDL_SCANCODE_KP_ENTER,     SDL_SCANCODE_KP_DIVIDE,
         SDL_SCANCODE_KP_MULTIPLY, SDL_SCANCODE_KP_PLUS,  SDL_SCANCODE_KP_MINUS,     SDL_SCANCODE_KP_PERIOD,
         SDL_SCANCODE_KP_EQUALS,   SDL_SCANCODE_KP_0});
    // On the keypad, too, SDL has 0 after 9. Here it comes before 1 instead, which is why it ends
    // the row above and this run has only nine.
    count(Key::Numpad1, SDL_SCANCODE_KP_1, 9);
    // SDL's codes for F13 and up don't follow on those of F12, so this run can't simply be made
    // longer.
    count(Key::F1, SDL_SCANCODE_F1, 12);
    set(Key::Oem1, {SDL_SCANCODE_INTERNATIONAL1, SDL_SCANCODE_NONUSBACKSLASH});
    return codes;
}();

// The triggers are missing here because SDL reports them as axes; `ReportAxis` makes buttons of
// them. A button without a row is passed over in silence.
constexpr std::pair<int, PadButton> padButtons[] = {
    {SDL_CONTROLLER_BUTTON_A, PadButton::A},
    {SDL_CONTROLLER_BUTTON_B, PadButton::B},
    {SDL_CONTROLLER_BUTTON_X, PadButton::X},
    {SDL_CONTROLLER_BUTTON_Y, PadButton::Y},
    {SDL_CONTROLLER_BUTTON_BACK, PadButton::Back},
    {SDL_CONTROLLER_BUTTON_GUIDE, PadButton::Guide},
    {SDL_CONTROLLER_BUTTON_START, PadButton::Start},
    {SDL_CONTROLLER_BUTTON_LEFTSTICK, PadButton::LeftThumb},
    {SDL_CONTROLLER_BUTTON_RIGHTSTICK, PadButton::RightThumb},
    {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, PadButton::LeftShoulder},
    {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, PadButton::RightShoulder},
    {SDL_CONTROLLER_BUTTON_DPAD_UP, PadButton::Up},
    {SDL_CONTROLLER_BUTTON_DPAD_DOWN, PadButton::Down},
    {SDL_CONTROLLER_BUTTON_DPAD_LEFT, PadButton::Left},
    {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, PadButton::Right}};

// Keys and mouse buttons leave `pad` at 0; for pads it is SDL's instance id, the same one that
// `Unplug` names later.
void PostChange(Input::Button button, bool down, int pad = 0) {
    if (down)
        Input::Post(Input::Press{button, pad});
    else
        Input::Post(Input::Release{button, pad});
}

bool IsEnter(SDL_Scancode key) { return key == SDL_SCANCODE_RETURN || key == SDL_SCANCODE_KP_ENTER; }

// The index at which the code is found is the `Key` itself. Index 0 is left out, so key 0 is never
// reported, and a code that isn't in the table posts nothing.
void ReportKey(SDL_Scancode code, bool down) {
    const auto found = std::find(scancodes.begin() + 1, scancodes.end(), code);
    if (found != scancodes.end()) PostChange(static_cast<Key>(found - scancodes.begin()), down);
}

// Further buttons, such as those on the side of a mouse, post nothing.
void ReportMouseButton(int number, bool down) {
    if (number == SDL_BUTTON_LEFT) PostChange(MouseButton::Left, down);
    if (number == SDL_BUTTON_RIGHT) PostChange(MouseButton::Right, down);
    if (number == SDL_BUTTON_MIDDLE) PostChange(MouseButton::Middle, down);
}

/// `point` counts from the window's upper left corner.
Vector2 OnScreen(Vector2 point, Vector2 windowSize) {
    // The picture may fill only part of the window, so a point becomes a share of the picture
    // first and is then scaled to the screen. Y is turned round, as it counts from the bottom in
    // the result and in `picture`. Take a window of 1000 by 600, a picture 800 by 600 at (100, 0)
    // and a screen of 400 by 300: the point (300, 150) gives the shares 0.25 and 0.75, hence (100,
    // 225). Points beside the picture aren't clamped and come out below 0 or above the screen's
    // size.
    const Rect picture = Display::PlaceIn(windowSize);
    return Screen::Size() * Vector2{(point.x - picture.x) / picture.width,
                                    (windowSize.y - point.y - picture.y) / picture.height};
}

/// Where it is: SDL doesn't tell that of one that comes back to where it left, as from under another window.
void ReportMouse(Vector2 windowSize) {
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    Input::Post(
        Input::MouseMove{OnScreen(Vector2{static_cast<float>(x), static_cast<float>(y)}, windowSize)});
}

// SDL gives a finger's place as a share of the window, from 0 to 1. It is brought to the window's
// units first, since `OnScreen` expects those: 0.5 in a window 1000 wide is 500.
void ReportTouch(const SDL_TouchFingerEvent& touch, TouchPhase phase, Vector2 windowSize) {
    Input::Post(Input::TouchChange{static_cast<int>(touch.fingerId), phase,
                                   OnScreen(Vector2{touch.x, touch.y} * windowSize, windowSize),
                                   touch.pressure});
}

// An event tells of one axis, but a stick is posted with both. So the values are read from the pad
// as it is now, and the event only says which stick or trigger has moved.
void ReportAxis(const SDL_ControllerAxisEvent& event) {
    SDL_GameController* pad = SDL_GameControllerFromInstanceID(event.which);
    const auto read = [pad](int axis) {
        // SDL's axes go from -32768 to 32767. Dividing by 32767 makes the upper end exactly 1 but
        // the lower one slightly less than -1, hence the `max`.
        constexpr float full = 32767;
        return std::max(SDL_GameControllerGetAxis(pad, static_cast<SDL_GameControllerAxis>(axis)) / full,
                        -1.0f);
    };
    const auto stick = [&](PadStick which, int x, int y) {
        // SDL counts down as positive, the game counts up: a stick pushed all the way up reads -1
        // and is posted as 1.
        Input::Post(Input::StickMove{which, {read(x), -read(y)}, event.which});
    };
    switch (event.axis) {
        case SDL_CONTROLLER_AXIS_LEFTX:
        case SDL_CONTROLLER_AXIS_LEFTY:
            return stick(PadStick::LeftStick, SDL_CONTROLLER_AXIS_LEFTX, SDL_CONTROLLER_AXIS_LEFTY);
        case SDL_CONTROLLER_AXIS_RIGHTX:
        case SDL_CONTROLLER_AXIS_RIGHTY:
            return stick(PadStick::RightStick, SDL_CONTROLLER_AXIS_RIGHTX, SDL_CONTROLLER_AXIS_RIGHTY);
        case SDL_CONTROLLER_AXIS_TRIGGERLEFT:
            // A trigger counts as down past half its way: 16384 is a press, 16383 a release. This
            // is posted with each movement of the trigger, even if it stays on the same side of
            // the half.
            return PostChange(PadButton::LeftTrigger, read(event.axis) > 0.5f, event.which);
        case SDL_CONTROLLER_AXIS_TRIGGERRIGHT:
            return PostChange(PadButton::RightTrigger, read(event.axis) > 0.5f, event.which);
    }
}

}  // namespace

// `windowSize` has to be in the units in which SDL tells the mouse's position, or `OnScreen` gets
// its shares wrong. Types without a case are ignored.
void WindowEvents::Report(const SDL_Event& event, Vector2 windowSize) {
    switch (event.type) {
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_CLOSE) application.Quit();
            if (event.window.event == SDL_WINDOWEVENT_LEAVE) Input::Post(Input::MouseLeave{});
            if (event.window.event == SDL_WINDOWEVENT_ENTER) ReportMouse(windowSize);
            // Reached by window events of every sort, after the three above have had their own
            // effect.
            return Display::Expose();

        case SDL_KEYDOWN:
            // With Alt, Enter is meant for the window; it doesn't count when Alt is let go first, either.
            if (IsEnter(event.key.keysym.scancode) && (event.key.keysym.mod & KMOD_ALT || event.key.repeat))
                return;
            // Repeats of keys other than Enter go on as further presses.
            return ReportKey(event.key.keysym.scancode, true);
        // Not filtered as presses are: the release of an Enter that was held back above is still
        // posted.
        case SDL_KEYUP: return ReportKey(event.key.keysym.scancode, false);
        // SDL has already applied layout and modifiers to this text, so typing doesn't have to be
        // worked out from the keys.
        case SDL_TEXTINPUT: return Input::Post(Input::Typing{event.text.text});
        // The names of all keys are posted anew, since a change of layout can touch any of them.
        case SDL_KEYMAPCHANGED: return TellLayout();

        case SDL_MOUSEMOTION:
            return Input::Post(Input::MouseMove{OnScreen(
                {static_cast<float>(event.motion.x), static_cast<float>(event.motion.y)}, windowSize)});
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            return ReportMouseButton(event.button.button, event.type == SDL_MOUSEBUTTONDOWN);
        case SDL_MOUSEWHEEL:
            // The precise values keep the fractions of a step that smooth wheels and touchpads
            // give.
            return Input::Post(Input::WheelTurn{{event.wheel.preciseX, event.wheel.preciseY}});

        case SDL_FINGERDOWN: return ReportTouch(event.tfinger, TouchPhase::Began, windowSize);
        case SDL_FINGERMOTION: return ReportTouch(event.tfinger, TouchPhase::Moved, windowSize);
        case SDL_FINGERUP: return ReportTouch(event.tfinger, TouchPhase::Ended, windowSize);

        // Here `which` is an index among the devices, while in all other pad events it is the
        // instance id. SDL also sends this event for pads that were plugged in before the start.
        case SDL_CONTROLLERDEVICEADDED: SDL_GameControllerOpen(event.cdevice.which); return;
        case SDL_CONTROLLERDEVICEREMOVED:
            // The id stays good for the post, as it is only a number and doesn't need the open
            // pad.
            SDL_GameControllerClose(SDL_GameControllerFromInstanceID(event.cdevice.which));
            return Input::Post(Input::Unplug{Input::Device::Pad, event.cdevice.which});
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            for (const auto& [number, button] : padButtons)
                if (number == event.cbutton.button)
                    PostChange(button, event.type == SDL_CONTROLLERBUTTONDOWN, event.cbutton.which);
            return;
        case SDL_CONTROLLERAXISMOTION: return ReportAxis(event.caxis);
    }
}

void WindowEvents::TellLayout() {
    Input::LayoutChange layout;
    // Starts at 1 like the search in `ReportKey`, and `i` is again the `Key`. A key for which SDL
    // has no name gets an empty text.
    for (std::size_t i = 1; i < scancodes.size(); ++i)
        layout.printed[i] = SDL_GetKeyName(SDL_GetKeyFromScancode(scancodes[i]));
    Input::Post(std::move(layout));
}

}  // namespace engine
