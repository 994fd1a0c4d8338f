/*
 * Lists the built-ins with their ids at compile time and hands them out as a span.
 */
#include "game/script/builtins/builtin_table.h"

#include <algorithm>

#include "game/script/builtins/frame.h"

namespace mirelane {
namespace {

constexpr ScriptBuiltin table[] = {
    CodeBuiltin<WaitFrame>(15),
    StackBuiltin<YieldFrame>(16),
    StackBuiltin<YieldFrameAlt>(26),
};
// Looks for a neighbour that isn't greater; 15, 16, 26 has none, while a second 16 would stop the
// build.
static_assert(std::ranges::adjacent_find(table, std::greater_equal<>(), &ScriptBuiltin::id) ==
                  std::end(table),
              "every id stands once, in order");

}  // namespace

std::span<const ScriptBuiltin> BuiltinTable() { return table; }

}  // namespace mirelane
