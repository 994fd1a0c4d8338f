/*
 * Keeps one shared picture of the devices and changes it by events from a queue. Post only
 * appends; Step first clears what lasts a single frame, then applies events from the front until
 * one answers that it has to wait. That one stays in front and holds back everything behind it,
 * whatever the device, so events never overtake each other. Readers get the picture itself by
 * reference, and it stays as it is until the next Step or Reset.
 */
#include "engine/input/input.h"

#include <algorithm>
#include <deque>

#include "engine/base/enum_names.h"
#include "engine/base/text.h"

namespace engine {
namespace {

Devices devices;
std::deque<Input::Event> waiting;
int activeTouchesWanted = 0;

// A device made here starts afresh: a keyboard that was unplugged comes back with the plain
// layout, until a LayoutChange tells another.
template <class T>
T& Present(std::optional<T>& device) {
    return device ? *device : device.emplace();
}

Pad& PadOf(int id) {
    const auto found =
        std::find_if(devices.pads.begin(), devices.pads.end(), [&](const Pad& pad) { return pad.id == id; });
    if (found != devices.pads.end()) return *found;
    devices.pads.emplace_back().id = id;
    return devices.pads.back();
}

ButtonState& StateOf(Key key, int) { return Present(devices.keyboard).keys[static_cast<std::size_t>(key)]; }
ButtonState& StateOf(MouseButton button, int) {
    return Present(devices.mouse).buttons[static_cast<std::size_t>(button)];
}
ButtonState& StateOf(PadButton button, int pad) {
    return PadOf(pad).buttons[static_cast<std::size_t>(button)];
}

/// Each answers false when the event has to wait for the next frame.
struct Apply {
    // Press and release of one button in the same frame: the press sets held and pressed, the
    // release finds pressed set and waits. The next Step clears pressed, and the release then
    // leaves only released set. The test for an unchanged button has to come first, or a repeated
    // press would hold up the queue for a frame.
    static bool Change(const Input::Button& button, int pad, bool held) {
        ButtonState& state = std::visit([&](auto b) -> ButtonState& { return StateOf(b, pad); }, button);
        if (state.held == held) return true;  // a held key repeats itself
        if (state.pressed || state.released) return false;
        state = {held, held, !held};
        return true;
    }

