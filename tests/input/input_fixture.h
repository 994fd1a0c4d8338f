#pragma once

#include "engine/input/input.h"
#include "game/foundation/update_dispatcher.h"
#include "tests/support/engine_test.h"

namespace mirelane {

class GameInputTest : public EngineTest {
protected:
    /// What the player does, then one frame with the game's own update.
    void Frame(std::initializer_list<Input::Event> events = {}, float delta = 1.0f / 60) {
        for (const auto& event : events) Input::Post(event);
        Step(1, delta);
        dispatcher.RunUpdate();
    }

    UpdateDispatcher& dispatcher = GameObject::New("system").AddComponent<UpdateDispatcher>();
};

}  // namespace mirelane
