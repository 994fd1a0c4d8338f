#include "game/script/script_frames.h"

#include <algorithm>

namespace mirelane {

ScriptFrameTable::ScriptFrameTable(const ScriptImage& script, const ScriptStack& stack,
                                   std::int32_t frameBase) {
    const auto slots = stack.Slots();
    const auto functions = script.Functions();
    // Calls and functions take turns. The frame of either ends with the base of the one below and a place in
    // the code; a function's is where its body begins.
    auto base = static_cast<std::size_t>(frameBase);
    while (base >= 3 && base <= slots.size()) {
        const auto function = std::ranges::lower_bound(functions, slots[base - 1], {}, &ScriptFunction::body);
        if (function != functions.end() && function->body == slots[base - 1]) {
            // The copies of the arguments lie below the frame's end, other values above it.
            auto slot = static_cast<std::int64_t>(base) - 3 - slots[base - 3];
            Call& call = calls.emplace_back();
            for (const auto& [kind, offset, name] : function->params) {
                if (offset >= 0) slot = std::max(slot, static_cast<std::int64_t>(base));
                call.params.push_back(
                    {kind, static_cast<std::int32_t>(slot++), std::string(script.TextAt(name))});
            }
        }
        const auto below = static_cast<std::size_t>(slots[base - 2]);
        if (below >= base) break;
        base = below;
    }
    std::ranges::reverse(calls);
    for (std::size_t i = 0; i < calls.size(); ++i) calls[i].depth = static_cast<std::int32_t>(i);
}

}  // namespace mirelane
