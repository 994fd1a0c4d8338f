#pragma once

#include <span>
#include <string>
#include <string_view>

#include "game/foundation/keyed_table.h"
#include "game/foundation/variables/flag_set.h"

namespace mirelane {

/// Two marks for each of a list of names, which may be asked for in any case.
class NamedFlagSet {
public:
    FlagSet marks, marksB;

    /// Takes the names in order. Of two that differ only in case, the first one is found. Without
    /// `trackMarks` no mark can be set.
    void SetNames(std::span<const std::string> names, bool trackMarks);
    /// The name's place in the list; -1, which no flag set holds, for an unknown one.
    int GetIndex(std::string_view name) const;

    // An unknown name has no marks, and gets none.
    void Set(std::string_view name) { marks.Set(GetIndex(name)); }
    void Clear(std::string_view name) { marks.Reset(GetIndex(name)); }
    bool IsSet(std::string_view name) const { return marks.Get(GetIndex(name)); }
    void SetB(std::string_view name) { marksB.Set(GetIndex(name)); }
    void ClearB(std::string_view name) { marksB.Reset(GetIndex(name)); }
    bool IsSetB(std::string_view name) const { return marksB.Get(GetIndex(name)); }
    void ClearAll() { marks.Clear(); }
    void ClearAllB() { marksB.Clear(); }

    /// Marks that are read replace the present ones. There are never fewer than before: the list may have
    /// grown since.
    template <class Stream>
    void Serialise(Stream& s) {
        bool present = !marks.Words().empty();
        s.Value(present);
        if (!present) return;
        std::int32_t count = marks.Count();
        s.Value(count);
        if constexpr (Stream::reading) marks.Allocate(marks.Count()), marksB.Allocate(marks.Count());
        s.Value(marks, marksB);
    }

private:
    KeyedTable<std::string, int> indices;
};

}  // namespace mirelane
