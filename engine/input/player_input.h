#pragma once

#include "engine/input/actions.h"
#include "engine/prefab/event.h"
#include "engine/scene/component.h"

namespace engine {

/// What one player can do.
class PlayerInput : public Component {
public:
    Ref<InputActions> actions;

    static void Describe(auto& v) { v.Field("actions", &PlayerInput::actions); }
};

/// Tells who joins and who leaves. Players of this game come out of prefabs, so it has nothing to tell unless
/// somebody does it for a device.
class PlayerInputManager : public Component {
public:
    Event<Ref<PlayerInput>> joined, left;

    static void Describe(auto& v) {
        v.Field("joined", &PlayerInputManager::joined);
        v.Field("left", &PlayerInputManager::left);
    }
};

}  // namespace engine
