#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/script/script_unit.h"

namespace mirelane {

/// What a script function declares: an argument, or a value that it has put on the stack itself.
struct ScriptParamRecord {
    enum class Kind : std::int32_t { None = 0, Int = 3, Float = 4, String = 6 };

    Kind kind = Kind::None;
    std::int32_t offset = 0;  // from the frame base; an argument's is below 0. Not saved.
    std::int32_t slot = 0;    // the offset, until the function is entered
    std::string name{};

    // The one of its kind is what the slot held when the thread last captured its values.
    std::int32_t intValue = 0;
    float floatValue = 0;
    std::string stringValue{};

    /// Still without its name. Of kind None for a unit that declares nothing.
    static ScriptParamRecord DeclaredBy(const ScriptUnit& unit);

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(kind, slot, name);
        if (kind == Kind::Int) s.Value(intValue);
        if (kind == Kind::Float) s.Value(floatValue);
        if (kind == Kind::String) s.Value(stringValue);
    }
};

/// The parameters of one call.
struct ScriptParamList {
    std::vector<ScriptParamRecord> records;

    void SortBySlot();
    void SortByName();

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(records);
    }
};

/// The parameters of the functions that a thread is in, by their depth: 0 is the outermost.
class ScriptFrameTable {
public:
    int Count() const { return static_cast<int>(frames.size()); }
    // Null where there is none.
    const ScriptParamList* Get(int depth) const;
    const ScriptParamList* Top() const { return Get(Count() - 1); }
    ScriptParamList* Top() { return frames.empty() ? nullptr : &frames.back().params; }

    void Push(ScriptParamList params);
    /// Does nothing to an empty table.
    void Pop();
    void Clear() { frames.clear(); }
    void CopyFrom(const ScriptFrameTable& other) { frames = other.frames; }

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(frames);
    }

private:
    struct Frame {
        std::int32_t depth = 0;
        ScriptParamList params;

        template <class Stream>
        void Serialise(Stream& s) {
            s.Value(depth, params);
        }
    };
    std::vector<Frame> frames;
};

}  // namespace mirelane
