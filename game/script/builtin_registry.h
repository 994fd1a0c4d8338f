#pragma once

#include <cstdint>

#include "game/foundation/keyed_table.h"
#include "game/script/script_builtin.h"

namespace mirelane {

/// The built-ins of one form of call, by their numbers.
class BuiltinRegistry {
public:
    /// False for a number that is taken; the first one stays.
    bool Register(const ScriptBuiltin& builtin) { return builtins.TryAdd(builtin.id, builtin); }
    /// Null for a number that nobody has taken.
    const ScriptBuiltin* Find(std::int32_t id) const { return builtins.Find(id); }
    /// With the arguments that a thread has ready. A number that nobody has taken does nothing.
    Flow Invoke(std::int32_t id, ScriptArgs& args, bool dryRun) const {
        const ScriptBuiltin* builtin = Find(id);
        return builtin ? builtin->Run(args, dryRun) : Flow::Next;
    }

private:
    KeyedTable<std::int32_t, ScriptBuiltin> builtins;
};

/// The same number may stand for different built-ins in the two.
struct BuiltinRegistryPair {
    BuiltinRegistry stack, code;  // where the arguments lie
};

}  // namespace mirelane
