#pragma once

#include <optional>
#include <span>

#include "engine/input/actions.h"
#include "game/input/button_flags.h"

namespace mirelane {

/// One button of a player, on an object below his. The object has the name of the button's action.
class InputButtonState final : public Component {
public:
    /// `None` reads the action. The others make the button a direction of the sticks that they list: the one
    /// that its name has in it, be it "up", "down", "left" or "right". One that is called "pointer" is never
    /// held by them; it hands on where the pointer is.
    enum class StickMode { None, CrossAndLeft, Cross, Left, Right, All };
    StickMode stickMode = StickMode::None;

    ButtonFlags flags;
    float value = 0;  // down to -1 for left and down
    Vector2 vector;   // of the pointer's button

    /// The actions must live as long as the button is stepped.
    void BindActions(const InputActions& actions);
    /// For the next step alone: the button is held, or not, whatever its action says.
    void SetHeld(bool held) { external = held; }
    /// `sticks` are the cross, the left and the right stick.
    void Step(std::span<const Vector2, 3> sticks, Vector2 pointer, const RepeatTiming& timing);

    static void Describe(auto& v) { v.Field("stickMode", &InputButtonState::stickMode); }

private:
    bool StepAction();
    bool StepDirection(std::span<const Vector2, 3> sticks);

    const InputAction* action = nullptr;
    Vector2 direction;
    bool followsPointer = false;
    std::optional<bool> external;
};

}  // namespace mirelane
