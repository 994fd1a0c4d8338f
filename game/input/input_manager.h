#pragma once

#include "game/input/input_button.h"
#include "game/input/player_input_state.h"

namespace mirelane {

/// Through this the whole game asks what the players do. Player 0 is whoever plays now. Without an input
/// manager, or without that player, nothing is pressed and all sticks rest.
///
///     if (InputManager::IsPressed(0, "Cancel")) Close();
///
/// The players stand on objects below the manager's.
class InputManager final : public SingletonBehaviour<InputManager>, public IUpdateHandler {
public:
    // By action; `PlayerInputState::anyAction` asks for any of them.
    static bool IsHeld(int player, std::string_view action) {
        return Test(player, action, &ButtonFlags::held);
    }
    static bool IsPressed(int player, std::string_view action) {
        return Test(player, action, &ButtonFlags::pressed);
    }
    static bool IsReleased(int player, std::string_view action) {
        return Test(player, action, &ButtonFlags::released);
    }
    static bool IsChanged(int player, std::string_view action) {
        return Test(player, action, &ButtonFlags::changed);
    }
    /// Pressed in this frame, or held for so long that it counts as pressed again.
    static bool IsRepeat(int player, std::string_view action) {
        return Test(player, action, &ButtonFlags::repeat);
    }

    // The same by button. A number that is no button is an error.
    static bool IsHeldButton(int player, InputButton button) {
        return Test(player, button, &ButtonFlags::held);
    }
    static bool IsPressedButton(int player, InputButton button) {
        return Test(player, button, &ButtonFlags::pressed);
    }
    static bool IsReleasedButton(int player, InputButton button) {
        return Test(player, button, &ButtonFlags::released);
    }
    static bool IsChangedButton(int player, InputButton button) {
        return Test(player, button, &ButtonFlags::changed);
    }
    static bool IsRepeatButton(int player, InputButton button) {
        return Test(player, button, &ButtonFlags::repeat);
    }

    // Of whoever plays now: any of several buttons.
    static bool IsAnyHeld(std::span<const InputButton> buttons) {
        return TestAny(buttons, &ButtonFlags::held);
    }
    static bool IsAnyPressed(std::span<const InputButton> buttons) {
        return TestAny(buttons, &ButtonFlags::pressed);
    }

    static Vector2 GetStick0(int player) { return Read(player, &PlayerInputState::stick0); }
    static Vector2 GetStick1(int player) { return Read(player, &PlayerInputState::stick1); }
    static Vector2 GetStick2(int player) { return Read(player, &PlayerInputState::stick2); }
    static Vector2 GetStick3(int player) { return Read(player, &PlayerInputState::pointer); }
    /// Whoever plays now holds a pad.
    static bool IsPadInUse();
    /// How far the mouse wheel turned in this frame, 120 for each notch.
    static Vector2 GetScroll();
    /// How held buttons repeat, for widgets that count for themselves; 0 without a manager.
    static float GetRepeatDelay();
    static float GetRepeatInterval();
    // Players that join later take these; those who play keep theirs.
    static void SetRepeatDelay(float seconds);
    static void SetRepeatInterval(float seconds);
    /// The dead zone of all players' sticks, for each axis.
    static Vector2 GetDeadZone();
    static void SetDeadZone(Vector2 zone);

    /// Null when there is none.
    static Ref<PlayerInputState> GetPlayer(int player);

    /// The action of each button, and the button of each action; several actions may ask for one.
    static const KeyedTable<InputButton, std::string>& GetButtonNames();
    static const KeyedTable<std::string, InputButton>& GetButtonIds();

    void OnPlayerJoined(Ref<PlayerInput> joined);
    void OnPlayerLeft(Ref<PlayerInput> left);

    void Awake() override;
    void Start() override { UpdateDispatcher::AddUpdateHandler(0, this); }
    void OnUpdate(int group) override;
    void OnDestroy() override;
    static void Describe(Description& d);

private:
    static bool Test(int player, std::string_view action, bool ButtonFlags::*flag);
    static bool Test(int player, InputButton button, bool ButtonFlags::*flag);
    static bool TestAny(std::span<const InputButton> buttons, bool ButtonFlags::*flag);
    static Vector2 Read(int player, Vector2 PlayerInputState::*stick);
    void Take(PlayerInputState& player, int number);

    RepeatTiming repeat{.delay = 0.25f, .interval = 0.1f};
    Vector2 deadZone{0.2f, 0.2f};
    Vector2 scroll;
    KeyedTable<int, Ref<PlayerInputState>> players;
};

}  // namespace mirelane
