#pragma once

#include <span>

#include "game/script/script_builtin.h"
#include "tools/scene_compiler/scene_compiler.h"

namespace mirelane {

/// All that the game's scenes can call: the table of built-ins, and those that its screens add.
std::span<const ScriptBuiltin> GameBuiltins();

/// For the game's own scenes.
SceneCompiler GameCompiler(std::vector<std::string> languages);

}  // namespace mirelane
