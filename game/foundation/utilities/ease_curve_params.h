#pragma once

#include <cstdint>

namespace mirelane {

/// What an easing curve is made from. A and B are parameters of the easing function.
template <class T>
struct EaseCurveParams {
    std::int32_t id = 0;
    std::int32_t mode = 0;
    T valueA{};
    T valueB{};
};

}  // namespace mirelane
