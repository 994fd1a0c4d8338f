/*
 * Turns declaring units into parameter records and keeps one list of them for each call that a
 * thread is in, with the innermost last.
 */
#include "game/script/script_frames.h"

#include <algorithm>
#include <utility>

#include "engine/base/text.h"

namespace mirelane {

ScriptParamRecord ScriptParamRecord::DeclaredBy(const ScriptUnit& unit) {
    // The same kind of unit also enters a function; only the frame-relative form declares
    // something.
    if (unit.kind != UnitKind::ParamOrEnter || !unit.Has(FrameRelative)) return {};
    // The first flag that matches decides, so Int goes before Float and String.
    const Kind kind = unit.Has(IntParam)   ? Kind::Int
                      : unit.Has(FloatOp)  ? Kind::Float
                      : unit.Has(StringOp) ? Kind::String
                                           : Kind::None;
    return {kind, unit.operand, unit.operand};
}

void ScriptParamList::SortBySlot() { std::ranges::sort(records, {}, &ScriptParamRecord::slot); }

void ScriptParamList::SortByName() {
    std::ranges::sort(records,
                      [](const auto& a, const auto& b) { return engine::CompareText(a.name, b.name) < 0; });
}

const ScriptParamList* ScriptFrameTable::Get(int depth) const {
    return depth >= 0 && depth < Count() ? &frames[static_cast<std::size_t>(depth)].params : nullptr;
}

// Count() is still the old size here, so the outermost frame gets depth 0.
void ScriptFrameTable::Push(ScriptParamList params) { frames.push_back({Count(), std::move(params)}); }

void ScriptFrameTable::Pop() {
    if (!frames.empty()) frames.pop_back();
}

}  // namespace mirelane
