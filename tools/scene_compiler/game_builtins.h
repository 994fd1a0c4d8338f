#pragma once

#include <span>

#include "game/script/script_builtin.h"

namespace mirelane {

/// All that the game's scenes can call: the table of built-ins, and those that its screens add.
std::span<const ScriptBuiltin> GameBuiltins();

}  // namespace mirelane
