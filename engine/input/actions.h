#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/input/input.h"
#include "engine/scene/object.h"

namespace engine {

class Json;

/// Something the player can do, whatever it is done with. Of several things in use the strongest counts.
class InputAction {
public:
    explicit InputAction(const Json& bindings);

    /// 1 for a button that is held; a stick or the wheel tells how far it is from its rest.
    float Value() const;
    /// Of sticks, the wheel, the mouse's position and groups of four buttons; x right, y up.
    Vector2 Vector() const;

private:
    struct Wheel {};
    struct Pointer {};
    struct Directions {
        Input::Button up, down, left, right;
    };
    using Binding = std::variant<Input::Button, PadStick, Wheel, Pointer, Directions>;

    static Binding Read(const Json& binding);

    std::vector<Binding> bindings;
};

/// The named actions of a content file, which ends in `.actions`:
///
///     {
///         "Submit": ["Enter", "Pad.A", "Mouse.Left"],
///         "Move": ["Pad.LeftStick", {"up": "W", "down": "S", "left": "A", "right": "D"}],
///         "Zoom": ["Mouse.Wheel"],
///         "Point": ["Mouse.Position"]
///     }
///
/// A letter stands for the key that prints it, and any other key for its place.
class InputActions final : public Asset {
public:
    explicit InputActions(const Json& file);

    /// A missing name is an error.
    const InputAction& operator[](std::string_view action) const;

private:
    std::map<std::string, InputAction, std::less<>> actions;
};

}  // namespace engine