    bool operator()(const Input::Press& press) const { return Change(press.button, press.pad, true); }
    bool operator()(const Input::Release& release) const {
        return Change(release.button, release.pad, false);
    }
    bool operator()(const Input::MouseMove& move) const {
        Mouse& mouse = Present(devices.mouse);
        // In a long frame the hand has gone on already: the click was made where it was before.
        const auto isChanging = [](const ButtonState& button) { return button.pressed || button.released; };
        if (std::ranges::any_of(mouse.buttons, isChanging)) return false;
        mouse.position = move.position;
        mouse.isInWindow = true;
        return true;
    }
    bool operator()(const Input::MouseLeave&) const {
        // Unlike the other mouse events this one makes no mouse where there is none.
        if (devices.mouse) devices.mouse->isInWindow = false;
        return true;
    }
    bool operator()(const Input::WheelTurn& turn) const {
        constexpr float perNotch = 120;
        Present(devices.mouse).wheel += turn.notches * perNotch;
        return true;
    }
    bool operator()(const Input::StickMove& move) const {
        PadOf(move.pad).sticks[static_cast<std::size_t>(move.stick)] = move.position;
        return true;
    }
    bool operator()(const Input::TouchChange& change) const {
        auto& touches = Present(devices.touchscreen).touches;
        const auto find = [&](auto test) { return std::find_if(touches.begin(), touches.end(), test); };
        // An ended touch no longer answers to its id, so a new touch with the same id can't
        // continue the old one.
        auto touch = find([&](const Touch& t) {
            return t.phase != TouchPhase::None && t.phase != TouchPhase::Ended && t.id == change.id;
        });
        if (change.phase == TouchPhase::Began) {
            // In a long frame one tap follows the other. Each is to have the place of the one before.
            if (std::ranges::count(touches, TouchPhase::Ended, &Touch::phase) > 0) return false;
            if (touch == touches.end())
                touch = find([](const Touch& t) { return t.phase == TouchPhase::None; });
            // A second Began for a touch that is still down starts it again in its own place. With
            // all ten places taken the touch is dropped, and so are its later changes, which find
            // no place.
            if (touch != touches.end())
                *touch = {TouchPhase::Began, change.id, change.position, {}, change.pressure};
            return true;  // nobody has an eleventh finger
        }
        if (touch == touches.end()) return true;
        // Lets even the shortest tap show Began for one frame; the next Step makes it Resting, and
        // the end then goes through.
        if (change.phase == TouchPhase::Ended && touch->phase == TouchPhase::Began) return false;
        // Adds up over a frame: moves from 10 to 14 and on to 20 give a movement of 10. Began
        // outlasts them, while position and pressure already follow.
        touch->movement += change.position - touch->position;
        touch->position = change.position;
        touch->pressure = change.pressure;
        if (touch->phase != TouchPhase::Began) touch->phase = change.phase;
        return true;
    }
    bool operator()(const Input::Typing& typing) const {
        Present(devices.keyboard).typed += typing.text;
        return true;
    }
    bool operator()(const Input::LayoutChange& change) const {
        Present(devices.keyboard).layout = change.printed;
        return true;
    }
    bool operator()(const Input::Unplug& unplug) const {
        switch (unplug.device) {
            case Input::Device::Keyboard: devices.keyboard.reset(); break;
            case Input::Device::Mouse: devices.mouse.reset(); break;
            case Input::Device::Touchscreen: devices.touchscreen.reset(); break;
            case Input::Device::Pad:
                std::erase_if(devices.pads, [&](const Pad& pad) { return pad.id == unplug.pad; });
        }
        return true;
    }
};

void EndLastFrame() {
    const auto settle = [](auto& buttons) {
        for (ButtonState& button : buttons) button.pressed = button.released = false;
    };
    if (devices.keyboard) {
        settle(devices.keyboard->keys);
        devices.keyboard->typed.clear();
    }
    if (devices.mouse) {
        settle(devices.mouse->buttons);
        devices.mouse->wheel = {};
    }
    for (Pad& pad : devices.pads) settle(pad.buttons);
    if (devices.touchscreen)
        for (Touch& touch : devices.touchscreen->touches) {
            touch.movement = {};
            const bool over = touch.phase == TouchPhase::None || touch.phase == TouchPhase::Ended;
            // Ended has been seen for one frame and now frees its place. Other touches rest,
            // unless an event of the new frame says otherwise.
            touch.phase = over ? TouchPhase::None : TouchPhase::Resting;
        }
}

}  // namespace

const Devices& Input::Now() { return devices; }

std::optional<Input::Button> Input::FindButton(std::string_view name) {
    const auto among = [&]<class B>(std::string_view prefix, B) -> std::optional<Button> {
        if (!name.starts_with(prefix)) return std::nullopt;
        const auto found = FindMember<B>(name.substr(prefix.size()));
        return found ? std::optional<Button>(*found) : std::nullopt;
    };
    if (const auto button = among("Mouse.", MouseButton())) return button;
    if (const auto button = among("Pad.", PadButton())) return button;
    // The key None stands for no button, so its name is refused here and can't be bound.
    return name == "None" ? std::nullopt : among("", Key());
}

void Input::Post(Event event) { waiting.push_back(std::move(event)); }

void Input::Step() {
    // Must come before the events: afterwards it would wipe out the new presses before the game
    // saw them.
    EndLastFrame();
    while (!waiting.empty() && std::visit(Apply(), waiting.front())) waiting.pop_front();
}

void Input::Reset() {
    devices = {};
    waiting.clear();
    activeTouchesWanted = 0;
}

void Input::WantActiveTouches(bool wanted) { activeTouchesWanted += wanted ? 1 : -1; }

std::vector<Touch> Input::ActiveTouches() {
    std::vector<Touch> active;
    if (devices.touchscreen && activeTouchesWanted > 0)
        for (const Touch& touch : devices.touchscreen->touches)
            if (touch.phase != TouchPhase::None) active.push_back(touch);
    return active;
}

const ButtonState& Keyboard::operator[](Key key) const {
    // Static, because the caller gets a reference that has to outlive this call.
    static constexpr ButtonState never;
    const auto index = static_cast<std::size_t>(key);
    return index < keys.size() ? keys[index] : never;
}

Key Keyboard::Find(std::string_view printed) const {
    const std::string wanted = Lower(printed);
    // Starts at 1, since place 0 belongs to no key. Keys that print nothing have an empty text,
    // which must not match an empty wish.
    for (std::size_t i = 1; i < layout.size(); ++i)
        if (!wanted.empty() && Lower(layout[i]) == wanted) return static_cast<Key>(i);
    return Key::None;
}

Key Keyboard::PlaceOf(Key named) const {
    // Relies on the letters lying together in Key, from A to Z. On a French layout the place
    // called Q prints "A", so PlaceOf(Key::A) gives Key::Q. Unlike Find this compares exactly, so
    // the layout has to hold its letters as capitals.
    if (named < Key::A || named > Key::Z) return named;
    const auto printed = std::ranges::find(layout, NameOf(named));
    return printed == layout.end() ? named : static_cast<Key>(printed - layout.begin());
}

std::array<std::string, keyCount> Keyboard::PlainLayout() {
    std::array<std::string, keyCount> names;
    // "Digit5" prints "5"; other keys print their own name, and place 0 stays empty.
    for (const auto& [name, number] : MembersOf<Key>())
        if (number > 0)
            names[static_cast<std::size_t>(number)] = name.starts_with("Digit") ? name.substr(5) : name;
    return names;
}

}  // namespace engine
