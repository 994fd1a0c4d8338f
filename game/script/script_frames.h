#pragma once

#include <string>
#include <vector>

#include "game/script/script_image.h"
#include "game/script/script_stack.h"

namespace mirelane {

/// The functions that a thread is in, with their parameters, the outermost first. The stack knows them, too,
/// so that a save that is read back does without this.
struct ScriptFrameTable {
    struct Param {
        ScriptParamRecord::Kind kind = ScriptParamRecord::Kind::None;
        std::int32_t slot = 0;
        std::string name;

        template <class Stream>
        void Serialise(Stream& s) {
            using Kind = ScriptParamRecord::Kind;
            std::int32_t number = 0;  // room for a value, which is on the stack
            std::string text;
            s.Value(kind, slot, name);
            if (kind == Kind::Int || kind == Kind::Float) s.Value(number);
            if (kind == Kind::String) s.Value(text);
        }
    };
    struct Call {
        std::int32_t depth = 0;
        std::vector<Param> params;

        template <class Stream>
        void Serialise(Stream& s) {
            s.Value(depth, params);
        }
    };
    std::vector<Call> calls;

    ScriptFrameTable() = default;
    /// Follows the frames on the stack, from the innermost one's base.
    ScriptFrameTable(const ScriptImage& script, const ScriptStack& stack, std::int32_t frameBase);

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(calls);
    }
};

}  // namespace mirelane
