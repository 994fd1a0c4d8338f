#pragma once

#include "engine/input/input.h"
#include "engine/prefab/prefab.h"
#include "game/input/input_manager.h"
#include "tests/support/content_bundle.h"
#include "tests/support/engine_test.h"

namespace mirelane {

/// The game's players, with the keys and buttons that its content gives them.
class GameInputTest : public EngineTest {
protected:
    /// What the player does, then one frame with the game's own update.
    void Frame(std::initializer_list<Input::Event> events = {}, float delta = 1.0f / 60) {
        for (const auto& event : events) Input::Post(event);
        Step(1, delta);
        dispatcher.RunUpdate();
    }
    static bool Pressed(std::string_view action) { return InputManager::IsPressed(0, action); }
    static bool Held(std::string_view action) { return InputManager::IsHeld(0, action); }

    UpdateDispatcher& dispatcher = GameObject::New("system").AddComponent<UpdateDispatcher>();
    Ref<Bundle> bundle = OpenContentBundle("system");
    InputManager& manager = Instantiate(bundle->Load<InputManager>("input"));

private:
    void SetUp() override { Frame(); }
};

}  // namespace mirelane
