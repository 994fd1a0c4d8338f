#include "game/input/input_manager.h"

#include "engine/base/json.h"
#include "engine/input/input.h"
#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

class InputManagerTest : public EngineTest {
protected:
    InputManagerTest() {
        for (int i = 0; i < 2; ++i) AddPlayer(&managerObject.GetTransform());
        managerObject.AddComponent<PlayerInputManager>();
        manager.repeat = {.delay = 0.25f, .interval = 0.1f};
        managerObject.EnterScene();
        Frame();
    }

    PlayerInput& AddPlayer(Transform* parent) {
        GameObject& player = GameObject::NewAsleep("player");
        const auto add = [&](const char* name, InputButtonState::StickMode mode) {
            auto& button = GameObject::New(name, &player.GetTransform()).AddComponent<InputButtonState>();
            button.actionName = name;
            button.stickMode = mode;
        };
        using enum InputButtonState::StickMode;
        add("South", None);
        add("East", None);
        add("SwappedA", None);
        add("WheelUp", None);
        add("WheelDown", None);
        add("Left", CrossAndLeft);
        add("LookUp", Right);
        auto& input = player.AddComponent<PlayerInput>();
        input.actions = actions;
        player.AddComponent<PlayerInputState>();
        if (parent)
            player.GetTransform().SetParent(parent);
        else
            player.EnterScene();
        return input;
    }

    /// The devices, then the game's update.
    void Frame(std::initializer_list<Input::Event> events = {}, float delta = 1.0f / 60) {
        for (const auto& event : events) Input::Post(event);
        Step(1, delta);
        dispatcher.RunUpdate();
    }
    static bool Pressed(std::string_view action) { return InputManager::IsPressed(0, action); }
    static bool Held(std::string_view action) { return InputManager::IsHeld(0, action); }

    Owned<InputActions> actions = MakeOwned<InputActions>(Json::Parse(R"({
        "Cross": [{"up": "UpArrow", "down": "DownArrow", "left": "LeftArrow", "right": "RightArrow"}],
        "LeftStick": ["Pad.LeftStick"], "RightStick": ["Pad.RightStick"],
        "Pointer": ["Mouse.Position"], "Wheel": ["Mouse.Wheel"],
        "South": ["Enter", "Pad.A"], "East": ["Escape"], "SwappedA": ["Enter", "Pad.B"],
        "WheelUp": [], "WheelDown": []
    })",
                                                                      "actions.json"));
    UpdateDispatcher& dispatcher = GameObject::New("system").AddComponent<UpdateDispatcher>();
    GameObject& managerObject = GameObject::NewAsleep("input");
    InputManager& manager = managerObject.AddComponent<InputManager>();
};

TEST_F(InputManagerTest, AButtonIsPressedOnceAndThenRepeats) {
    Frame({Input::Press{Key::Enter}});
    EXPECT_TRUE(Pressed("South") && Pressed("A") && Pressed("Confirm") && !Pressed("Cancel"));
    EXPECT_TRUE(InputManager::IsPressedButton(0, InputButton::South));
    EXPECT_TRUE(InputManager::IsPressed(1, "South"));
    EXPECT_FALSE(InputManager::IsPressed(2, "South"));
    EXPECT_TRUE(Pressed(PlayerInputState::anyAction));
    std::string repeats;
    for (int i = 0; i < 6; ++i) {
        Frame({}, 0.1f);
        repeats += InputManager::IsRepeat(0, "South") ? '+' : '-';
    }
    EXPECT_EQ(repeats, "---+-+");
    EXPECT_FALSE(Pressed("South"));
    EXPECT_TRUE(Held("South"));
    Frame({Input::Release{Key::Enter}});
    EXPECT_TRUE(InputManager::IsReleased(0, "South") && InputManager::IsChanged(0, "South"));
    EXPECT_FALSE(Held(PlayerInputState::anyAction) || Held("Nonsense") || Held(""));
}

}  // namespace
}  // namespace mirelane
