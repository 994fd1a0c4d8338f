#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/input/key.h"

// What keyboard, mouse, touchscreen and pads are doing in this frame. Positions are those of the game's
// screen and count from its lower left corner.
namespace engine {

/// Pressed and released are true in one frame each.
struct ButtonState {
    bool held = false, pressed = false, released = false;
};

struct Keyboard {
    std::array<ButtonState, keyCount> keys{};
    /// What the player's layout prints on each key.
    std::array<std::string, keyCount> layout = PlainLayout();
    /// The text typed in this frame.
    std::string typed;

    /// A number that is no key is never pressed.
    const ButtonState& operator[](Key key) const;
    /// The key on which the layout prints that, in whatever case; `None` when there is none.
    Key Find(std::string_view printed) const;
    /// The place of a key whose name players are told. A letter is on the key that prints it; a layout of
    /// another script prints none, and there it stays in its place, as does every other key.
    Key PlaceOf(Key named) const;

    static std::array<std::string, keyCount> PlainLayout();
};

enum class MouseButton { Left, Right, Middle };

struct Mouse {
    Vector2 position;
    /// Where it was last seen, when it has left.
    bool isInWindow = true;
    std::array<ButtonState, 3> buttons{};
    /// 120 for each notch; up and right are positive.
    Vector2 wheel;

    const ButtonState& operator[](MouseButton button) const {
        return buttons[static_cast<std::size_t>(button)];
    }
};

enum class TouchPhase { None, Began, Moved, Resting, Ended };

struct Touch {
    TouchPhase phase = TouchPhase::None;
    int id = 0;
    Vector2 position;
    Vector2 movement;  // since the last frame
    float pressure = 0;
};

struct Touchscreen {
    /// A touch keeps its place here until it has ended; free places have no phase.
    std::array<Touch, 10> touches{};
};

// clang-format off
/// A, B, X and Y lie below, right, left and above.
enum class PadButton {
    A, B, X, Y, Back, Guide, Start, LeftThumb, RightThumb, LeftShoulder, RightShoulder, Up, Down, Left, Right,
    LeftTrigger, RightTrigger
};
// clang-format on
enum class PadStick { LeftStick, RightStick };

struct Pad {
    int id = 0;
    std::array<ButtonState, static_cast<std::size_t>(PadButton::RightTrigger) + 1> buttons{};
    std::array<Vector2, 2> sticks{};  // from -1 to 1, x right, y up

    const ButtonState& operator[](PadButton button) const {
        return buttons[static_cast<std::size_t>(button)];
    }
};

struct Devices {
    std::optional<Keyboard> keyboard{std::in_place};
    std::optional<Mouse> mouse{std::in_place};
    std::optional<Touchscreen> touchscreen;
    std::vector<Pad> pads;
};

}  // namespace engine
