/*
 * Registers the two player components through objects made along with the program's globals.
 */
#include "engine/input/player_input.h"

#include "engine/scene/game_object.h"

namespace engine {
namespace {

const Registered<PlayerInput> registeredPlayerInput;
const Registered<PlayerInputManager> registeredPlayerInputManager;

}  // namespace
}  // namespace engine
