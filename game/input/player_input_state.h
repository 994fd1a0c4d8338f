#pragma once

#include "engine/input/player_input.h"
#include "game/foundation/keyed_table.h"
#include "game/input/input_button_state.h"

namespace mirelane {

class SteamInputController;

/// What one player does in this frame. His buttons stand on objects below his own. An action that he has no
/// button for is never pressed.
class PlayerInputState final : public Component {
public:
    /// Asks for any of the player's buttons.
    static constexpr std::string_view anyAction = "*";

    int number = -1;
    RepeatTiming repeat;
    Vector2 deadZone;  // of the sticks, for each axis

    // From -1 to 1, right and up positive, 0 within the dead zone.
    Vector2 stick0;  // arrow keys and the pad's cross
    Vector2 stick1;  // the left stick
    Vector2 stick2;  // the right stick
    Vector2 pointer;
    Vector2 wheel;
    bool active = false;  // he did something in this frame
    /// The last thing he did, he did on a pad, and not with keys, mouse or fingers.
    bool usesPad = false;

    bool IsHeld(std::string_view action) const { return TestButton(action, &ButtonFlags::held); }
    bool IsPressed(std::string_view action) const { return TestButton(action, &ButtonFlags::pressed); }
    bool IsReleased(std::string_view action) const { return TestButton(action, &ButtonFlags::released); }
    bool IsChanged(std::string_view action) const { return TestButton(action, &ButtonFlags::changed); }
    bool IsRepeat(std::string_view action) const { return TestButton(action, &ButtonFlags::repeat); }
    bool TestButton(std::string_view action, bool ButtonFlags::*flag) const;
    float GetValue(std::string_view action) const;

    /// Where "A", "B", "X" and "Y" lie on the player's pad: 0 and 1 below, right, left and above; with 2 the
    /// first two and the last two change places.
    void SetAliasMap(int index);

    void Awake() override;
    /// Called by the input manager, once a frame.
    void Step();

    static void Describe(auto& v) {
        v.Field("repeat", &PlayerInputState::repeat);
        v.Field("deadZone", &PlayerInputState::deadZone);
    }

private:
    std::string_view ResolveAlias(std::string_view action) const;
    void StepWheelButtons();
    // What the controllers of the store's client hold, and where their crosses point.
    void ApplySteamActions();
    Vector2 GetSteamDirection();
    /// Null when the game runs without the client.
    Ref<SteamInputController> SteamController();
    Vector2 ApplyDeadZone(Vector2 stick);
    void NoteDevice();

    KeyedTable<std::string, Ref<InputButtonState>> buttons;
    Ref<InputActions> actions;
    std::array<const InputAction*, 5> vectorActions{};
    Ref<SteamInputController> steamController;
    int aliasMap = 0;
};

}  // namespace mirelane
