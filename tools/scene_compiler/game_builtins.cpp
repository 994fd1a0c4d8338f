/*
 * Joins two tables of built-ins into one list and sets up a SceneCompiler with it and the scene
 * numbers.
 */
#include "tools/scene_compiler/game_builtins.h"

#include <vector>

#include "game/screens/days/extra_builtins.h"
#include "game/screens/days/schedule_name_table.h"
#include "game/script/builtins/builtin_table.h"

namespace mirelane {

std::span<const ScriptBuiltin> GameBuiltins() {
    // Built at the first call and kept until the program ends, since the compiler holds only a
    // span of it.
    static const auto all = [] {
        std::vector<ScriptBuiltin> builtins;
        for (const auto table : {BuiltinTable(), ExtraBuiltinInstaller::Entries()})
            builtins.insert(builtins.end(), table.begin(), table.end());
        return builtins;
    }();
    return all;
}

SceneCompiler GameCompiler(std::vector<std::string> languages) {
    SceneCompiler compiler(std::move(languages), GameBuiltins());
    for (const auto& [name, number] : ScheduleNameTable) compiler.sceneNumbers.emplace(name, number);
    return compiler;
}

}  // namespace mirelane
