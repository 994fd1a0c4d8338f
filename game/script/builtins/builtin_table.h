#pragma once

#include <span>

#include "game/script/script_builtin.h"

namespace mirelane {

/// Everything that the game's scripts can call, in the order of the ids.
std::span<const ScriptBuiltin> BuiltinTable();

}  // namespace mirelane
