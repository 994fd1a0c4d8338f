/*
 * Gathers one player's input into sticks, pointer, wheel and named buttons, once for each call of
 * Step. Awake must come first, since it finds the buttons and binds them to the player's actions.
 * Step then reads the vectors, lets the wheel and the Steam controllers hold buttons, steps the
 * buttons and shapes the sticks. Several of these steps raise active, which Step clears at its
 * start.
 */
#include "game/input/player_input_state.h"

#include "engine/base/enum_names.h"
#include "game/foundation/singleton.h"
#include "game/input/input_button.h"
#include "game/input/steam_input_controller.h"
#include "game/platform/steam/steam_launch_bootstrap.h"

namespace mirelane {
namespace {

const Registered<PlayerInputState> registeredPlayerInputState;

// Step uses these by position: 0 to 2 are the sticks, 3 the pointer and 4 the wheel, so a change
// of order must be made there too.
constexpr std::array<std::string_view, 5> vectorActionNames = {"Cross", "LeftStick", "RightStick", "Pointer",
                                                               "Wheel"};

using AliasMap = std::array<std::string_view, 4>;
constexpr AliasMap letters = {"A", "B", "X", "Y"};
constexpr std::array<AliasMap, 3> aliasMaps = {{
    {"South", "East", "West", "North"},
    {"South", "East", "West", "North"},
    {"SwappedA", "SwappedB", "SwappedX", "SwappedY"},
}};

}  // namespace

void PlayerInputState::Awake() {
    for (const auto& button : FindAllBelow<InputButtonState>(true))
        buttons.Set(button->gameObject->name, button);
    actions = Require(RequireComponent<PlayerInput>(*this)->actions, *this, "its actions");
    for (std::size_t i = 0; i < vectorActions.size(); ++i)
        vectorActions[i] = &(*actions)[vectorActionNames[i]];
    for (auto& [name, button] : buttons) button->BindActions(*actions);
}

void PlayerInputState::SetAliasMap(int index) {
    At(aliasMaps, index);
    aliasMap = index;
}

std::string_view PlayerInputState::ResolveAlias(std::string_view action) const {
    // Aliases chain: "Cancel" becomes "B", and then "East" with map 0 or "SwappedB" with map 2. A
    // name that is no letter comes back as it is.
    if (action == "Confirm") action = "A";
    if (action == "Cancel") action = "B";
    const auto letter = std::find(letters.begin(), letters.end(), action);
    return letter == letters.end() ? action : At(aliasMaps, aliasMap)[letter - letters.begin()];
}

bool PlayerInputState::TestButton(std::string_view action, bool ButtonFlags::*flag) const {
    if (action == anyAction) {
        for (const auto& [name, button] : buttons)
            if (button->flags.*flag) return true;
        return false;
    }
    const auto* button = buttons.Find(ResolveAlias(action));
    return button && (*button)->flags.*flag;
}

float PlayerInputState::GetValue(std::string_view action) const {
    const auto* button = buttons.Find(ResolveAlias(action));
    return button ? (*button)->value : 0;
}

void PlayerInputState::Step() {
    if (!actions) return;
    active = false;
    std::array<Vector2, 5> vectors;
    for (std::size_t i = 0; i < vectors.size(); ++i) vectors[i] = vectorActions[i]->Vector();

    wheel = vectors[4];
    StepWheelButtons();
    // Must precede the update of pointer below, since it compares the mouse with where the pointer
    // was. ApplySteamActions follows, so that a Steam press has the last word on usesPad.
    NoteDevice();
    ApplySteamActions();
    for (auto& [name, button] : buttons) button->Step(std::span(vectors).first<3>(), vectors[3], repeat);

    stick0 = ApplyDeadZone(vectors[0]) + GetSteamDirection();
    stick1 = ApplyDeadZone(vectors[1]);
    stick2 = ApplyDeadZone(vectors[2]);
    const Vector2 previousPointer = std::exchange(pointer, vectors[3]);
    active = active || !Same(pointer, previousPointer) || TestButton(anyAction, &ButtonFlags::held) ||
             TestButton(anyAction, &ButtonFlags::changed);
}

void PlayerInputState::StepWheelButtons() {
    constexpr float leastTurn = 10;
    const auto step = [this](InputButton which, float turn) {
        // Both directions are told in each frame, so a still wheel holds neither. A turn of -120
        // gives WheelDown 120, which exceeds 10, and WheelUp -120, which doesn't.
        if (auto* button = buttons.Find(NameOf(which))) (*button)->SetHeld(turn > leastTurn);
        active |= turn > leastTurn;
    };
    step(InputButton::WheelUp, wheel.y);
    step(InputButton::WheelDown, -wheel.y);
}

void PlayerInputState::NoteDevice() {
    const Devices& devices = Input::Now();
    const auto isHeld = [](const auto& buttons) { return std::ranges::any_of(buttons, &ButtonState::held); };
    const auto isInUse = [&](const Pad& pad) {
        // The whole lean counts here, not each axis: with zones of 0.2, a stick at (0.15, 0.15)
        // leans about 0.21 and marks the pad as used, though ApplyDeadZone makes it 0.
        const auto leans = [this](Vector2 stick) { return Length(stick) > std::max(deadZone.x, deadZone.y); };
        return isHeld(pad.buttons) || std::ranges::any_of(pad.sticks, leans);
    };
    // Pads win over the other devices, and when nothing is in use usesPad keeps its value.
    if (std::ranges::any_of(devices.pads, isInUse))
        usesPad = true;
    else if ((devices.keyboard && isHeld(devices.keyboard->keys)) ||
             (devices.mouse && (isHeld(devices.mouse->buttons) || !Same(devices.mouse->position, pointer))) ||
             (devices.touchscreen && devices.touchscreen->touches[0].phase != TouchPhase::None))
        usesPad = false;
}

Ref<SteamInputController> PlayerInputState::SteamController() {
    if (!SteamLaunchBootstrap::IsSteamEnabled()) return {};
    // Looked for again on each call until one is found, then kept.
    if (!steamController) steamController = Scene::Find<SteamInputController>();
    return steamController;
}

void PlayerInputState::ApplySteamActions() {
    using Action = SteamInputController::Action;
    const auto controller = SteamController();
    for (int i = 0; controller && i < static_cast<int>(Action::Count); ++i) {
        // An idle action is skipped rather than let go: Title and Leave share the button "Title",
        // and the idle one must not undo the other.
        if (!controller->IsActionPressed(static_cast<Action>(i))) continue;
        for (const auto name : SteamInputController::GetActionNames(static_cast<Action>(i)))
            if (auto* button = buttons.Find(name)) {
                (*button)->SetHeld(true);
                active = usesPad = true;
            }
    }
}

Vector2 PlayerInputState::GetSteamDirection() {
    using Action = SteamInputController::Action;
    const auto controller = SteamController();
    if (!controller) return {};
    const auto axis = [&](Action positive, Action negative) {
        return static_cast<float>(controller->IsActionPressed(positive) -
                                  controller->IsActionPressed(negative));
    };
    // Up is positive, as on the stick that this is added to.
    return {axis(Action::Right, Action::Left), axis(Action::Up, Action::Down)};
}

Vector2 PlayerInputState::ApplyDeadZone(Vector2 stick) {
    // Stretches what lies beyond the dead zone to the full range, without a jump at its edge: with
    // 0.2, a lean of 0.2 gives 0, 0.6 gives 0.4 / 0.8 = 0.5, and 1 gives 1.
    const auto shape = [this](float lean, float dead) {
        if (std::abs(lean) < dead) return 0.0f;
        active = true;
        return lean <= -dead ? Clamp(lean + dead, -1.0f, 0.0f) / (1 - dead)
                             : Clamp01(lean - dead) / (1 - dead);
    };
    return {shape(stick.x, deadZone.x), shape(stick.y, deadZone.y)};
}

}  // namespace mirelane
