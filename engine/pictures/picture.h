#pragma once

#include <vector>

#include "engine/base/math.h"

namespace engine {

/// Whole pixels from a lower left corner.
struct Region {
    int x = 0, y = 0, width = 0, height = 0;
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
