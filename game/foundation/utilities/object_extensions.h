#pragma once

#include <cstdint>
#include <iterator>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/random.h"
#include "game/foundation/prelude.h"

namespace mirelane::ObjectExtensions {

/// True for an empty pointer or optional, and for the handle of an object that is missing or destroyed.
template <class T>
bool IsNull(const T& value) {
    if constexpr (!std::is_array_v<T> && requires { *value, static_cast<bool>(value); })
        return !value;
    else
        return false;
}
bool IsNotNull(const auto& value) { return !IsNull(value); }

/// Cuts the list, or fills it up with empty values. A count below 0 raises an ArgumentError.
template <class T>
void Resize(std::vector<T>& list, std::int32_t count) {
    if (count < 0) throw ArgumentError("a list can't be shorter than empty");
    list.resize(static_cast<std::size_t>(count));
}

/// Swaps two elements, drawn at random, `swaps` times.
template <class List>
void Shuffle(List& list, std::int32_t swaps) {
    const auto size = static_cast<std::int32_t>(std::size(list));
    for (; swaps > 0 && size > 1; --swaps) {
        const std::int32_t first = RandomRange(0, size), second = RandomRange(0, size);
        std::swap(At(list, first), At(list, second));
    }
}

}  // namespace mirelane::ObjectExtensions
