#pragma once

#include <vector>

#include "engine/base/math.h"

namespace engine {

/// Whole pixels from a lower left corner.
struct Region {
    int x = 0, y = 0, width = 0, height = 0;

    /// With each edge where it is nearest to the rectangle's.
    static Region Nearest(const Rect& rect);
    Rect ToRect() const;

    int XMax() const { return x + width; }
    int YMax() const { return y + height; }
    std::int64_t Area() const { return std::int64_t{width} * height; }

    /// What both have in common, and the smallest region around both.
    Region Within(const Region& other) const;
    Region With(const Region& other) const;
    /// What is left around a region inside of it; some of the four may be empty.
    std::array<Region, 4> Around(const Region& hole) const;
    bool Overlaps(const Region& other) const { return Within(other).Area() > 0; }
    bool Contains(const Region& other) const { return Within(other) == other; }

    bool operator==(const Region&) const = default;
};

/// Plain pixels in memory, row by row from the bottom.
struct Picture {
    int width = 0, height = 0;
    std::vector<Color32> pixels;

    static Picture Filled(int width, int height, Color32 color) {
        return {width, height, std::vector<Color32>(static_cast<std::size_t>(width) * height, color)};
    }

    Color32& At(int x, int y) { return pixels[static_cast<std::size_t>(y) * width + x]; }
    const Color32& At(int x, int y) const { return pixels[static_cast<std::size_t>(y) * width + x]; }
};

}  // namespace engine
