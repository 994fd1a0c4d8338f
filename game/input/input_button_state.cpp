/*
 * Works out in each step whether one button is held and how far, from an action, from stick
 * directions or from a state set from outside. BindActions must run before the first Step, as it
 * picks the action or direction by the object's name. Step then passes the result to the flags,
 * which derive presses and repeats from it.
 */
#include "game/input/input_button_state.h"

#include "engine/base/text.h"

namespace mirelane {
namespace {

const Registered<InputButtonState> registeredInputButtonState;

/// Which of the cross and the two sticks a mode looks at.
constexpr std::array<std::array<bool, 3>, 6> sticksOfMode = {{
    {},                    // None
    {true, true, false},   // CrossAndLeft
    {true, false, false},  // Cross
    {false, true, false},  // Left
    {false, false, true},  // Right
    {true, true, true},    // All
}};

Vector2 DirectionIn(std::string_view name) {
    const std::string lower = Lower(name);
    const auto has = [&](const char* word) { return lower.find(word) != std::string::npos; };
    // Found anywhere in the name, and the first match wins: "StickUp" gives up. A name with none
    // of the words gets a zero direction, which is never held by a stick.
    if (has("up")) return {0, 1};
    if (has("down")) return {0, -1};
    if (has("left")) return {-1, 0};
    if (has("right")) return {1, 0};
    return {};
}

}  // namespace

void InputButtonState::BindActions(const InputActions& actions) {
    if (stickMode == StickMode::None) {
        action = &actions[gameObject->name];
    } else {
        direction = DirectionIn(gameObject->name);
        followsPointer = Lower(gameObject->name) == "pointer";
    }
}

void InputButtonState::Step(std::span<const Vector2, 3> sticks, Vector2 pointer, const RepeatTiming& timing) {
    if (followsPointer) vector = pointer;
    flags.Step(stickMode == StickMode::None ? StepAction() : StepDirection(sticks), timing);
    // Dropped after use, so SetHeld has to come before each Step it is meant for.
    external.reset();
}

bool InputButtonState::StepAction() {
    value = external ? *external : action->Value();
    return value > 0.5f;
}

bool InputButtonState::StepDirection(std::span<const Vector2, 3> sticks) {
    // A stick that leans too far to the side holds none of the directions that it is near to.
    constexpr float halfway = 0.5f;
    // The axis at right angles to the direction; its sign doesn't matter, as only the absolute
    // value is compared.
    const Vector2 across{direction.y, direction.x};
    float furthest = 0;
    bool straight = true;
    for (std::size_t i = 0; i < sticksOfMode[0].size(); ++i) {
        if (!sticksOfMode[static_cast<std::size_t>(stickMode)][i]) continue;
        // For left, a stick at (-0.9, 0.3) gives 0.9 along and 0.3 across: held. At (-0.8, 0.6) it
        // leans too far and isn't held, though the value still becomes -0.8.
        furthest = std::max(furthest, Dot(sticks[i], direction));
        straight &= std::abs(Dot(sticks[i], across)) <= halfway;
    }
    bool held = straight && furthest > halfway;
    if (external) {
        held |= *external;
        furthest = held ? 1.0f : 0.0f;
    }
    // One of the two is zero and the other 1 or -1, so the sum is the direction's sign.
    value = furthest * (direction.x + direction.y);
    return held;
}

}  // namespace mirelane
