#include "engine/input/player_input.h"

#include "engine/scene/game_object.h"

namespace engine {
namespace {

const Registered<PlayerInput> playerInput;
const Registered<PlayerInputManager> playerInputManager;

}  // namespace
}  // namespace engine
