#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/math.h"

namespace engine {

/// One of the straight lines that a closed outline is made of; y runs up.
struct OutlineLine {
    Vector2 from, to;
};

/// How far each pixel lies from an outline. A shape that is kept like this can be drawn sharply at many
/// sizes, bolder or with a border.
struct DistanceField {
    /// Pixels around the shape that still know their distance.
    static constexpr int reach = 6;

    /// What the outline winds around lies inside. Without lines, or with a shape that no letter has, it stays
    /// empty.
    explicit DistanceField(std::span<const OutlineLine> outline);

    int left = 0, bottom = 0;  // where its lower left pixel lies
    int width = 0, height = 0;
    std::vector<std::uint8_t> values;  // row by row from the bottom: half on the outline, more inside
};

}  // namespace engine
