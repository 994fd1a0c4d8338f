#pragma once

#include <vector>

#include "engine/base/math.h"

namespace engine {

/// Plain pixels in memory, row by row from the bottom.
struct Picture {
    int width = 0, height = 0;
    std::vector<Color32> pixels;

    Color32& At(int x, int y) { return pixels[static_cast<std::size_t>(y) * width + x]; }
    const Color32& At(int x, int y) const { return pixels[static_cast<std::size_t>(y) * width + x]; }
};

}  // namespace engine
