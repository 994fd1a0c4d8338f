#pragma once

#include <cstdint>
#include <vector>

#include "game/foundation/prelude.h"

namespace mirelane {

/// The steps of a machine whose numbers are saved, or set by others: the step first, then sub-steps and
/// counters. A wrong index raises an IndexError.
class IntArrayState {
public:
    explicit IntArrayState(std::size_t count) : values(count) {}

    std::int32_t Get(std::ptrdiff_t index) const { return At(values, index); }
    void Set(std::ptrdiff_t index, std::int32_t value) { At(values, index) = value; }
    std::int32_t& operator[](std::ptrdiff_t index) { return At(values, index); }
    std::int32_t operator[](std::ptrdiff_t index) const { return Get(index); }

    template <class Stream>
    void Serialise(Stream& s) {
        for (std::int32_t& value : values) s.Value(value);
    }

private:
    std::vector<std::int32_t> values;
};

}  // namespace mirelane
