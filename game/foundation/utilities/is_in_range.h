#pragma once

namespace mirelane {

/// Both bounds belong to the range; one that runs backwards holds nothing.
template <class T>
constexpr bool IsInRange(const T& value, const T& low, const T& high) {
    return value >= low && value <= high;
}

}  // namespace mirelane
